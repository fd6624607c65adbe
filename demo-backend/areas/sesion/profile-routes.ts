import { idOf } from '@core/names/references';
import { SessionUser } from '@core/session/session';
import type { Perfil } from '@pages/mi-perfil/perfil';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { textOf } from '../../core/records';
import { pedirCambios } from '../empleados/solicitudes';

/** A person as the session keeps him or her. */
export function sessionUser({ accounts, company }: Demo, { employee, role }: SignedIn): SessionUser {
  return {
    id: employee._id,
    cedula: employee.cedula,
    nombres: employee.nombres,
    apellidos: employee.apellidos,
    cargo: company.cargos.get(idOf(employee.cargo_id) ?? '')?.nombre ?? employee.cargo_texto,
    role,
    avatar_url: employee.foto_url ?? null,
    force_password_reset: accounts.mustChange(employee._id),
  };
}

export function profileRoutes(demo: Demo): void {
  demo.api.get('/auth/me', 'signed in', ({ user }) => {
    const { employee, permissions } = user;
    // Whoever has to do with weapons has signed for them in the employees' portal.
    const firma_url = demo.auth.allows(user, 'armamento.read') ? demo.fotos.firma[0] : null;
    const perfil: Perfil = { ...sessionUser(demo, user), email: employee.email, telefono: employee.celular, firma_url };
    return { user: { ...perfil, employee }, permissions };
  });
  // One's own photo counts once human resources approved it.
  demo.api.put('/auth/me', 'signed in', ({ body, user: { employee } }) => {
    const foto_url = textOf(body['avatar_url']) || null;
    const isOther = foto_url !== (employee.foto_url ?? null);
    return { pendientes: isOther ? pedirCambios(demo, employee._id, { foto_url }).fields : [] };
  });
}
