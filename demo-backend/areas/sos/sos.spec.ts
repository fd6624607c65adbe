/*
 * Drives alerts through requests to one running demo, which is started once and shared by both
 * tests, so the alert of the first is still unclosed while the second runs. The second also
 * watches the event emitter, because what the consoles hear doesn't show in the responses.
 */
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

const notas = 'Se llamó al emisor y va una patrulla.';

it('everybody signed in reads an alert, and no more of its sender than the panel shows', async () => {
  // With an empty list of permissions this caller can still read the alert, but closing it below
  // gives 403.
  const anybody = callerFor(demo, []);
  const { item } = (await anybody.post('/demo/actions/sos', { canal: 'domus' })).body;
  const read = (await anybody.get(`/sos/${item._id}`)).body.item;
  expect(Object.keys(read.origen_employee_id).sort()).toEqual([
    '_id',
    'apellidos',
    'cargo_id',
    'cargo_texto',
    'cedula',
    'celular',
    'nombres',
    'telefono',
  ]);
  // One entry in the history is the position the alert was raised with.
  expect([read.company_id.nombre, read.gps_historico.length]).toEqual([expect.any(String), 1]);
  expect((await anybody.post(`/sos/${item._id}/cerrar`, { notas })).status).toBe(403);
});

it('is attended by one person, and over is over; each step reaches every console', async () => {
  const emit = vi.spyOn(demo.world.events, 'emit');
  const [one, other] = [callerFor(demo), callerFor(demo, ['sos.update'])];
  const { _id } = (await one.post('/demo/actions/sos')).body.item;
  const at = `/sos/${_id}`;
  // Five characters once trimmed. The refusal leaves the alert abierta, which the next request
  // relies on.
  expect((await one.post(`${at}/atender`, { notas: ' corta ' })).status).toBe(400);
  expect((await one.post(`${at}/atender`, { notas })).body.item).toMatchObject({ estado: 'atendiendo', notas_atencion: notas });
  const late = await other.post(`${at}/atender`, { notas });
  expect([late.status, late.body.detail]).toEqual([409, expect.stringMatching(/^Ya la atiende /)]);
  expect((await other.post(`${at}/mensaje`, { tipo: 'texto', texto: 'Vamos' })).status).toBe(200);
  // Sent without an id, so it means the newest unclosed alert, which is the one raised above.
  await one.post('/demo/actions/sos-cancelar');
  // Reason and text are both valid here, so the 409 can only come from the closed state and not
  // from a 400 for the body.
  for (const action of ['atender', 'cerrar', 'mensaje'])
    expect((await one.post(`${at}/${action}`, { notas, texto: 'x' })).status).toBe(409);

  // The arrays must match in length too: the refused requests may not have announced anything.
  const told = emit.mock.calls.filter(([event]) => event === 'sos:closed').map(([, data]) => data);
  expect(told).toMatchObject([
    { sos_id: _id, accion: 'atendida' },
    { sos_id: _id, closed_by_self: true },
  ]);
  emit.mockRestore();
});
