import { SessionUser } from '@core/session/session';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { textOf } from '../../core/records';
import { pedirCambios } from '../empleados/solicitudes';

/** A person as the session keeps him or her. */
export function sessionUser({ accounts }: Demo, { employee, role }: SignedIn): SessionUser {
  return {
    id: employee._id,
    cedula: employee.cedula,
    nombres: employee.nombres,
    apellidos: employee.apellidos,
    role,
    avatar_url: employee.foto_url ?? null,
    force_password_reset: accounts.mustChange(employee._id),
  };
}

export function profileRoutes(demo: Demo): void {
  demo.api.get('/auth/me', 'signed in', ({ user }) => ({
    user: { ...sessionUser(demo, user), employee: user.employee },
    permissions: user.permissions,
  }));
  // One's own photo counts once human resources approved it.
  demo.api.put('/auth/me', 'signed in', ({ body, user: { employee } }) => {
    const foto_url = textOf(body['avatar_url']) || null;
    const isOther = foto_url !== (employee.foto_url ?? null);
    return { pendientes: isOther ? pedirCambios(demo, employee._id, { foto_url }).fields : [] };
  });
}
