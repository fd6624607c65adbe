import { Caller } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { DEMO_PASSWORD } from './people';

let demo: RunningDemo;
let visitor: Caller;
beforeEach(async () => {
  demo = await startDemo();
  visitor = new Caller(demo.url);
});
afterEach(async () => {
  await demo.close();
});

const cedula = '1144038217';
const login = (password = DEMO_PASSWORD): ReturnType<Caller['post']> => visitor.post('/auth/login', { cedula, password, app: 'master' });
const lastCode = (): string => demo.world.outbox.all().at(-1)?.code ?? '';

it('signs in by password and a one-time code that no answer holds', async () => {
  const { body } = await login();
  expect(body).toMatchObject({ requires_2fa: true, nombre: 'DIANA CAROLINA' });
  expect(body.channels.map((channel: { value: string }) => channel.value)).toEqual(['email', 'whatsapp', 'sms']);
  expect(JSON.stringify(body.channels)).not.toContain('diana.mosquera');
  const sent = await visitor.post('/auth/2fa/request', { pre_auth_token: body.pre_auth_token, channel: 'sms' });
  expect(sent.body).toEqual({ ok: true });
  const verified = await visitor.post('/auth/2fa/verify', { pre_auth_token: body.pre_auth_token, code: lastCode() });
  expect(verified.body).toMatchObject({ ok: true, user: { cedula, role: 'superadmin', force_password_reset: false } });
  expect((await new Caller(demo.url, verified.body.accessToken).get('/auth/me')).body.user.cedula).toBe(cedula);
  // Both were good once.
  const again = await visitor.post('/auth/2fa/verify', { pre_auth_token: body.pre_auth_token, code: lastCode() });
  expect(again.body.code).toBe('invalid_pre_auth_token');
});
