import { documentoNormal, mismoDocumento } from '@core/names/documents';
import type { SessionTokens } from '@core/session/session';
import type { Demo } from '../../core/area';
import { Attempts } from '../../core/attempts';
import type { SignedIn, Tokens } from '../../core/auth';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

const FIVE_MINUTES = 5 * 60_000;

function isWeak(password: string, cedula: string): boolean {
  return password.length < 8 || ![/[A-Z]/, /[a-z]/, /\d/].every((rule) => rule.test(password)) || password.includes(cedula);
}

/** A forgotten password, and a change of it. */
export function passwordRoutes(
  { api, auth, accounts, company, outbox }: Demo,
  answer: (tokens: Tokens, user: SignedIn) => SessionTokens,
): void {
  const requests = new Attempts(3, 15);
  const senders = new Attempts(30, 15);
  const guesses = new Attempts(5, 5);

  // The same answer whether the document exists or not.
  api.post('/auth/forgot-password', 'anyone', ({ body, request }) => {
    const cedula = documentoNormal(textOf(body['cedula']));
    // Nobody has the mail of the whole company written to.
    if (!senders.take(request.ip) || !requests.take(cedula)) {
      throw refuse(429, 'Ha pedido restablecer la contraseña varias veces.', { code: 'forgot_rate_limit' });
    }
    const employee = company.empleados.find((one) => mismoDocumento(one.cedula, cedula));
    if (!employee?.email || !accounts.has(employee._id)) return;
    const password = accounts.lend(employee._id, FIVE_MINUTES);
    outbox.send({
      channel: 'email',
      to: employee.email,
      subject: 'Restablecer contraseña',
      text: `Ingrese con la contraseña temporal ${password}. Es válida por 5 minutos.`,
      code: password,
    });
  });

  api.post('/auth/change-password', 'signed in', async ({ body, user }) => {
    const { _id, cedula } = user.employee;
    // The profile page has field names of its own.
    const fromProfile = 'new_password' in body;
    const current = textOf(body[fromProfile ? 'current_password' : 'current']);
    const next = textOf(body[fromProfile ? 'new_password' : 'next']);
    // Whoever came in by a temporary password isn't asked for it again.
    if (!accounts.mustChange(_id)) {
      if (!guesses.take(_id)) throw refuse(429, 'Demasiados intentos. Espere unos minutos.', { code: 'too_many_attempts' });
      if (!(await accounts.check(_id, current)))
        throw refuse(400, 'La contraseña actual es incorrecta.', { code: 'invalid_current_password' });
      guesses.forget(_id);
    }
    if (isWeak(next, cedula)) throw refuse(400, 'La contraseña no cumple los requisitos mínimos.', { code: 'weak_password' });
    if (await accounts.check(_id, next)) throw refuse(400, 'La nueva contraseña debe ser diferente.', { code: 'same_password' });
    accounts.set(_id, next);
    auth.endAll(_id);
    // The profile page asks the person to sign in again; the other one goes on with new tokens.
    if (fromProfile) return;
    const tokens = auth.open(_id);
    return answer(tokens, user);
  });
}
