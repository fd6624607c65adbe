import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf } from '@core/names/references';
import { textOf } from '@core/names/words';

/** The logged-in person as the backend holds them; the session keeps a copy of its own. */
export interface Perfil {
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | number | null;
  email?: string | null;
  telefono?: string | null;
  cargo?: string | null;
  role?: string | null;
  avatar_url?: string | null;
  firma_url?: string | null;
}

const ROLES: Readonly<Record<string, string>> = {
  superadmin: 'Super administrador',
  admin_master: 'Administrador',
  coordinador_seguridad: 'Coord. seguridad',
  rrhh: 'RRHH',
  supervisor_externo: 'Supervisor externo',
  auditor: 'Auditor',
};

export function roleLabel(role: string): string {
  return Object.hasOwn(ROLES, role) ? (ROLES[role] ?? role) : role;
}

export const fullName = (perfil: Perfil): string => capitalizePersonName(fullNameOf(perfil, ''));

export function initials({ nombres, apellidos, cedula }: Perfil): string {
  const letters = [nombres, apellidos].map((text) => Array.from((text ?? '').trim())[0] ?? '').join('');
  return letters.toLocaleUpperCase('es-CO') || textOf(cedula).slice(-2) || 'U';
}

export type Strength = 0 | 1 | 2 | 3 | 4;

/** One point each for length, mixed case, a digit, and anything else; ñ and accented letters are such. */
export function strength(password: string): Strength {
  const points = [
    password.length >= 8,
    /[A-Z]/.test(password) && /[a-z]/.test(password),
    /[0-9]/.test(password),
    /[^A-Za-z0-9]/.test(password),
  ];
  return points.filter(Boolean).length as Strength;
}

export const STRENGTH_LABELS: Readonly<Record<Strength, string>> = { 0: 'débil', 1: 'débil', 2: 'media', 3: 'buena', 4: 'fuerte' };
