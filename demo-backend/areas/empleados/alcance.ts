import type { Empleado } from '@company/empleado';
import type { Rol } from '@company/rol';
import { mismoDocumento } from '@core/names/documents';
import { idOf } from '@core/names/references';
import { ALL_POWERFUL_ROLES } from '@core/session/session';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { notFound, refuse } from '../../core/refusal';
import { guarded } from '../../core/routes';
import { seesAll, seesCentre, seesEmployee } from '../../core/scope';
import { isSystemsNumber, isSystemsStaff } from '../../core/systems-staff';

/** The same demo, in which nothing is found under a person whose cost centre one doesn't see. Pickers offer everybody. */
export function soloVisibles(demo: Demo): Demo {
  const api = guarded(demo.api, ({ params, user }, { path, who }) => {
    const [, person] = /^\/employees\/:(\w+)/.exec(path) ?? [];
    const id = person && (params as Record<string, string>)[person];
    const isPicker = who === 'signed in' && !demo.auth.allows(user, 'employees.read');
    if (id && !isPicker && !seesEmployee(user, id, demo.company)) throw notFound();
  });
  return { ...demo, api };
}

/** What one signs in with, where the codes and new passwords go, and what lets one in at all. */
const SIGN_IN = ['cedula', 'email', 'celular', 'telefono', 'telefono_laboral', 'role_id', 'estado'] as const;

/** Whether a role opens the console: what others allow counts in the apps alone. */
export const entraALaConsola = (role: Rol | undefined): boolean => role?.scope === 'master' || role?.scope === 'all';

/** Whether a role may do something that the user may not. */
export function esMas({ slug, permissions = [] }: Rol, user: SignedIn): boolean {
  if (user.role === 'superadmin') return false;
  if (ALL_POWERFUL_ROLES.includes(slug)) return true;
  return !ALL_POWERFUL_ROLES.includes(user.role) && permissions.some((one) => !user.permissions.includes(one));
}

/** Whether somebody may do or see something in the console that the user may not. Who left can come back with it. */
function puedeMas({ roles }: Company, user: SignedIn, empleado: Empleado): boolean {
  const { role_id, master_cc_todos, master_centros_costo = [], cedula } = empleado;
  if (isSystemsNumber(cedula) && !isSystemsStaff(user)) return true;
  const role = roles.get(idOf(role_id) ?? '');
  if (!role || !entraALaConsola(role) || user.role === 'superadmin') return false;
  const seesMore = !seesAll(user) && (!!master_cc_todos || master_centros_costo.some((centre) => !seesCentre(user, centre)));
  return seesMore || (role.slug !== user.role && esMas(role, user));
}

/**
 * Who could sign in as somebody else, or lock that person out, would have that person's rights: so this is up to those
 * who have them anyway. @param next The record as it would be stored; without it everything changes.
 */
export function cuidarIngreso(company: Company, user: SignedIn, stored: Empleado, next?: Empleado): void {
  if (!puedeMas(company, user, stored)) return;
  const same = (field: (typeof SIGN_IN)[number]): boolean => (idOf(next?.[field]) ?? '') === (idOf(stored[field]) ?? '');
  const staysIn = !stored.accesos_apps?.master || !!next?.accesos_apps?.master;
  if (next && SIGN_IN.every(same) && staysIn) return;
  const detail = 'Esta persona tiene más permisos que usted: su ingreso, contacto, rol y estado los cambia alguien que también los tenga.';
  throw refuse(403, detail, { code: 'forbidden' });
}

/** The systems staff go by their document number: only they give it to somebody. */
export function cuidarCedula(user: SignedIn, { cedula }: Empleado, stored: Empleado | undefined): void {
  if (!isSystemsNumber(cedula) || isSystemsStaff(user) || mismoDocumento(stored?.cedula, cedula)) return;
  throw refuse(403, 'Esta cédula es de alguien del área de Sistemas: la registra alguien de esa área.', { code: 'forbidden' });
}

const mandaTodo = ({ roles }: Company, { role_id, estado, accesos_apps }: Empleado): boolean =>
  estado === 'activo' && !!accesos_apps?.master && roles.get(idOf(role_id) ?? '')?.slug === 'superadmin';

/** Nobody could give that role back. @param next The record as it would be stored; without it nothing is left of it. */
export function cuidarUltimo(company: Company, stored: Empleado, next?: Empleado): void {
  if (!mandaTodo(company, stored) || (next && mandaTodo(company, next))) return;
  if (company.empleados.find((other) => other._id !== stored._id && mandaTodo(company, other))) return;
  const detail = 'Es la única persona con el rol Superadmin: déselo primero a alguien más.';
  throw refuse(409, detail, { code: 'last_superadmin' });
}

/** Nobody gives a role that may do more than his or her own. */
export function cuidarRol({ roles }: Company, user: SignedIn, role_id: Empleado['role_id']): void {
  const role = roles.get(idOf(role_id) ?? '');
  if (role && esMas(role, user)) throw refuse(403, 'No puede dar un rol con más permisos que el suyo.', { code: 'forbidden' });
}
