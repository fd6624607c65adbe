/*
 * Signs a person in by steps: the password buys a pre-auth token, the token gets a code sent
 * through the outbox, and both together buy the session's tokens. Refreshing and signing out work
 * on the refresh token alone. The answer function is shared with the password routes, so a changed
 * password returns the same shape as a sign-in.
 */
import { documentoNormal, mismoDocumento } from '@core/names/documents';
import type { SessionTokens } from '@core/session/session';
import { DEMO_PASSWORD, PEOPLE } from '../../company/people';
import type { Area } from '../../core/area';
import { Attempts } from '../../core/attempts';
import type { SignedIn, Tokens } from '../../core/auth';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { passwordRoutes } from './password-routes';
import { profileRoutes, sessionUser } from './profile-routes';
import { channelsOf, SecondFactor } from './second-factor';

/** Signing in and out, and what every signed-in person has. */
export const area: Area = (demo) => {
  const { api, auth, accounts, company, outbox } = demo;
  for (const { cedula, nuevaClave } of PEOPLE) {
    const person = company.empleados.find((one) => one.cedula === cedula);
    if (person) accounts.set(person._id, DEMO_PASSWORD, { mustChange: nuevaClave });
  }
  const failures = new Attempts(5, 5);
  /** One password could be tried on everybody. A whole office may stand behind an address. */
  const fromThere = new Attempts(60, 5);
  const challenges = new SecondFactor();
  const answer = (tokens: Tokens, user: SignedIn): SessionTokens => ({
    ok: true,
    ...tokens,
    user: sessionUser(demo, user),
    permissions: [...user.permissions],
  });

  api.post('/auth/login', 'anyone', async ({ body, request }) => {
    const cedula = documentoNormal(textOf(body['cedula']));
    const tooMany = (): Error => refuse(429, 'Demasiados intentos fallidos.', { code: 'too_many_attempts' });
    // Both are taken before the password check is awaited, so guesses that arrive together can't
    // all slip past the count. A document that has used up its tries doesn't cost the address one.
    if (!failures.take(cedula) || !fromThere.take(request.ip)) throw tooMany();
    const employee = company.empleados.find((one) => mismoDocumento(one.cedula, cedula));
    // Runs for an unknown document too, and the refusal below is the same for a wrong document and
    // a wrong password.
    const password = await accounts.check(employee?._id, textOf(body['password']));
    if (!password || !employee) throw refuse(401, 'Cédula o contraseña incorrectas.', { code: 'invalid_credentials' });
    failures.forget(cedula);
    // Only this one try is given back. Failed tries on other documents still count against the
    // address.
    fromThere.giveBack(request.ip);
    if (challenges.isGuessed(employee._id)) throw tooMany();
    const refusal = auth.refusalOf(employee);
    if (refusal) throw refusal;
    // The full address is dropped here; the browser sees only target_masked.
    const channels = channelsOf(employee).map(({ target: _hidden, ...channel }) => channel);
    if (!channels.length) throw refuse(409, 'No hay a dónde enviar el código.', { code: 'no_2fa_channels' });
    return { requires_2fa: true, pre_auth_token: challenges.open(employee._id, password === 'lent'), nombre: employee.nombres, channels };
  });

  api.post('/auth/2fa/request', 'anyone', ({ body }) => {
    const token = body['pre_auth_token'];
    const employee = company.empleados.need(challenges.employeeId(token));
    const channel = channelsOf(employee).find(({ value }) => value === body['channel']);
    if (!channel) throw refuse(400, 'Ese canal no está disponible.', { code: 'channel_unavailable' });
    // Comes after the channel check, so a wrong channel doesn't use up one of the person's codes.
    const code = challenges.newCode(token);
    outbox.send({ channel: channel.value, to: channel.target, text: `Su código de verificación es ${code}.`, code });
    return { ok: true };
  });

  api.post('/auth/2fa/verify', 'anyone', ({ body }) => {
    const { employeeId, lent } = challenges.solve(body['pre_auth_token'], body['code']);
    // Has to come before the answer, which reads mustChange for force_password_reset. Waiting
    // until now also means that the password alone doesn't force a change.
    if (lent) accounts.requireChange(employeeId);
    const tokens = auth.open(employeeId);
    // Read back from the new token; there is no holder if the person lost access between password
    // and code.
    const user = auth.holder(tokens.accessToken);
    if (!user) throw refuse(403, 'Su cuenta ya no tiene acceso.', { code: 'scope_forbidden' });
    return answer(tokens, user);
  });

  api.post('/auth/refresh', 'anyone', ({ body }) => {
    const { tokens, user } = auth.refresh(body['refreshToken']);
    return answer(tokens, user);
  });

  api.post('/auth/logout', 'anyone', ({ body }) => {
    // A token that can't be read ends nothing, and the caller isn't told.
    const claims = auth.read(body['refreshToken'], 'refresh');
    if (claims) auth.end(claims.sid);
  });

  passwordRoutes(demo, answer);
  profileRoutes(demo);

  // Browsers may ask for pushed messages; none are sent from here.
  api.post('/push/register', 'signed in', () => ({ ok: true }));
  api.post('/push/unregister', 'signed in', () => ({ ok: true }));
};
