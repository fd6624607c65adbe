/*
 * Checks the limits around the superadmin role and the sessions of people who lose access, by
 * sending requests as two employees, `diana` and `claudia`. `last` is the record of `diana`
 * herself, found by the same document number, as it stood at the start; `stored` reads it again
 * after requests. Some tests change the collections directly to set a scene that the routes would
 * refuse or record differently. Each test has a demo of its own.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import type { Empleado } from '@company/empleado';

let demo: RunningDemo;
let diana: Caller;
let claudia: Caller;
let last: Empleado;
beforeEach(async () => {
  demo = await startDemo({ employees: 40 });
  diana = callerFor(demo, ({ cedula }) => cedula === '1144038217');
  claudia = callerFor(demo, ({ cedula }) => cedula === '31874520');
  last = demo.world.company.empleados.find(({ cedula }) => cedula === '1144038217')!;
});
afterEach(() => demo.close());

const at = (): string => `/employees/${last._id}`;
const stored = (): Empleado => demo.world.company.empleados.need(last._id);

it('the last superadmin stays until somebody else has the role', async () => {
  const { company } = demo.world;
  const rol = (slug: string): string => company.roles.find((one) => one.slug === slug)!._id;
  const { accesos_apps } = last;
  // The contract still running is the one without an end date.
  const contrato = company.contratos.find(({ employee_id, fecha_retiro }) => employee_id === last._id && !fecha_retiro)!;
  const fin = { fecha_retiro: '2026-12-01T05:00:00.000Z', motivo_retiro: 'RENUNCIA' };
  const retiro = { employee_id: last._id, motivo: 'renuncia_voluntaria', fecha_retiro: '2026-12-01' };
  // Opened beforehand, since closing this exit is one of the ways tried below.
  const exit = await claudia.post('/retiros', retiro);
  // Functions, so that each request is sent only when its turn comes and after the one before has
  // been answered. They cover the role, the access to the apps, the record itself, the contract
  // and the exit.
  const ways = [
    () => diana.put(at(), { ...last, role_id: rol('consulta') }),
    () => diana.put(`${at()}/accesos`, { accesos_apps: { ...accesos_apps, master: false } }),
    () => diana.delete(at()),
    () => claudia.put(`${at()}/contratos/${contrato._id}`, { ...contrato, ...fin }),
    () => claudia.delete(`${at()}/contratos/${contrato._id}`),
    () => claudia.post(`/retiros/${exit.body.item._id}/cerrar`, { forzar: true }),
  ];
  for (const way of ways) expect(await way()).toMatchObject({ status: 409, body: { code: 'last_superadmin' } });
  // The status alone wouldn't show that a refused request had written nothing, so role, state and
  // contract are compared too.
  expect([stored().role_id, stored().estado]).toEqual([last.role_id, 'activo']);
  expect(company.contratos.need(contrato._id)).toEqual(contrato);

  const otra = company.empleados.find(({ cedula }) => cedula === '38562917')!;
  // Written straight to the collection. With a second superadmin in place, the first of the ways
  // above now succeeds.
  company.empleados.update(otra._id, { role_id: rol('superadmin') });
  expect((await diana.put(at(), { ...last, role_id: rol('consulta') })).status).toBe(200);
});

it('what one signs in with is a text: nothing else counts as unchanged', async () => {
  for (const field of ['cedula', 'email', 'estado'] as const) {
    // The same value wrapped in an object with `_id`, the shape of an embedded reference: a
    // comparison that unwraps it would find no change.
    expect((await claudia.put(at(), { ...last, [field]: { _id: last[field] } })).status).toBe(422);
  }
  expect(stored()).toEqual(last);
});

it('who belongs to the systems staff goes by a document number that only they give', async () => {
  const { cedula } = last;
  const { empleados } = demo.world.company;
  // She has left, and the number is free: hired anew with somebody else's mail, that one would have her rights.
  empleados.update(last._id, { estado: 'inactivo', role_id: null });
  // Even with the role gone and the person inactive, `claudia` can't give this record another
  // mail.
  expect((await claudia.put(at(), { ...stored(), email: 'otra@correo.example' })).status).toBe(403);
  empleados.remove(last._id);
  const nueva = { nombres: 'ANA', apellidos: 'GIL', email: 'ana@correo.example', cedula: '1.144.038.217' };
  // The number with dots and the bare one count as the same document, so both are refused. With
  // the last digit changed from 7 to 8 the same person is accepted, which shows that the number is
  // what decides.
  expect((await claudia.post('/employees', nueva)).status).toBe(403);
  expect((await claudia.post('/employees', { ...nueva, cedula })).status).toBe(403);
  expect((await claudia.post('/employees', { ...nueva, cedula: '1144038218' })).status).toBe(200);
});

it('a suspension ends what was open for good', async () => {
  const { empleados } = demo.world.company;
  const luis = empleados.find(({ cedula }) => cedula === '1130245678')!;
  // Signed in before the suspension; the same caller is used again at the end.
  const his = callerFor(demo, ({ _id }) => _id === luis._id);
  const save = (estado: string) => diana.put(`/employees/${luis._id}`, { ...luis, estado });
  expect((await his.get('/auth/me')).status).toBe(200);
  await save('suspendido');
  // Being active again doesn't bring the old session back: the save that suspended him ended it,
  // and he has to sign in anew.
  await save('activo');
  expect((await his.get('/auth/me')).status).toBe(401);
});
