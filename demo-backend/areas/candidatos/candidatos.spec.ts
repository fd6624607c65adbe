/*
 * Follows candidates from registration to being hired, linked, rejected or reopened, with the
 * office calling the API and the candidate's own steps played through the demo's control. The
 * helpers bring a candidate to the sent state, from which most of the tests start. Each test has
 * its own demo, so document numbers and changed employees don't get in each other's way. Outcomes
 * are read from the company's records and the outbox as well as from the answers.
 */
import { idOf } from '@core/names/references';
import type { ExpedienteEmpleado } from '@pages/expediente/expediente-empleado';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;

beforeEach(async () => {
  demo = await startDemo({ employees: 40 });
  hr = callerFor(demo, ({ cedula }) => cedula === '31874520');
});
afterEach(() => demo.close());

/**
 * A function, since the demo and its ids are new for each test.
 */
const centro = (): string => demo.world.company.centrosCosto.all()[2]?._id ?? '';
/**
 * A complete registration in which only the document number differs, so that two with the same
 * number are duplicates.
 */
const datos = (cedula: string): object => ({
  doc_tipo: 'cc',
  cedula,
  nombres: 'Ana',
  apellidos: 'Gil',
  email: 'ana@correo.example',
  telefono_inicial: '300',
  centro_costo_id: centro(),
  genero: 'femenino',
});
/**
 * Finds the candidate by document number, as the portal side doesn't use the id that the API gave.
 */
const portal = (step: string, cedula: string) => demo.world.control.act(`candidato-${step}`, { cedula });
/** On the evening of the first of December. */
const aprobar = (id: string) =>
  hr.send('PATCH', `/candidatos/${id}/aprobar`, { fecha_ingreso: '2026-12-02T01:30:00.000Z', contrato_tipo: 'obra_labor' });

/** Registered, and the form filled in and sent. */
async function enviado(cedula: string): Promise<string> {
  const { body } = await hr.post('/candidatos', datos(cedula));
  portal('llena', cedula);
  portal('envia', cedula);
  return body.item._id;
}

it('a candidate is sent back, hired, and found with everything in the employees, by the cost centre too', async () => {
  const id = await enviado('777001');
  // Once the form is sent, the mail with the access can't be sent again.
  expect((await hr.post(`/candidatos/${id}/reenviar-correo`)).body.code).toBe('estado_invalido');
  expect((await hr.send('PATCH', `/candidatos/${id}/reabrir`, {})).status).toBe(200);
  // Sent back means open again: nobody is hired until the candidate sends the form once more.
  expect((await aprobar(id)).body.code).toBe('estado_invalido');
  // Sending is enough here, as what was filled in before is still there.
  portal('envia', '777001');

  const { body } = await aprobar(id);
  const empleado = demo.world.company.empleados.need(body.employee_id);
  expect(empleado).toMatchObject({ estado: 'activo', contrato_tipo: 'Obra labor', centro_costo_ciudad: centro(), cedula: '777001' });
  // 01:30 UTC on the 2nd is 20:30 on the 1st in Colombia, and the entry is kept as the start of
  // that day, 05:00 UTC.
  expect(empleado.fecha_ingreso).toBe('2026-12-01T05:00:00.000Z');
  expect(empleado.fecha_nacimiento).toMatch(/T05:00:00\.000Z$/);
  // What the candidate filled in must have moved to the employee, under each of these four
  // headings.
  const files = await Promise.all(
    ['family', 'studies', 'references', 'documents'].map((one) => hr.get(`/employees/${empleado._id}/${one}`)),
  );
  for (const { body: list } of files) expect(list.total).toBeGreaterThan(0);
  const { items } = (await hr.get(`/expediente/empleados/${empleado._id}`)).body as ExpedienteEmpleado;
  expect(items.find(({ nombre }) => nombre === 'Cédula')?.estado).toBe('ok');
  // Registered, sent back, hired: a password each time, in the mail alone.
  const mails = demo.world.outbox.all().filter(({ to }) => to === 'ana@correo.example');
  expect(new Set(mails.map(({ code }) => code)).size).toBe(3);
  expect(JSON.stringify(body)).not.toContain(mails.at(-1)?.code ?? '');

  // A second approval must not make a second employee, nor may the same number be registered
  // again.
  expect((await aprobar(id)).body.code).toBe('empleado_ya_existe');
  expect((await hr.post('/candidatos', datos('777001'))).body.code).toBe('empleado_ya_existe');
});

