import { idOf, recordOf, Ref } from '@core/names/references';
import { Estado, Opcion } from '@core/names/words';
import { DomusEmpresa, palabrasDe } from './empresa-domus';
import { DomusOficina, etiquetaDe } from './unidad-domus';

export type RolDomus = 'domus_admin' | 'domus_recepcion' | 'domus_empleado';

/** Somebody who signs in to the Domus app for an organisation. */
export interface DomusUsuario {
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  /** Their user name: it never changes. */
  cedula?: string | null;
  email?: string | null;
  telefono?: string | null;
  role?: string | null;
  activo?: boolean | null;
  office_ids?: Ref<DomusOficina>[] | null;
  /** The unit that the person is working with. */
  office_id?: Ref<DomusOficina>;
}

type De = Pick<DomusEmpresa, 'segmento'> | null | undefined;

const COLORES: Readonly<Record<RolDomus, Estado['severity']>> = {
  domus_admin: 'warn',
  domus_recepcion: 'info',
  domus_empleado: 'success',
};

export function roleLabel(role: string | null | undefined, empresa: De): string {
  const { recepcionLabel, empleadoLabel } = palabrasDe(empresa);
  if (role === 'domus_admin') return 'Administrador';
  return role === 'domus_recepcion' ? recepcionLabel : empleadoLabel;
}

export const estadoRol = (role: string | null | undefined, empresa: De): Estado => ({
  label: roleLabel(role, empresa),
  severity: (Object.hasOwn(COLORES, role ?? '') ? COLORES[role as RolDomus] : undefined) ?? 'success',
});

export const rolesDe = (empresa: De): Opcion[] => Object.keys(COLORES).map((value) => ({ label: roleLabel(value, empresa), value }));

/** Their units: all that were assigned, or else the current one. */
const unidadesAsignadas = ({ office_ids, office_id }: DomusUsuario): Ref<DomusOficina>[] => {
  if (office_ids?.length) return office_ids;
  return office_id ? [office_id] : [];
};

/** Those whose names came along. */
export const oficinasDe = (persona: DomusUsuario): DomusOficina[] => unidadesAsignadas(persona).flatMap((unidad) => recordOf(unidad) ?? []);

export interface UnidadDePersona {
  id: string;
  label: string;
  /** The person is working with this one now. */
  active: boolean;
}

/** Bare identifiers have no name to show. */
export function unidadesDe(persona: DomusUsuario): UnidadDePersona[] {
  const current = idOf(persona.office_id);
  return unidadesAsignadas(persona).flatMap((unidad) => {
    const label = etiquetaDe(recordOf(unidad));
    const id = idOf(unidad) ?? '';
    return label ? [{ id, label, active: !!current && id === current }] : [];
  });
}

/** A person as the dialog edits them. */
export interface FormaPersona {
  nombres: string;
  apellidos: string;
  cedula: string;
  email: string;
  telefono: string;
  role: string;
  office_ids: string[];
}

export const personaNueva = (): FormaPersona => ({
  nombres: '',
  apellidos: '',
  cedula: '',
  email: '',
  telefono: '',
  role: 'domus_empleado',
  office_ids: [],
});

export const formaDe = (persona: DomusUsuario): FormaPersona => ({
  nombres: persona.nombres ?? '',
  apellidos: persona.apellidos ?? '',
  cedula: persona.cedula ?? '',
  email: persona.email ?? '',
  telefono: persona.telefono ?? '',
  role: persona.role ?? 'domus_empleado',
  office_ids: unidadesAsignadas(persona).flatMap((unidad) => idOf(unidad) ?? []),
});
