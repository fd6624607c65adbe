import { capitalizePersonName } from '@core/names/capitalize';
import type { Candidato } from '@pages/candidatos/candidato';
import type { Demo } from '../../core/area';

/** A new temporary password for the portal, which only the candidate receives. The one before ends. */
export function darAcceso({ accounts, outbox }: Demo, { _id, email, cedula, nombres }: Candidato): void {
  const password = accounts.replace(_id);
  outbox.send({
    channel: 'email',
    to: email ?? cedula ?? _id,
    subject: 'Su hoja de vida en línea',
    text: `Hola ${capitalizePersonName(nombres)}: complete su hoja de vida en el portal con la clave temporal ${password}. El sistema le pedirá cambiarla.`,
    code: password,
  });
}
