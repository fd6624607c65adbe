/*
 * Runs the domus routes against a started demo and checks both their answers and what later reads
 * show. One demo serves all the tests, so they share its outbox and its cases; the tests of
 * organisations, units and people each create an organisation under a name of its own, which keeps
 * their counts apart. The last two use the first organisation the demo lists.
 */
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

const admin = {
  nombres: 'Ana',
  apellidos: 'Gil',
  tipo_documento: 'CC',
  cedula: '1.144',
  email: 'ana@correo.co',
  indicativo: '+57',
  telefono: '300',
};
/**
 * The surname is left empty, so the full name is just P followed by the document.
 */
const fila = (cedula: string, unidad: string, email = '') => ({
  nombres: `P${cedula}`,
  apellidos: '',
  cedula,
  unidad,
  email,
  telefono: '',
});

/**
 * Each call of list reads from the server again, so it shows the state after whatever was posted
 * before it.
 */
async function nueva(nombre: string) {
  const who = callerFor(demo, ['domus.read']);
  const { item } = (await who.post('/domus-admin/companies', { nombre, segmento: 'UR', distribuciones: [], admin })).body;
  const at = `/domus-admin/companies/${item._id}`;
  const list = async (tab: string) => (await who.get(`${at}/${tab}`)).body.items;
  return { who, at, id: item._id as string, list };
}

it('a new organisation has its administrator, whose temporary password only they are told', async () => {
  const { at, list, who } = await nueva('UNO');
  // The document was sent as '1.144' and is kept in its normal form, without the dot.
  expect(await list('users')).toMatchObject([{ cedula: '1144', role: 'domus_admin', activo: true }]);
  const sent = demo.world.outbox.all().at(-1);
  expect(sent).toMatchObject({ channel: 'email', to: 'ana@correo.co', code: expect.any(String) });
  // Means something only after the check above has shown that a code was really sent; both need
  // the newest message, read before anything else is posted.
  expect(JSON.stringify(await list('users'))).not.toContain(sent?.code);
  const again = await who.post(`${at}/users`, { ...admin, office_ids: [] });
  expect([again.status, again.body.code]).toEqual([409, 'duplicate']);
});

it('an organisation whose answer got lost is not created a second time', async () => {
  const { who, id } = await nueva('PERDIDA');
  const body = { nombre: 'PERDIDA', segmento: 'UR', distribuciones: [], admin };
  // Sending the same name again answers with the id of the first organisation, so a client that
  // got no answer can simply repeat the request.
  expect((await who.post('/domus-admin/companies', body)).body.item._id).toBe(id);
  expect((await who.get('/domus-admin/companies?search=perdida')).body.total).toBe(1);
});

it('units: what exists keeps its kind, what was withdrawn comes back, and the quota holds', async () => {
  const { who, at, list } = await nueva('DOS');
  await who.post(`${at}/offices`, { etiqueta: 'T1', tipo: 'casa' });
  // Each bulk call asks for 'local'. That T1 is still 'casa' at the end shows that neither
  // repeating nor reactivating a unit rewrites its kind.
  const bulk = (items: string[], modo: string) => who.post(`${at}/offices/bulk`, { items, tipo: 'local', modo });
  // The second T2 is dropped as a double and isn't counted: repetidas is 1 for T1, which existed,
  // and creadas is 1 for T2.
  expect((await bulk(['T1', 'T2', 'T2'], 'agregar')).body).toMatchObject({ creadas: 1, repetidas: 1, unidades_ahora: 2 });
  expect((await bulk(['T2'], 'reemplazar')).body).toMatchObject({ creadas: 0, desactivadas: 1, unidades_ahora: 1 });
  // T1 was withdrawn by the call above, so its return counts as a reactivation and not as a
  // creation.
  expect((await bulk(['T1'], 'agregar')).body).toMatchObject({ reactivadas: 1 });
  expect((await list('offices')).map(({ etiqueta, tipo }: Record<string, string>) => `${etiqueta} ${tipo}`)).toEqual([
    'T1 casa',
    'T2 local',
  ]);
  // One name more than the whole quota of 500. T1 and T2 already take two places, so 498 names
  // fit, U0 to U497, and the last three stay out in their order.
  const many = Array.from({ length: 501 }, (_, index) => `U${index}`);
  expect((await bulk(many, 'agregar')).body).toMatchObject({
    creadas: 498,
    sin_cupo: 3,
    no_cargadas: ['U498', 'U499', 'U500'],
    disponibles: 0,
  });
  // Creating a single unit meets the same quota as the bulk load.
  expect((await who.post(`${at}/offices`, { etiqueta: 'X' })).status).toBe(409);
});