it('who has worked here before gets a new contract in the old file, and neither the old applications nor the console', async () => {
  const { empleados, contratos } = demo.world.company;
  const retirado = empleados.find(({ estado }) => estado === 'inactivo');
  // Counted beforehand, to show later that exactly one contract was added and the old ones were
  // kept.
  const antes = contratos.filter(({ employee_id }) => employee_id === retirado?._id).length;
  // The sample has applied already.
  for (const { _id, cedula } of demo.world.company.candidatos.all())
    if (cedula === retirado?.cedula) demo.world.company.candidatos.remove(_id);
  const rol = (slug: string): string | undefined => demo.world.company.roles.find((one) => one.slug === slug)?._id;
  // Gives the former employee console access and a higher role, so that there is something to lose
  // on return.
  empleados.update(retirado?._id ?? '', { accesos_apps: { master: true }, role_id: rol('gerente_comercial') });
  const id = await enviado(retirado?.cedula ?? '');
  // The same id comes back: the old file is taken up again and no second employee is made.
  expect((await aprobar(id)).body.employee_id).toBe(retirado?._id);
  const { estado, accesos_apps, role_id } = empleados.need(retirado?._id ?? '');
  // Access is replaced, not merged: only the portal remains, and the role is the guard's.
  expect([estado, accesos_apps, role_id]).toEqual(['activo', { portal_empleados: true }, rol('guarda')]);
  expect(contratos.filter(({ employee_id }) => employee_id === retirado?._id)).toHaveLength(antes + 1);
});

it('links to an employee without touching the password, and once only', async () => {
  const { body } = await hr.post('/candidatos', datos('777002'));
  portal('llena', '777002');
  const path = `/candidatos/${String(body.item._id)}/vincular-empleado`;
  // No employee has this number yet, so there is nobody to link to.
  expect((await hr.send('PATCH', path, {})).status).toBe(409);
  const { empleados } = demo.world.company;
  const activo = empleados.find(({ estado }) => estado === 'activo');
  // Gives an active employee the candidate's number, by which the link finds its match.
  empleados.update(activo?._id ?? '', { cedula: '777002' });
  const sent = demo.world.outbox.all().length;
  const linked = await hr.send('PATCH', path, {});
  expect(linked.body).toMatchObject({ migrado: { referencias: 3 }, employee: { nombres: activo?.nombres } });
  // No new mail means that no new password went out.
  expect(demo.world.outbox.all()).toHaveLength(sent);
  // The first link ended the application, so the second fails on its state.
  expect((await hr.send('PATCH', path, {})).body.code).toBe('estado_invalido');
});

it('shows and changes only candidates of the own cost centres; pickers get names alone', async () => {
  const id = await enviado('777003');
  const hector = callerFor(demo, ({ cedula }) => cedula === '94512873');
  const { role_id = null } = demo.world.company.empleados.find(({ cedula }) => cedula === '94512873') ?? {};
  // Grants the permissions for reading and changing, so that the cost centre alone is left to
  // refuse.
  demo.world.company.roles.update(idOf(role_id) ?? '', { permissions: ['candidatos.read', 'candidatos.update'] });
  expect((await hector.get('/candidatos?search=777003')).body.total).toBe(0);
  // The bodies are empty, yet the answer is 404: the centre is checked before the content.
  for (const command of ['aprobar', 'rechazar', 'reabrir']) {
    expect((await hector.send('PATCH', `/candidatos/${id}/${command}`, {})).status).toBe(404);
  }
  const talento = callerFor(demo, ['talento.read']);
  // Finds the employee behind the caller by the test role and opens all centres, so that the
  // candidate can be found at all.
  demo.world.company.empleados
    .all()
    .filter(({ role_id: role }) => demo.world.company.roles.get(idOf(role) ?? '')?.slug === 'de-prueba')
    .forEach(({ _id }) => demo.world.company.empleados.update(_id, { master_cc_todos: true }));
  const picked = await talento.get('/candidatos?search=777003&estado=enviado');
  // Compared exactly: any further field, such as the mail address, would fail here.
  expect(picked.body.items).toEqual([{ _id: id, nombres: 'Ana', apellidos: 'Gil', cedula: '777003' }]);
});

it('reopens nobody who has applied again meanwhile', async () => {
  const id = await enviado('777006');
  await hr.send('PATCH', `/candidatos/${id}/rechazar`, { motivo: 'No tiene experiencia' });
  // A rejected application doesn't stand in the way of a new one.
  const otra = (await hr.post('/candidatos', datos('777006'))).body.item._id;
  expect((await hr.send('PATCH', `/candidatos/${id}/reabrir`, {})).body.code).toBe('candidato_duplicado');
  // With the newer application gone, the old one can be reopened, so it was only the duplicate
  // that prevented it.
  await hr.send('DELETE', `/candidatos/${String(otra)}`);
  expect((await hr.send('PATCH', `/candidatos/${id}/reabrir`, {})).status).toBe(200);
});

it('registers what it can of a file, and names the rest', async () => {
  // Row 2 repeats row 1, row 3 has the number of an employee, and row 4 has an address that is no
  // mail address.
  const items = [datos('777004'), datos('777004'), datos('31874520'), { ...datos('777005'), email: 'x' }];
  const { body } = await hr.post('/candidatos/bulk', { centro_costo_id: centro(), items });
  // One bad row doesn't undo the others, and the total counts all rows, not only those registered.
  expect([body.created.length, body.total]).toEqual([1, 4]);
  // Rows count from 1, and each error carries the document number to find it by.
  expect(body.errors.map(({ row, cedula }: { row: number; cedula: string }) => [row, cedula])).toEqual([
    [2, '777004'],
    [3, '31874520'],
    [4, '777005'],
  ]);
});
