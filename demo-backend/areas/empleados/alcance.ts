import { idOf } from '@core/names/references';
import { ALL_POWERFUL_ROLES } from '@core/session/session';
import type { Empleado } from '@pages/empleados/empleado';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { forbidden, notFound, refuse } from '../../core/refusal';
import type { Api } from '../../core/routes';
import { seesEmployee } from '../../core/scope';

/** The same demo, in which nothing is found under a person whose cost centre one doesn't see. Pickers offer everybody. */
export function soloVisibles(demo: Demo): Demo {
  const guarded = (method: keyof Api): Api[keyof Api] => {
    return (path, who, answer) => {
      const [, person] = /^\/employees\/:(\w+)/.exec(path) ?? [];
      demo.api[method](path, who, (call) => {
        const id = person && (call.params as Record<string, string>)[person];
        const isPicker = who === 'signed in' && !demo.auth.allows(call.user, 'employees.read');
        if (id && !isPicker && !seesEmployee(call.user, id, demo.company)) throw notFound();
        return answer(call);
      });
    };
  };
  const api: Api = { get: guarded('get'), post: guarded('post'), put: guarded('put'), patch: guarded('patch'), delete: guarded('delete') };
  return { ...demo, api };
}

/** What one signs in with, and where the codes and new passwords go. */
const SIGN_IN = ['cedula', 'email', 'celular', 'telefono', 'role_id'] as const;

/** What lets somebody sign in as an all-powerful person is changed by a superadmin only. */
export function cuidarIngreso({ roles }: Company, user: SignedIn, stored: Empleado, next?: Empleado): void {
  const slug = roles.get(idOf(stored.role_id) ?? '')?.slug ?? '';
  if (user.role === 'superadmin' || !ALL_POWERFUL_ROLES.includes(slug)) return;
  const same = (field: (typeof SIGN_IN)[number]): boolean => (idOf(next?.[field]) ?? '') === (idOf(stored[field]) ?? '');
  if (!next || !SIGN_IN.every(same)) throw forbidden();
}

/** Nobody gives a role that may do more than his or her own. */
export function cuidarRol({ roles }: Company, user: SignedIn, role_id: Empleado['role_id']): void {
  const role = roles.get(idOf(role_id) ?? '');
  if (!role || user.role === 'superadmin') return;
  const mayAll = ALL_POWERFUL_ROLES.includes(user.role);
  const isMore =
    ALL_POWERFUL_ROLES.includes(role.slug) || (!mayAll && (role.permissions ?? []).some((one) => !user.permissions.includes(one)));
  if (isMore) throw refuse(403, 'No puede dar un rol con más permisos que el suyo.', { code: 'forbidden' });
}