it('people are added, then replaced by the file, which keeps record and state of whoever stays', async () => {
  const { who, at, list } = await nueva('TRES');
  const load = async (items: object[], modo: string) =>
    (await who.post(`${at}/users/bulk-import`, { items, role: 'domus_empleado', modo })).body;
  // Four rows for three people: both rows of document 1 are grouped, which gives that person A and
  // B. The comma makes the mail of document 2 invalid, yet the person is still created, so only
  // document 1 can be offered a welcome.
  const first = await load([fila('1', 'A', 'a@b.co'), fila('1', 'B'), fila('2', 'A', 'a@b,co'), fila('3', 'A')], 'agregar');
  expect(first).toMatchObject({
    creadas: 3,
    unidades_creadas: 2,
    filas_agrupadas: 1,
    con_correo: 1,
    correos_invalidos_total: 1,
    con_correo_ids: [expect.any(String)],
  });
  const before = (await list('users')).find(({ cedula }: { cedula: string }) => cedula === '2');
  // Deactivated between the loads, to show that a replacing load leaves this state alone.
  await who.put(`${at}/users/${before._id}`, { activo: false });
  const second = await load([{ ...fila('2', 'B', 'dos@b.co'), nombres: 'LUZ' }, fila('9', 'A')], 'reemplazar');
  // Document 2 stays, 9 is new, 1 and 3 are withdrawn, and the administrator remains without being
  // in the sheet. No welcome is offered, since 2 is inactive and 9 has no mail.
  expect(second).toMatchObject({ creadas: 1, ya_estaban: 1, retiradas: 2, con_correo: 0 });
  const after = await list('users');
  expect(after.map(({ nombres }: { nombres: string }) => nombres).sort()).toEqual(['Ana', 'LUZ', 'P9']);
  // The same _id proves that the record was updated and not created anew, with the new mail and
  // with B in place of A.
  expect(after.find(({ cedula }: { cedula: string }) => cedula === '2')).toMatchObject({
    _id: before._id,
    activo: false,
    email: 'dos@b.co',
    office_ids: [{ etiqueta: 'B' }],
  });
  // A sheet without units takes nobody's away.
  expect(await load([fila('2', '')], 'reemplazar')).toMatchObject({ ya_estaban: 1, retiradas: 1 });
  expect(await list('users')).toContainEqual(
    expect.objectContaining({ cedula: '2', office_ids: [expect.objectContaining({ etiqueta: 'B' })] }),
  );
});

it('welcome mails that can’t be delivered are counted', async () => {
  const { who, at } = await nueva('CUATRO');
  const items = [fila('1', '', 'uno@b.co'), fila('2', '', 'dos@b.co')];
  const { con_correo_ids } = (await who.post(`${at}/users/bulk-import`, { items, modo: 'agregar' })).body;
  await who.post('/demo/actions/domus-correo', { fallan: ['dos@b.co'] });
  // The ids offered by the load are what the welcome takes; one address is set to fail, so the two
  // results are counted apart.
  expect((await who.post(`${at}/users/enviar-bienvenida`, { user_ids: con_correo_ids })).body).toEqual({ enviados: 1, fallidos: 1 });
  // Posted again without addresses, because the demo is shared with the tests that follow.
  await who.post('/demo/actions/domus-correo');
});

it('a visit that matches the restricted list leaves an alert, a mail and a case; empty documents match nothing', async () => {
  const who = callerFor(demo, ['domus.manage']);
  const [{ _id: company_id }] = (await who.get('/domus-extra/companias')).body.items;
  // Written in lower case with a space, while the visit below brings 'ABC123': the match must
  // ignore both differences.
  await who.post('/domus-extra/restricciones', { company_id, placa: 'abc 123', activo: true });
  const cases = demo.world.company.casosOperacion.size;
  // This visit has no plate and the restriction no document, so two empty values meet here and
  // must not count as a match.
  expect((await who.post('/demo/actions/domus-visita', { company_id, nombre: 'NADIE' })).body).toEqual({ alertas: 0 });
  expect((await who.post('/demo/actions/domus-visita', { company_id, placa: 'ABC123' })).body).toEqual({ alertas: 1 });
  expect(demo.world.company.casosOperacion.size).toBe(cases + 1);
  const [{ _id }] = (await who.get('/domus-extra/alertas?pendientes=1')).body.items;
  expect((await who.post(`/domus-extra/alertas/${_id}/atender`, { nota: '' })).status).toBe(200);
  // An alert is attended once. Even an empty note settled it above, so the second attempt is a
  // conflict.
  expect((await who.post(`/domus-extra/alertas/${_id}/atender`, { nota: 'otra' })).status).toBe(409);
});

it('the figures of visitors have every day of the range and every hour', async () => {
  const who = callerFor(demo, ['domus.manage']);
  const [{ _id }] = (await who.get('/domus-extra/companias')).body.items;
  // Calendar date at five hours behind UTC, ago days back. At 03:00 UTC on the 10th, day(0) is
  // still the 9th.
  const day = (ago: number): string => new Date(Date.now() - 5 * 3_600_000 - ago * 86_400_000).toISOString().slice(0, 10);
  const { total, por_dia, por_hora } = (await who.get(`/domus-extra/visitantes?company_id=${_id}&desde=${day(9)}&hasta=${day(0)}`)).body;
  const sum = (rows: { n: number }[]): number => rows.reduce((all, { n }) => all + n, 0);
  // Both ends of the range count, so day(9) to day(0) makes 10 days. Each visit must fall in
  // exactly one day and one hour for both sums to equal the total.
  expect([por_dia.length, por_hora.length, sum(por_dia), sum(por_hora)]).toEqual([10, 24, total, total]);
  // Without this, the equal sums above would also hold for no visits at all.
  expect(total).toBeGreaterThan(20);
});
