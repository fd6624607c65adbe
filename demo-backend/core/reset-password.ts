import type { Empleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import type { Demo } from './area';

/**
 * A new login, or a new password for an old one, at an administrator's request: a temporary password that only
 * the person receives, and that must be changed at the first sign-in. Open sessions end.
 */
export function resetPassword({ accounts, auth, outbox }: Pick<Demo, 'accounts' | 'auth' | 'outbox'>, employee: Empleado): void {
  const password = accounts.replace(employee._id);
  auth.endAll(employee._id);
  outbox.send({
    channel: 'email',
    to: employee.email ?? employee.cedula,
    subject: 'Su clave temporal',
    text: `Hola ${capitalizePersonName(employee.nombres)}: ingrese con la clave temporal ${password}. El sistema le pedirá cambiarla.`,
    code: password,
  });
}
