/*
 * Tests over HTTP who may give people access, reset their passwords, and change their role,
 * contact data or scope. Each test gets a demo of its own, with `hr` as a caller who may read and
 * update employees, and `person` as somebody without a login yet. Passwords and sign-in codes are
 * read from the demo's outbox, as no answer carries them. Where a test needs a special starting
 * point it writes straight to the company's collections, past the rules under test.
 */
import type { Empleado } from '@company/empleado';
import { Answer, Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;
let person: Empleado;
let path: string;

beforeEach(async () => {
  demo = await startDemo({ employees: 30 });
  // `callerFor` takes either a list of permissions, as here, or a test that picks an existing
  // employee.
  hr = callerFor(demo, ['employees.read', 'employees.update']);
  const { empleados, roles } = demo.world.company;
  // Needs an e-mail address, as the password is sent there, and no account, or else the first
  // access would have nothing to make.
  const guard = empleados.find(({ _id, estado, email }) => estado === 'activo' && !!email && !demo.world.accounts.has(_id));
  // Access is emptied so that the first `give` in a test really is the first.
  person = empleados.update(guard?._id ?? '', { accesos_apps: {}, role_id: roles.find(({ slug }) => slug === 'de-prueba')?._id });
  path = `/employees/${person._id}`;
});
afterEach(() => demo.close());

const give = (accesos_apps: object): Promise<Answer> => hr.put(`${path}/accesos`, { accesos_apps });
/**
 * Reads the outbox at the moment of the call, so call it again after each request that sends
 * something.
 */
const mails = (): readonly { to: string; code?: string }[] => demo.world.outbox.all();

/** Signs in with the password that was sent last. */
async function signIn(): Promise<Answer> {
  // A caller of its own, so that signing in leaves `hr` as it is.
  const visitor = new Caller(demo.url);
  // The newest mail must be the one with the password: nothing else may be sent between `give` or
  // a reset and this call.
  const login = await visitor.post('/auth/login', { cedula: person.cedula, password: mails().at(-1)?.code, app: 'master' });
  const { pre_auth_token } = login.body;
  await visitor.post('/auth/2fa/request', { pre_auth_token, channel: 'email' });
  // By now the request above has sent a mail of its own, so the last one holds the code and no
  // longer the password.
  return visitor.post('/auth/2fa/verify', { pre_auth_token, code: mails().at(-1)?.code });
}

it('a first access makes a login: the password reaches the person alone and must be changed', async () => {
  const given = await give({ master: true, unknown: true });
  // Apps that weren't named come back as false, and the next line shows that an unknown name is
  // dropped.
  expect(given.body).toMatchObject({ user_provisioned: true, item: { accesos_apps: { master: true, porterias: false } } });
  expect(given.body.item.accesos_apps).not.toHaveProperty('unknown');
  // An array must match in length too, so exactly one mail went out.
  expect(mails()).toMatchObject([{ to: person.email }]);
  const code = mails()[0]?.code ?? '';
  expect(code).not.toBe(person.cedula);
  // Whoever gives the access must not learn the password from the answer.
  expect(JSON.stringify(given.body)).not.toContain(code);
  expect((await signIn()).body.user.force_password_reset).toBe(true);
  // Whoever has a login keeps it.
  expect((await give({ master: true, porterias: true })).body.user_provisioned).toBe(false);
});

it('who has no e-mail gets no first access, as the password could reach nobody', async () => {
  demo.world.company.empleados.update(person._id, { email: null });
  expect((await give({ master: true })).body).toMatchObject({
    code: 'user_not_linked',
    detail: expect.stringContaining('correo') as string,
  });
  // The refusal must come before anything is saved: access is still as empty as the setup left it.
  expect(demo.world.company.empleados.need(person._id).accesos_apps).toEqual({});
});

it('a reset ends what was open, and needs somewhere to sign in and somewhere to write to', async () => {
  // Nobody has given access yet, so there is no login to reset.
  expect((await hr.post(`${path}/reset-password`)).body).toMatchObject({ code: 'user_not_linked' });
  await give({ master: true });
  // This session is opened before the reset, to see below that the reset ends it.
  const { accessToken } = (await signIn()).body;
  // `toEqual` allows no further field, so a password in the answer would fail here.
  expect((await hr.post(`${path}/reset-password`)).body).toEqual({ user_provisioned: false, default_password: true });
  expect((await new Caller(demo.url, accessToken).get('/auth/me')).status).toBe(401);
  // Signs in with the newest mail, which is now the one from the reset.
  expect((await signIn()).body.user.force_password_reset).toBe(true);

  demo.world.company.empleados.update(person._id, { email: null });
  const { body } = await hr.post(`${path}/reset-password`);
  // The code is the same as for a missing login; only the reason tells that the e-mail is what is
  // lacking.
  expect(body).toMatchObject({ code: 'user_not_linked', meta: { reason: expect.stringContaining('correo') as string } });
});

it('the scope takes known cost centres, and says what the person sees', async () => {
  const [first, second] = demo.world.company.centrosCosto.all();
  // One centre goes in as a whole record, one as an id, and one is unknown. The first two come
  // back as records and the third is dropped.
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
  // A refused request must not have sent a password either.
  expect(mails()).toEqual([]);
});

it('who signs in as an all-powerful person is up to superadmins alone', async () => {
  const { empleados, roles } = demo.world.company;
  // A copy of an existing employee under a new id and `cedula`, so it keeps the role that matters
  // here.
  const boss = empleados.put({ ...empleados.find(({ cedula }) => cedula === '1144038217')!, _id: 'jefe', cedula: '5550001' });
  const claudia = callerFor(demo, ({ cedula }) => cedula === '31874520');
  // Four ways to get at the account or shut it out: where the password is sent, what one signs in
  // with, the access itself, and a reset.
  const refused = await Promise.all([
    claudia.put(`/employees/${boss._id}`, { ...boss, email: 'otra@correo.example' }),
    claudia.put(`/employees/${boss._id}`, { ...boss, cedula: '1' }),
    claudia.put(`/employees/${boss._id}/accesos`, { accesos_apps: {} }),
    claudia.post(`/employees/${boss._id}/reset-password`),
  ]);
  expect(refused.map(({ status }) => status)).toEqual([403, 403, 403, 403]);
  // The whole record is sent again with e-mail and `cedula` unchanged, so it is the change that
  // counts, not the presence of those fields.
  expect((await claudia.put(`/employees/${boss._id}`, { ...boss, barrio: 'Centro' })).status).toBe(200);
  expect((await callerFor(demo).post(`/employees/${boss._id}/reset-password`)).status).toBe(200);

  // A role that may more than one's own, and sites that one doesn't see, are not one's to give.
  const role = (slug: string): unknown => roles.find((one) => one.slug === slug)?._id;
  // Hides the outer `give`: this one saves a role and returns just the status.
  const give = async (slug: string): Promise<number> => (await claudia.put(path, { ...person, role_id: role(slug) })).status;
  expect([await give('guarda'), await give('coordinador_seguridad'), await give('admin_master')]).toEqual([200, 403, 403]);
});

it('nobody takes over, locks out or deletes somebody who may do more in the console', async () => {
  const { empleados, roles } = demo.world.company;
  const claudia = callerFor(demo, ({ cedula }) => cedula === '31874520');
  const eraser = callerFor(demo, ['employees.read', 'employees.update', 'employees.delete']);
  const marcela = empleados.find(({ cedula }) => cedula === '38562917')!;
  const at = `/employees/${marcela._id}`;
  const changes = [{ email: 'otra@correo.example' }, { celular: '3000000000' }, { telefono: '6020000000' }, { cedula: '1' }];
  // Nine requests, sent together. The six saves each change one field, so each refusal can be put
  // down to that field.
  const answers = [
    ...[...changes, { role_id: null }, { estado: 'inactivo' }].map((change) => claudia.put(at, { ...marcela, ...change })),
    claudia.post(`${at}/reset-password`),
    claudia.put(`${at}/accesos`, { accesos_apps: { ...marcela.accesos_apps, master: false } }),
    eraser.delete(at),
  ];
  expect((await Promise.all(answers)).map(({ status }) => status)).toEqual(answers.map(() => 403));
  // Nine refusals must leave the record exactly as it was, with no part of a change saved.
  expect(empleados.need(marcela._id)).toEqual(marcela);

  // The rest is the daily work of human resources, and so is whoever has rights in the apps alone.
  expect((await claudia.put(at, { ...marcela, barrio: 'Centro' })).status).toBe(200);
  // Adding an app is fine while `master` stays as it is; taking `master` away was refused above.
  expect((await claudia.put(`${at}/accesos`, { accesos_apps: { ...marcela.accesos_apps, vl_supervisor: true } })).status).toBe(200);
  const supervisor = { ...person, role_id: roles.find(({ slug }) => slug === 'supervisor')!._id };
  empleados.put(supervisor);
  expect((await claudia.put(path, { ...supervisor, celular: '3000000000' })).status).toBe(200);
  // Comes last, as it deletes the person whom the lines before still need.
  expect((await eraser.delete(path)).status).toBe(200);
});

it('an account with the same rights, but more cost centres, is as safe', async () => {
  const { centrosCosto, empleados } = demo.world.company;
  const near = { ...person, centro_costo_ciudad: centrosCosto.all()[0]!._id };
  const limited = callerFor(demo, ['employees.read', 'employees.update']);
  // The caller's own employee record, needed to narrow what the caller sees.
  const self = (await limited.get('/auth/me')).body.user.employee;
  empleados.update(self._id, { master_cc_todos: false, master_centros_costo: [near.centro_costo_ciudad] });
  // Puts the target in place with the given scope, then tries to change its e-mail as the limited
  // caller.
  const save = async (sees: Partial<Empleado>): Promise<number> => {
    empleados.put({ ...near, ...sees });
    return (await limited.put(path, { ...near, email: 'otra@correo.example' })).status;
  };
  // Somebody who sees all centres is out of reach, somebody with the same list is not. The two
  // saves write the same record, so they must run one after the other, as the awaits make them do.
  expect([await save({ master_cc_todos: true }), await save({ master_centros_costo: self.master_centros_costo })]).toEqual([403, 200]);
});

it('whoever sees one cost centre finds nothing under the people of the others, and shows nobody more', async () => {
  const { centrosCosto, empleados } = demo.world.company;
  const [own, other] = centrosCosto.all();
  // The random id keeps the two copies of `person` apart in the collection.
  const of = (centre: unknown): Empleado => empleados.put({ ...person, _id: String(Math.random()), centro_costo_ciudad: centre as string });
  const [near, far] = [of(own?._id), of(other?._id)];
  const limited = callerFor(demo, ['employees.read', 'employees.update']);
  const self = (await limited.get('/auth/me')).body.user.employee;
  // Narrowed after signing in, so this also relies on the scope being read anew at each request.
  empleados.update(self._id, { master_cc_todos: false, master_centros_costo: [own?._id ?? ''] });

  const statuses = async ({ _id }: Empleado): Promise<number[]> =>
    Promise.all(
      ['', '/documents', '/history', '/cursos-all', '/contratos'].map(
        async (under) => (await limited.get(`/employees/${_id}${under}`)).status,
      ),
    );
  expect(await statuses(near)).toEqual([200, 200, 200, 200, 200]);
  // The answer is 404 and not 403 on every path, so it doesn't tell that the person exists.
  expect(await statuses(far)).toEqual([404, 404, 404, 404, 404]);
  // Asked for both, the route leaves out the hidden one without an error, and `total` doesn't
  // count it.
  expect((await limited.get(`/employees/by-ids?ids=${near._id},${far._id}`)).body).toMatchObject({ total: 1, items: [{ _id: near._id }] });
  const scope = (body: object): Promise<Answer> => limited.put(`/employees/${near._id}/master-scope`, body);
  expect((await scope({ master_centros_costo: [own?._id] })).status).toBe(200);
  // A scope can only be given from one's own: neither another centre nor all of them.
  expect((await scope({ master_centros_costo: [other?._id] })).status).toBe(403);
  expect((await scope({ master_cc_todos: true })).status).toBe(403);
});
