/*
 * Tries the session routes from outside, over HTTP and a socket, against demos started for each
 * test. The helpers build on one another: login gives a pre-auth token, challenge has a code sent
 * for it, and signIn reads that code from the outbox and trades both for a session. Time is moved
 * by faking the clock, which the demo shares because it runs in the same process. The numbers
 * expected here follow from the limits in the sign-in, password and second-factor code, so a
 * changed limit needs its test changed too.
 */
import { io, Socket } from 'socket.io-client';
import { Answer, Caller } from '../../core/caller';
import { DemoOptions, RunningDemo, startDemo } from '../../core/demo';
import { resetPassword } from '../../core/reset-password';
import { DEMO_PASSWORD } from '../../company/people';

const cedula = '1144038217';
/**
 * A test may start several demos, as the one about restarts does; all of them are closed at its
 * end.
 */
const running: RunningDemo[] = [];
let demo: RunningDemo;
let visitor: Caller;

async function start(options: DemoOptions = {}): Promise<void> {
  demo = await startDemo(options);
  running.push(demo);
  // Carries no token and is bound to the newest demo. Callers made earlier keep talking to the one
  // they were made for.
  visitor = new Caller(demo.url);
}
afterEach(async () => {
  vi.useRealTimers();
  // splice empties the list while handing it over, so the next test doesn't close these again.
  await Promise.all(running.splice(0).map((one) => one.close()));
});

const login = (password = DEMO_PASSWORD): Promise<Answer> => visitor.post('/auth/login', { cedula, password, app: 'master' });
/**
 * The newest message of any kind: a one-time code or a temporary password. Keep a password in a
 * variable before signing in with it, since the sign-in sends a code after it.
 */
const lastCode = (): string => demo.world.outbox.all().at(-1)?.code ?? '';
const later = (minutes: number): void => {
  // Only Date is faked, so the timers of the network go on running. Date.now() may be the faked
  // time already, so calls add up: later(11) and then later(10) is 21 minutes.
  vi.useFakeTimers({ now: Date.now() + minutes * 60_000, toFake: ['Date'] });
};

/** As far as the code: it lies in the outbox. */
async function challenge(password?: string): Promise<string> {
  const { pre_auth_token } = (await login(password)).body;
  await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'email' });
  return pre_auth_token;
}

interface Session {
  me: Caller;
  accessToken: string;
  refreshToken: string;
  user: { force_password_reset: boolean };
}

async function signIn(password?: string): Promise<Session> {
  // The order of the two fields matters: challenge is awaited first, and only then does lastCode
  // find the code it sent.
  const { body } = await visitor.post('/auth/2fa/verify', { pre_auth_token: await challenge(password), code: lastCode() });
  return { ...body, me: new Caller(demo.url, body.accessToken) };
}

const refresh = ({ refreshToken }: { refreshToken: string }): Promise<Answer> => visitor.post('/auth/refresh', { refreshToken });

