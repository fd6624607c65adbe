/*
 * Tries the routes for history entries, notes and equipment by sending requests as one caller,
 * picked by document number. Each test gets a demo of its own with sixteen employees, closed
 * afterwards, so what one test writes isn't there for the next. `one` is the person that records
 * are written under; `other` serves to ask for the same record under the wrong person.
 */
import type { Empleado } from '@company/empleado';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;
let one: Empleado;
let other: Empleado;

beforeEach(async () => {
  demo = await startDemo({ employees: 16 });
  hr = callerFor(demo, ({ cedula }) => cedula === '31874520');
  [one, other] = demo.world.company.empleados.all().slice(-2) as [Empleado, Empleado];
});
afterEach(() => demo.close());

it('an entry of the history comes back with the record, signed, with at most ten files', async () => {
  const archivos = Array.from({ length: 12 }, (_, index) => `/${index}.pdf`);
  const { item } = (await hr.post(`/employees/${one._id}/historial`, { titulo: ' Felicitación ', contenido: 'Bien.', archivos })).body;
  expect(item.historial).toMatchObject([{ titulo: 'Felicitación', autor_nombre: expect.stringContaining('OSPINA') as string }]);
  // Twelve were sent: the first ten stay and the entry is accepted all the same.
  expect(item.historial[0].archivos).toHaveLength(10);
  expect((await hr.post(`/employees/${one._id}/historial`, { titulo: ' ', contenido: 'x' })).status).toBe(422);
});

it('notes stand newest first, and only under their own person', async () => {
  const path = `/employees/${one._id}/observaciones`;
  const before = (await hr.get(path)).body;
  const { item } = (await hr.post(path, { texto: 'Prefiere la noche.' })).body;
  expect((await hr.get(path)).body.items[0]).toEqual(item);
  // The note exists, but under `one`. The 200 of the next delete also shows that this refusal left
  // it in place.
  expect((await hr.delete(`/employees/${other._id}/observaciones/${item._id}`)).status).toBe(404);
  expect((await hr.delete(`${path}/${item._id}`)).status).toBe(200);
  expect((await hr.get(path)).body).toEqual(before);
});

it('equipment is listed by person, the newest delivery first', async () => {
  const employee_id = one._id;
  const send = (fecha_entrega: string): Promise<unknown> =>
    hr.post('/dotaciones', { employee_id, fecha_entrega, items: [{ nombre: 'Botas' }] });
  // Sent with the older delivery first, so that the order of insertion can't pass for the order
  // asked for.
  await send('2030-01-01T05:00:00.000Z');
  await send('2031-01-01T05:00:00.000Z');
  const { items } = (await hr.get(`/dotaciones?employee_id=${employee_id}&limit=200&sort=fecha_entrega&order=desc`)).body;
  expect(items.slice(0, 2).map(({ fecha_entrega }: { fecha_entrega: string }) => fecha_entrega.slice(0, 4))).toEqual(['2031', '2030']);
  expect(items.every((item: { employee_id: string }) => item.employee_id === employee_id)).toBe(true);
});
