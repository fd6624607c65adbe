/*
 * Turns a role into what its card shows: label, icon, background and description. What the role
 * says of itself comes first, then the entry for its slug, then a general one, so each field has a
 * value even for null.
 */
import type { Rol } from '@company/rol';

interface Vista {
  icon: string;
  /**
   * Two colours with a comma between them, placed as they are into the gradient: the supervisor
   * gets linear-gradient(135deg, #7c3aed, #6d28d9).
   */
  colores: string;
  descripcion: string;
}

/** Roles known by name: their picture, and what they say when the role itself says nothing. */
const ROLES: Readonly<Record<string, Vista>> = {
  superadmin: {
    icon: 'pi-crown',
    colores: '#b45309, #f59e0b',
    descripcion: 'Acceso total al sistema. Solo el equipo técnico fundador.',
  },
  admin_master: { icon: 'pi-th-large', colores: '#0891b2, #0e7490', descripcion: 'Administrador con permisos completos en master.' },
  supervisor: {
    icon: 'pi-shield',
    colores: '#7c3aed, #6d28d9',
    descripcion: 'Supervisor en campo. Puede ejecutar supervisiones y reportar.',
  },
  rondero: {
    icon: 'pi-map-marker',
    colores: '#10b981, #059669',
    descripcion: 'Rondero operativo. Ejecuta rondas y reporta novedades/incidencias.',
  },
  portero: { icon: 'pi-key', colores: '#f4c430, #f0a020', descripcion: 'Portería. Maneja entrega de puesto, incidencias y SOS.' },
};
/**
 * For a slug that ROLES doesn't know; its icon and colours also serve when there is no role.
 */
const OTRO: Vista = {
  icon: 'pi-user',
  colores: '#475569, #334155',
  descripcion: 'Rol personalizado configurado por el administrador.',
};
/**
 * Told only when both description and slug are empty; an unknown slug gets the text of OTRO
 * instead.
 */
const SIN_ROL = 'Este empleado aún no tiene un rol del sistema asignado.';

/** How a role is shown; without one that says so. */
export function vistaDelRol(rol: Rol | null): { label: string; icon: string; fondo: string; descripcion: string } {
  const slug = rol?.slug ?? '';
  // hasOwn keeps a slug such as "constructor" from finding what each object inherits.
  const vista = (Object.hasOwn(ROLES, slug) && ROLES[slug]) || OTRO;
  return {
    label: (rol?.name ?? '').trim() || 'Sin rol asignado',
    icon: vista.icon,
    fondo: `linear-gradient(135deg, ${vista.colores})`,
    descripcion: rol?.description?.trim() || (slug ? vista.descripcion : SIN_ROL),
  };
}
