import type { Empleado } from '@pages/empleados/empleado';
import { Answer, Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;
let person: Empleado;
let path: string;

beforeEach(async () => {
  demo = await startDemo({ employees: 30 });
  hr = callerFor(demo, ['employees.read', 'employees.update']);
  const { empleados, roles } = demo.world.company;
  const guard = empleados.find(({ _id, estado, email }) => estado === 'activo' && !!email && !demo.world.accounts.has(_id));
  person = empleados.update(guard?._id ?? '', { accesos_apps: {}, role_id: roles.find(({ slug }) => slug === 'consulta')?._id });
  path = `/employees/${person._id}`;
});
afterEach(() => demo.close());

const give = (accesos_apps: object): Promise<Answer> => hr.put(`${path}/accesos`, { accesos_apps });
const mails = (): readonly { to: string; code?: string }[] => demo.world.outbox.all();

/** Signs in with the password that was sent last. */
async function signIn(): Promise<Answer> {
  const visitor = new Caller(demo.url);
  const login = await visitor.post('/auth/login', { cedula: person.cedula, password: mails().at(-1)?.code, app: 'master' });
  const { pre_auth_token } = login.body;
  await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'email' });
  return visitor.post('/auth/2fa/verify', { pre_auth_token, code: mails().at(-1)?.code });
}

it('a first access makes a login: the password reaches the person alone and must be changed', async () => {
  const given = await give({ master: true, unknown: true });
  expect(given.body).toMatchObject({ user_provisioned: true, item: { accesos_apps: { master: true, porterias: false } } });
  expect(given.body.item.accesos_apps).not.toHaveProperty('unknown');
  expect(mails()).toMatchObject([{ to: person.email }]);
  const code = mails()[0]?.code ?? '';
  expect(code).not.toBe(person.cedula);
  expect(JSON.stringify(given.body)).not.toContain(code);
  expect((await signIn()).body.user.force_password_reset).toBe(true);
  // Whoever has a login keeps it.
  expect((await give({ master: true, porterias: true })).body.user_provisioned).toBe(false);
});

it('a reset ends what was open, and needs somewhere to sign in and somewhere to write to', async () => {
  expect((await hr.post(`${path}/reset-password`)).body).toMatchObject({ code: 'user_not_linked' });
  await give({ master: true });
  const { accessToken } = (await signIn()).body;
  expect((await hr.post(`${path}/reset-password`)).body).toEqual({ user_provisioned: false, default_password: true });
  expect((await new Caller(demo.url, accessToken).get('/auth/me')).status).toBe(401);
  expect((await signIn()).body.user.force_password_reset).toBe(true);

  demo.world.company.empleados.update(person._id, { email: null });
  const { body } = await hr.post(`${path}/reset-password`);
  expect(body).toMatchObject({ code: 'user_not_linked', meta: { reason: expect.stringContaining('correo') as string } });
});

it('the scope takes known cost centres, and says what the person sees', async () => {
  const [first, second] = demo.world.company.centrosCosto.all();
  const { item } = (await hr.put(`${path}/master-scope`, { master_centros_costo: [first, second?._id, 'x'], master_cc_todos: false })).body;
  expect(item.master_centros_costo).toEqual([first, second]);
  expect(item.master_cc_todos).toBe(false);
});

it('nobody without the permission changes any of it', async () => {
  const reader = callerFor(demo, ['employees.read']);
  const answers = await Promise.all([
    reader.put(`${path}/accesos`, { accesos_apps: { master: true } }),
    reader.put(`${path}/master-scope`, { master_cc_todos: true }),
    reader.post(`${path}/reset-password`),
  ]);
  expect(answers.map(({ status }) => status)).toEqual([403, 403, 403]);
  expect(mails()).toEqual([]);
});