describe('signing in', () => {
  beforeEach(() => start());

  it('takes a password and a one-time code, which no answer holds', async () => {
    // documentoNormal has to strip the blank and the dots for this to match the stored number.
    expect((await visitor.post('/auth/login', { cedula: ' 1.144.038.217', password: DEMO_PASSWORD })).body).toMatchObject({
      requires_2fa: true,
    });
    const { body } = await login();
    expect(body).toMatchObject({ requires_2fa: true, nombre: 'DIANA CAROLINA' });
    expect(body.channels.map(({ value }: { value: string }) => value)).toEqual(['email', 'whatsapp', 'sms']);
    const { pre_auth_token } = body;
    expect((await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'sms' })).body).toEqual({ ok: true });
    // The right code deletes the challenge, which is why the same pair is refused below for its
    // token and not for its code.
    const verified = await visitor.post('/auth/2fa/verify', { pre_auth_token, code: lastCode() });
    expect(verified.body).toMatchObject({ ok: true, user: { cedula, role: 'superadmin', force_password_reset: false } });
    const { user } = (await new Caller(demo.url, verified.body.accessToken).get('/auth/me')).body;
    expect(user).toMatchObject({ cedula, firma_url: expect.stringMatching(/^http/) });
    // Both were good once.
    expect((await visitor.post('/auth/2fa/verify', { pre_auth_token, code: lastCode() })).body.code).toBe('invalid_pre_auth_token');
  });

  it('says why not, by code', async () => {
    const { empleados } = demo.world.company;
    const { _id } = empleados.find((one) => one.cedula === cedula) ?? { _id: '' };
    expect((await login('falsa')).body.code).toBe('invalid_credentials');
    expect((await visitor.post('/auth/login', { cedula: '1', password: '' })).body.code).toBe('invalid_credentials');
    // The changes pile up on one employee, so the order of the checks is tested as well: an
    // inactive person without channels hears of the account first, and missing access to the app
    // goes before both.
    for (const [change, code] of [
      [{ email: null, celular: null }, 'no_2fa_channels'],
      [{ estado: 'inactivo' }, 'scope_forbidden'],
      [{ accesos_apps: {} }, 'acceso_app_denegado'],
    ] as const) {
      empleados.update(_id, change);
      expect((await login()).body.code).toBe(code);
    }
  });

  it('stops guessing, also with the right password, for some minutes', async () => {
    for (let guess = 0; guess < 5; guess++) await login('falsa');
    // The right password doesn't help here, because the count is looked at before the password is.
    expect(await login()).toMatchObject({ status: 429, body: { code: 'too_many_attempts' } });
    later(6);
    expect((await login()).status).toBe(200);
  });

  it('counts guesses that arrive together', async () => {
    const answers = await Promise.all(Array.from({ length: 20 }, () => login('falsa')));
    // Five reach the password check and get 401; the other fifteen are turned away with 429.
    expect(answers.filter(({ status }) => status === 401)).toHaveLength(5);
  });

  it('counts one password that is tried on everybody, and leaves room for an office', async () => {
    // Every document is tried once, so the limit per document plays no part and only the one per
    // address counts.
    const tried = (from: number) =>
      Promise.all(
        Array.from({ length: 40 }, (_, index) => visitor.post('/auth/login', { cedula: `${from + index}`, password: 'Marovia2026' })),
      );
    expect((await tried(100)).map(({ status }) => status)).toEqual(Array.from({ length: 40 }, () => 401));
    // This takes one of the address's tries and gives it back, so 40 of the 60 stay used.
    expect((await login()).status).toBe(200);
    // 60 - 40 leaves 20 tries, so of these 40 the other 20 are refused.
    expect((await tried(200)).filter(({ status }) => status === 429)).toHaveLength(20);
  });

  it('has nobody write to the whole company', async () => {
    const asked = Array.from({ length: 50 }, (_, index) => visitor.post('/auth/forgot-password', { cedula: `9${index}` }));
    // No document is asked for twice, so only the limit of 30 per address bites. The documents
    // need not exist, as the answer is 200 anyway.
    expect((await Promise.all(asked)).filter(({ status }) => status === 200)).toHaveLength(30);
  });

  it('ends the guessing of codes, however many new ones are asked for and sign-ins begun', async () => {
    const codes: unknown[] = [];
    for (let guess = 0; guess < 16; guess++) {
      const { pre_auth_token } = (await login()).body;
      // Asked for in rounds 0, 4, 8 and 12 only. A guess on a sign-in that has no code yet counts
      // as wrong all the same.
      if (guess % 4 === 0) await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'email' });
      codes.push((await visitor.post('/auth/2fa/verify', { pre_auth_token, code: 'abcdef' })).body.code);
    }
    // The tenth wrong guess reaches the limit per person. After it login gives no token, so the
    // remaining six verify calls fail for want of one.
    expect(codes.filter((code) => code === 'otp_invalid')).toHaveLength(10);
    // The console takes the person back to the password, and there it says why.
    expect(codes.at(-1)).toBe('invalid_pre_auth_token');
    // This 429 comes from the count of wrong codes: the password was right each time, so the count
    // of failed passwords is empty.
    expect(await login()).toMatchObject({ status: 429, body: { code: 'too_many_attempts' } });
    // Past the 30 minutes for which wrong codes are remembered.
    later(31);
    expect((await signIn()).user).toBeTruthy();
  });

  it('sends nobody more codes than a person needs, until one of them is right', async () => {
    const statuses: number[] = [];
    for (let code = 0; code < 10; code++) {
      const { pre_auth_token } = (await login()).body;
      statuses.push((await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'sms' })).status);
    }
    // The count goes by person, so a new sign-in for each request doesn't get around it: eight
    // codes go out and two requests are refused.
    expect(statuses.filter((status) => status === 200)).toHaveLength(8);
    later(21);
    // Ten codes would be over the limit of eight, but each right one clears the count.
    for (let times = 0; times < 10; times++) expect((await signIn()).user).toBeTruthy();
  });

  it('lets a code live ten minutes and five tries, and replaces it by the next one', async () => {
    const pre_auth_token = await challenge();
    const first = lastCode();
    const verify = async (code: string): Promise<unknown> => (await visitor.post('/auth/2fa/verify', { pre_auth_token, code })).body.code;
    await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'whatsapp' });
    // Two random codes are the same once in a million times. Then the first would be right and
    // would end the sign-in, so the check is left out.
    if (first !== lastCode()) expect(await verify(first)).toBe('otp_invalid');
    for (let guess = 0; guess < 5; guess++) expect(await verify('abcdef')).toBe('otp_invalid');
    // The right code, but its five tries are used up.
    expect(await verify(lastCode())).toBe('otp_invalid');
    await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'email' });
    later(11);
    // The new code is 11 minutes old and lives for ten. This is at most the eighth wrong try, so
    // the limit of ten for the person doesn't interfere.
    expect(await verify(lastCode())).toBe('otp_invalid');
    later(10);
    // Now 21 minutes after the password, past the 20 that the sign-in itself lives, so the token
    // is refused and no longer the code.
    expect(await verify(lastCode())).toBe('invalid_pre_auth_token');
  });
});

