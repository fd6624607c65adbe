/*
 * The reference lists, the technology elements and the messages to the apps are tested through
 * requests to one running demo, with a look into the stored records where an answer doesn't show
 * the effect. Starting happens once; before each test the data is reset and `admin` is made anew.
 * Tests may therefore delete or rename entries freely, but they rely on what the demo data
 * contains.
 */
import { idOf } from '@core/names/references';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let admin: Caller;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
beforeEach(async () => {
  await demo.reset();
  admin = callerFor(demo);
});
afterAll(() => demo.close());

/**
 * A function, because `demo` has no value yet while the file loads; it is assigned in `beforeAll`.
 */
const company = () => demo.world.company;
const ciudad = (municipio: string): string => company().ciudades.find((one) => one.municipio === municipio)!._id;

// The last column is the expected code, and undefined means accepted. Accents, case and outer
// spaces don't make a name new, but a hyphen does. The same town in another department, or the
// same entity under another type, is a different entry.
it.each([
  ['/cargos', { nombre: ' guárda de seguridad ' }, 'duplicate'],
  ['/cargos', { nombre: 'Guarda-de seguridad' }, undefined],
  ['/cargos', { nombre: '  ' }, 'validation_error'],
  ['/ciudades', { municipio: 'CALI', departamento: 'valle del cauca' }, 'duplicate'],
  ['/ciudades', { municipio: 'Armenia', departamento: 'Caldas' }, undefined],
  ['/entidades-ss', { nombre: 'proteger', tipo: 'cesantias' }, 'duplicate'],
  ['/entidades-ss', { nombre: 'Proteger', tipo: 'eps' }, undefined],
  ['/cursos', { nombre: 'Primeros auxilios', tipo: 'peis' }, undefined],
  ['/tipos-evento', { nombre: 'Junta', color: 'rojo' }, 'validation_error'],
  ['/tipos-evento', { nombre: 'Junta', color: '#A1b2C3' }, undefined],
])('POST %s %o: %s', async (path, body, code) => {
  const { body: answer } = await admin.post(path, body);
  expect(answer.code).toBe(code);
  // Cities are the one list whose new entries don't start with `activo`.
  if (!code && path !== '/ciudades') expect(answer.item.activo).toBe(true);
});

it('lists a course without a type among the regulated ones', async () => {
  const { item } = (await admin.post('/cursos', { nombre: 'Reentrenamiento' })).body;
  const { items } = (await admin.get('/cursos?tipo=peis')).body;
  expect(items.map(({ _id }: { _id: string }) => _id)).toContain(item._id);
});

it('gives each type an identifier of its own, once', async () => {
  // Each request brings a slug of its own, to show that it is ignored when creating; the update
  // below tries the same.
  const slugOf = async (nombre: string) => (await admin.post('/un-tipos', { nombre, slug: 'mío' })).body.item;
  // With the parentheses the name is another one, so it isn't refused as a duplicate, but both
  // names come down to the same slug and the second gets a number.
  const [first, second] = [await slugOf('Centro logístico'), await slugOf('Centro (logístico)')];
  expect([first.slug, second.slug]).toEqual(['centro_logistico', 'centro_logistico_2']);
  expect((await admin.put(`/un-tipos/${first._id}`, { nombre: 'Bodega', slug: 'otro' })).body.item.slug).toBe('centro_logistico');
});

it('keeps what others hold, unless they hold its name', async () => {
  const first = async (path: string): Promise<string> => (await admin.get(path)).body.items[0]._id;
  const remove = async (path: string, id: string) => (await admin.delete(`${path}/${id}`)).body.code;
  expect(await remove('/ciudades', ciudad('Cali'))).toBe('in_use');
  // A city made just now has no records that hold it, so the same route that refused Cali lets it
  // go.
  const { _id: nueva } = (await admin.post('/ciudades', { municipio: 'Guapi', departamento: 'Cauca' })).body.item;
  expect(await remove('/ciudades', nueva)).toBe(undefined);
  // The path is passed as the message, to show which list failed in the loop.
  for (const path of ['/un-tipos', '/cursos']) expect(await remove(path, await first(path)), path).toBe('in_use');
  // These lists declare no `usedBy`, so even entries in use can go.
  for (const path of ['/tipos-documento', '/entidades-ss', '/elementos-dotacion', '/tipos-evento'])
    expect(await remove(path, await first(path)), path).toBe(undefined);
});

