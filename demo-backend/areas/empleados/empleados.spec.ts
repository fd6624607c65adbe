/*
 * Tests the employee routes from the outside: saving the whole record as a form does, creating
 * people, and who sees which records and how much of them. Each test has a fresh demo of 60
 * employees and a caller hr with the rights to read, create and update. Other callers are made
 * from a list of rights, or by picking an employee to sign in as. Where a response wouldn't tell
 * enough, the tests look at the stored record, or change it beforehand.
 */
import { documentoAgrupado } from '@core/names/documents';
import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import { Answer, Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;

beforeEach(async () => {
  demo = await startDemo({ employees: 60 });
  hr = callerFor(demo, ['employees.read', 'employees.create', 'employees.update']);
});
afterEach(() => demo.close());

/** Works here, and can't sign in. */
const guard = (): Empleado =>
  demo.world.company.empleados.find(
    ({ _id, estado, is_superadmin }) => estado === 'activo' && !is_superadmin && !demo.world.accounts.has(_id),
  )!;
const roleId = (wanted: string): string => demo.world.company.roles.find(({ slug }) => slug === wanted)?._id ?? '';
/** The record as the form got it, with some fields changed or, as undefined, left out. */
const save = async (caller: Caller, { _id }: Empleado, changes: object): Promise<Answer> => {
  // Read by the default caller, so that the form is the same whoever saves it; the rights under
  // test are those of the caller of the put.
  const { item } = (await callerFor(demo).get(`/employees/${_id}`)).body;
  return caller.put(`/employees/${_id}`, { ...item, ...changes });
};

describe('a save of the whole record', () => {
  it('clears what the console leaves out to say that it is empty, and keeps the other absent fields', async () => {
    const person = guard();
    demo.world.company.empleados.update(person._id, { foto_url: '/foto.jpg' });
    const { item } = (await save(hr, person, { foto_url: undefined, ciudad_id: undefined, barrio: undefined, eps: '' })).body;
    // Three outcomes: the absent photo and city are cleared, the absent barrio stays as it was,
    // and the empty eps is stored as null.
    expect(item).toMatchObject({ foto_url: null, ciudad_id: null, barrio: person.barrio, eps: null });
  });

  it('leaves alone what other routes set, and the work fields of whoever has a contract', async () => {
    const person = guard();
    // Each of these would raise the person's rights or rewrite the record if the save took it
    // over.
    const elsewhere = { accesos_apps: { master: true }, master_cc_todos: true, is_superadmin: true, historial: [{}], contratos: [] };
    await save(hr, person, { ...elsewhere, cargo_id: undefined, salario: 1, fecha_ingreso: null, estado: 'inactivo' });
    const { accesos_apps, master_cc_todos, is_superadmin, historial, contratos, cargo_id, salario, fecha_ingreso } = person;
    // Compared with the person as found before the save. The salary of 1 and the null start date
    // are ignored too, as the contract decides on them.
    expect(demo.world.company.empleados.need(person._id)).toMatchObject({
      accesos_apps,
      master_cc_todos,
      is_superadmin,
      historial,
      contratos,
      cargo_id,
      salario,
      fecha_ingreso,
      // As it was sent, until a contract changes.
      estado: 'inactivo',
    });
  });

  it('is refused with the field that is to blame', async () => {
    const [person, other] = [guard(), demo.world.company.empleados.all().at(-1)];
    expect(await save(hr, person, { nombres: ' ' })).toMatchObject({
      status: 422,
      body: { code: 'validation_error', detail: { nombres: expect.any(String) as string } },
    });
    // Written with separators and spaces around it, the number must still count as the other
    // person's, so the comparison can't be one of raw text.
    expect(await save(hr, person, { cedula: ` ${documentoAgrupado(other?.cedula)} ` })).toMatchObject({
      status: 409,
      body: { code: 'duplicate_key' },
    });
    // The same rule holds when a person is created.
    expect(await hr.post('/employees', { cedula: other?.cedula, nombres: 'A', apellidos: 'B' })).toMatchObject({ status: 409 });
  });

  it.each(['superadmin', 'admin_master'])('gives the role %s only by a superadmin', async (slug) => {
    const person = guard();
    const role_id = roleId(slug);
    // Neither a save nor a new record gets round the rule: hr may update and create, but not hand
    // out a role that may do more.
    expect((await save(hr, person, { role_id })).status).toBe(403);
    expect((await hr.post('/employees', { cedula: '7', nombres: 'A', apellidos: 'B', role_id })).status).toBe(403);
    // The default caller may give the role, which also sets up the next step: hr saves a record
    // that already holds it.
    expect((await save(callerFor(demo), person, { role_id })).status).toBe(200);
    // Whoever has it keeps it, whoever saves the rest.
    expect((await save(hr, person, { barrio: 'Siloé' })).body.item).toMatchObject({ barrio: 'Siloé', role_id: { slug } });
  });
});

it('creates a person with the contract that comes along', async () => {
  const contratos = [{ fecha_ingreso: '2026-01-05T05:00:00.000Z', cargo_texto: 'escolta', salario: 2_000_000 }];
  const { item } = (await hr.post('/employees', { cedula: '77', nombres: 'ANA', apellidos: 'MINA', contratos })).body;
  // State, position text and salary come from the contract. Nobody asked for access to the
  // employee portal: a new person has it from the start.
  expect(item).toMatchObject({ estado: 'activo', cargo_texto: 'escolta', salario: 2_000_000, accesos_apps: { portal_empleados: true } });
  expect((await hr.get(`/employees/${item._id}/contratos`)).body.total).toBe(1);
});

it('leaves a new person to whoever took him on, who may see one cost centre only', async () => {
  const { company } = demo.world;
  const rrhh = company.empleados.find(({ cedula }) => cedula === '31874520')!;
  const [cali] = company.centrosCosto.all();
  // Takes the view of all cost centres away and leaves one, so that what follows depends on this
  // person's own scope.
  company.empleados.update(rrhh._id, { master_cc_todos: false, master_centros_costo: [cali?._id] });
  const here = callerFor(demo, ({ _id }) => _id === rrhh._id);
  const { item } = (await here.post('/employees', { cedula: '77', nombres: 'ANA', apellidos: 'MINA' })).body;
  // The new person has no cost centre yet, and could otherwise be out of reach for the very user
  // who made the record.
  expect((await here.put(`/employees/${item._id}`, { ...item, barrio: 'Siloé' })).status).toBe(200);
  const contrato = { fecha_ingreso: '2026-01-05T05:00:00.000Z', centro_costo_ciudad: cali?._id };
  // This contract puts the person in the one centre the user sees, and the search below must still
  // find him or her.
  expect((await here.post(`/employees/${item._id}/contratos`, contrato)).status).toBe(200);
  expect((await here.get('/employees?search=77')).body.items).toContainEqual(expect.objectContaining({ _id: item._id }));
});

it('shows whole records only to those who may read employees, and only of their cost centres', async () => {
  const coordinator = callerFor(demo, ({ cedula }) => cedula === '94512873');
  const { items, total } = (await coordinator.get('/employees?limit=100')).body;
  // The demo has 60 employees and the limit is 100, so a smaller total comes from the scope and
  // not from paging.
  expect(total).toBeLessThan(60);
  // Everyone listed shares a single cost centre.
  expect(new Set(items.map(({ centro_costo_ciudad }: Empleado) => idOf(centro_costo_ciudad))).size).toBe(1);
  const stranger = demo.world.company.empleados.find(
    ({ centro_costo_ciudad }) => idOf(centro_costo_ciudad) !== idOf(items[0].centro_costo_ciudad),
  );
  // Not found rather than forbidden, so the answer doesn't give away that the record exists.
  expect((await coordinator.get(`/employees/${stranger?._id ?? ''}`)).status).toBe(404);

  // Signed in without the right to read employees, as somebody who only picks a person from a
  // list.
  const picking = callerFor(demo, ['un.read']);
  const [first] = (await picking.get('/employees?limit=1')).body.items;
  expect(first).toHaveProperty('cedula');
  expect(first).not.toHaveProperty('salario');
  // Asking for one person by id gives no more than the list does.
  expect((await picking.get(`/employees/${first._id}`)).body.item).toEqual(first);
});

// Uses a far larger demo than the other tests, so that more of the generated contracts are
// checked.
it('begins with people who work here already', async () => {
  const large = await startDemo({ employees: 800 });
  const today = new Date().toISOString();
  const { contratos } = large.world.company;
  // ISO dates sort as text in order of time, so a plain comparison is enough. A contract without
  // an end passes, and the comparison with an empty list shows the offending contracts when it
  // fails.
  expect(contratos.filter(({ fecha_ingreso, fecha_retiro }) => [fecha_ingreso, fecha_retiro].some((day) => (day ?? '') > today))).toEqual(
    [],
  );
  await large.close();
});