describe('sessions', () => {
  it('renew once per token; the last one counts a little longer, for whoever never got the answer', async () => {
    await start();
    const session = await signIn();
    const lost = (await refresh(session)).body;
    // The same token a second time, as a client would send it that never saw the first answer.
    const { body } = await refresh(session);
    expect((await new Caller(demo.url, body.accessToken).get('/auth/me')).status).toBe(200);
    // The answer that was thought lost is as good, should it have arrived in another tab.
    const next = (await refresh(lost)).body;
    expect(next.ok).toBe(true);
    // Using a token from the answer thought lost shows that it arrived, and with that the token
    // before it stops counting.
    expect(await refresh(session)).toMatchObject({ status: 401, body: { code: 'refresh_superseded' } });
    expect((await refresh(body)).body.ok).toBe(true);
    later(2);
    // Two minutes on, the extra time is over for the token that was replaced, while the newest one
    // below still renews.
    expect(await refresh(body)).toMatchObject({ status: 401, body: { code: 'refresh_superseded' } });
    expect((await refresh(next)).body.ok).toBe(true);
  });

  it('end with the token that is sent at sign-out, and with their time', async () => {
    await start({ tokenSeconds: 30 });
    const session = await signIn();
    const other = await signIn();
    await visitor.post('/auth/logout', { refreshToken: session.refreshToken });
    expect((await session.me.get('/auth/me')).status).toBe(401);
    expect((await refresh(session)).body.code).toBe('session_ended');
    expect((await other.me.get('/auth/me')).status).toBe(200);
    // One minute is past the 30 seconds an access token lives here; the refresh token has to
    // outlast it.
    later(1);
    expect((await other.me.get('/auth/me')).status).toBe(401);
    expect((await refresh(other)).status).toBe(200);
    // An access token buys nothing, and a refresh token opens nothing.
    expect((await refresh({ refreshToken: other.accessToken })).status).toBe(401);
    expect((await new Caller(demo.url, other.refreshToken).get('/auth/me')).status).toBe(401);
  });

  it('outlive a restart with the same key, and no other', async () => {
    await start({ key: 'a' });
    const session = await signIn();
    // The new demo is given nothing but the same key, and has to accept a token that the first one
    // made.
    await start({ key: 'a' });
    expect((await new Caller(demo.url, session.accessToken).get('/auth/me')).status).toBe(200);
    const renewed = await refresh(session);
    expect(renewed.status).toBe(200);
    later(2);
    expect((await refresh(session)).body.code).toBe('refresh_superseded');
    await start({ key: 'b' });
    // Under another key the token can't be read at all, hence a different code from the one for a
    // token already replaced.
    expect((await refresh(renewed.body)).body.code).toBe('invalid_refresh_token');
  });
});