it('a cost centre is a city, once, and leaves its employees when it goes', async () => {
  const create = async (municipio: string) => (await admin.post('/centros-costo', { ciudad_id: ciudad(municipio), label: municipio })).body;
  // Cali has a centre in the demo data and is refused; Turbo is a city without one.
  expect([(await create('Cali')).code, (await create('Turbo')).code]).toEqual(['duplicate', undefined]);
  const { centrosCosto, empleados } = company();
  const [cali] = centrosCosto.all();
  // The people are gathered before the deletion, because afterwards nothing links them to the
  // centre. Their records are then read again by id.
  const people = empleados.filter(({ centro_costo_ciudad }) => idOf(centro_costo_ciudad) === cali!._id);
  await admin.delete(`/centros-costo/${cali!._id}`);
  // Guards the next comparison, which would also hold for an empty list.
  expect(people.length).toBeGreaterThan(5);
  expect(people.map(({ _id }) => empleados.need(_id).centro_costo_ciudad)).toEqual(people.map(() => null));
  // Nor does it come back with the next save of a contract.
  const { employee_id, _id } = company().contratos.find((contrato) => people.some((one) => one._id === contrato.employee_id))!;
  // The contract is read after the deletion and saved whole with another salary, as a screen would
  // do. A reference left in it would reach the employee again through the copy.
  const { item } = (await admin.get(`/employees/${employee_id}/contratos/${_id}`)).body;
  await admin.put(`/employees/${employee_id}/contratos/${_id}`, { ...item, salario: 2_000_000 });
  expect(empleados.need(employee_id).centro_costo_ciudad).toBe(null);
});

it('who may change the lists also changes the elements of the technology assets', async () => {
  const element = { sistema: 'cctv', label: 'Dron', code: 'dron', orden: 500, activo: true };
  const answers = [];
  // The right to read the lists isn't enough to write: 403 for the first, 200 for the second.
  for (const permission of ['config.read', 'config.update'])
    answers.push((await callerFor(demo, [permission]).post('/mt-catalogo/elementos', element)).status);
  expect(answers).toEqual([403, 200]);
});

describe('messages to the apps', () => {
  const sent = () => demo.world.outbox.all().filter(({ channel }) => channel === 'push');

  it('a tip rings once: when it is first active', async () => {
    const { item } = (await admin.post('/tips', { titulo: 'Casco', contenido_html: '<p>Úselo</p>', scope: 'velaris', activo: false })).body;
    expect([sent().length, item.publicado_en]).toEqual([0, undefined]);
    // Two of the four changes make the tip active, but only the first rings. The push says 'Casco'
    // because it went out before the title changed.
    for (const change of [{ activo: true }, { titulo: 'El casco' }, { activo: false }, { activo: true }])
      await admin.put(`/tips/${item._id}`, change);
    expect(sent()).toMatchObject([{ to: 'Velaris: Todos', subject: 'Casco', text: 'Úselo' }]);
  });

  it('a notification goes to an audience that exists, once for one press', async () => {
    const message = { topic: 'velaris', title: 'Cierre', body: 'Vía a Buga cerrada', link: '/novedades' };
    const answers = [];
    // Each change spoils one field: an unknown audience, a blank title, a link that isn't a path.
    // The last two are the same valid message, and both are answered with 200.
    for (const change of [{ topic: 'nadie' }, { title: ' ' }, { link: 'javascript:alert(1)' }, {}, {}])
      answers.push((await admin.post('/push/send', { ...message, ...change })).status);
    expect(answers).toEqual([422, 422, 422, 200, 200]);
    // `toMatchObject` also compares the length of the list, so this proves that the second press
    // sent nothing more.
    expect(sent()).toMatchObject([{ to: 'Guardas y supervisores (Velaris)', subject: 'Cierre', link: '/novedades' }]);
    expect((await callerFor(demo, ['tips.read']).post('/push/send', message)).body.code).toBe('forbidden');
  });
});