describe('passwords', () => {
  beforeEach(() => start());

  // Each row breaks one rule. The third has capitals, small letters, digits and enough length, and
  // fails only because it contains the document number.
  it.each([
    ['falsa', 'Nueva2026', 'invalid_current_password'],
    [DEMO_PASSWORD, 'nueva2026', 'weak_password'],
    [DEMO_PASSWORD, `Nn${cedula}`, 'weak_password'],
    [DEMO_PASSWORD, DEMO_PASSWORD, 'same_password'],
  ])('%s → %s: %s', async (current, next, code) => {
    const { me } = await signIn();
    expect((await me.post('/auth/change-password', { current, next })).body.code).toBe(code);
    // Sessions are ended only after every check has passed, so a refused change leaves the person
    // signed in.
    expect((await me.get('/auth/me')).status).toBe(200);
  });

  it('end every session when changed; the page that asked goes on with new tokens', async () => {
    const elsewhere = await signIn();
    const { me } = await signIn();
    const { body } = await me.post('/auth/change-password', { current: DEMO_PASSWORD, next: 'Nueva2026' });
    // The caller that asked loses its old token as well; it goes on only with those in the answer.
    expect(await Promise.all([me, elsewhere.me].map(async (caller) => (await caller.get('/auth/me')).status))).toEqual([401, 401]);
    const profile = new Caller(demo.url, body.accessToken);
    expect((await profile.get('/auth/me')).status).toBe(200);
    // The profile page's own form ends its session, too.
    const changed = await profile.post('/auth/change-password', { current_password: 'Nueva2026', new_password: 'Otra2026' });
    // No tokens come back when the profile page's field names are used, so the person has to sign
    // in again.
    expect(changed.body).toEqual({ ok: true });
    expect((await profile.get('/auth/me')).status).toBe(401);
    expect((await login('Nueva2026')).status).toBe(401);
    expect((await login('Otra2026')).status).toBe(200);
  });

  it('can be forgotten: a lent one comes by mail, lives five minutes and must be changed', async () => {
    const ask = (document: string): Promise<Answer> => visitor.post('/auth/forgot-password', { cedula: document, app: 'master' });
    expect([(await ask(cedula)).body, (await ask('999')).body]).toEqual([{ ok: true }, { ok: true }]);
    // The answers are alike, so the outbox is what shows that only the known document got a
    // message.
    expect(demo.world.outbox.all()).toHaveLength(1);
    const lent = lastCode();
    expect(lent).toMatch(/^[\da-z]{6}$/i);
    // Whoever asked may be someone else: the old one stays good.
    expect((await signIn()).user.force_password_reset).toBe(false);
    const { me, user } = await signIn(lent);
    expect(user.force_password_reset).toBe(true);
    expect((await me.get('/employees')).body.code).toBe('password_change_required');
    // An empty current password is accepted because this person must change it; otherwise it would
    // be refused as wrong.
    const { body } = await me.post('/auth/change-password', { current: '', next: 'Nueva2026' });
    expect((await new Caller(demo.url, body.accessToken).get('/employees')).status).toBe(200);
    expect(body.user.force_password_reset).toBe(false);
    expect((await login(lent)).status).toBe(401);

    await ask(cedula);
    later(6);
    // Six minutes on, the temporary password is past its five.
    expect((await login(lastCode())).status).toBe(401);
    await ask(cedula);
    // The fourth request for this document within 15 minutes, counting the one at the start of the
    // test; three are allowed.
    expect(await ask(cedula)).toMatchObject({ status: 429, body: { code: 'forgot_rate_limit' } });
  });

  it('are replaced at an administrator’s request, and only the person learns the new one', async () => {
    const { me } = await signIn();
    const employee = demo.world.company.empleados.find((one) => one.cedula === cedula);
    if (employee) resetPassword(demo.world, employee);
    // Kept now, because signing in with it puts a newer code in the outbox.
    const given = lastCode();
    expect((await me.get('/auth/me')).status).toBe(401);
    // Unlike with a forgotten password, the old one stops working at once.
    expect((await login()).status).toBe(401);
    expect((await signIn(given)).user.force_password_reset).toBe(true);
  });
});

describe('live connections', () => {
  const sockets: Socket[] = [];
  const connect = (token: string): Socket => {
    // forceNew gives every call a connection of its own, and without reconnection a socket that
    // was refused or closed stays that way.
    const socket = io(demo.url, { transports: ['websocket'], auth: { token }, forceNew: true, reconnection: false });
    sockets.push(socket);
    return socket;
  };
  // Resolves with the event's first argument. If the event never comes, the test fails by running
  // out of time.
  const next = (socket: Socket, event: string): Promise<unknown> =>
    new Promise((resolve) => {
      socket.once(event, resolve);
    });
  afterEach(() => {
    for (const socket of sockets.splice(0)) socket.close();
  });

  it('need a good token and end with their session', async () => {
    await start();
    const session = await signIn();
    expect(await next(connect('x'), 'connect_error')).toMatchObject({ message: 'unauthorized' });
    const socket = connect(session.accessToken);
    await next(socket, 'connect');
    // Listening starts before the event is asked for, or it could arrive unheard; the same goes
    // for the disconnect below.
    const arrived = next(socket, 'armas:update');
    await visitor.post('/demo/events', { event: 'armas:update', data: { _id: '1' } });
    expect(await arrived).toEqual({ _id: '1' });
    const closed = next(socket, 'disconnect');
    await visitor.post('/auth/logout', { refreshToken: session.refreshToken });
    // The reason socket.io gives when the server itself closes the socket, as opposed to a
    // connection that was lost.
    expect(await closed).toBe('io server disconnect');
  });
});
