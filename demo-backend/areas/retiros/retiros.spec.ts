/*
 * Runs the life of a termination through the HTTP routes of a demo company and then looks at both
 * the answers and the stored data. A fresh company starts before each test, with one justa_causa
 * termination already open for `employee_id`, so tests may close, annul or rewrite it without
 * affecting one another. `leer` fetches that termination as a client sees it, which lets a test
 * send the whole record back with a few fields changed, as the saving route expects.
 */
import type { ConceptoPazSalvo } from '@pages/retiros/retiro';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let staff: Caller;
let employee_id: string;
let id: string;
beforeEach(async () => {
  demo = await startDemo({ employees: 60 });
  staff = callerFor(demo);
  const { company } = demo.world;
  const leaving = new Set(company.retiros.all().map((retiro) => retiro.employee_id));
  const contratos = company.contratos.all();
  // The employee must have a contract without an end date and no termination yet, whatever its
  // state. Otherwise opening one could be refused, and `id` would be missing in all tests.
  const isFree = (_id: string): boolean => !leaving.has(_id) && contratos.some((one) => one.employee_id === _id && !one.fecha_retiro);
  employee_id = company.empleados.find(({ _id, estado, accesos_apps }) => estado === 'activo' && !accesos_apps?.master && isFree(_id))!._id;
  id = (await staff.post('/retiros', { employee_id, motivo: 'justa_causa', fecha_retiro: '2026-12-23', hechos: 'Abandonó el puesto.' }))
    .body.item._id;
});
afterEach(() => demo.close());

const leer = async () => (await staff.get(`/retiros/${id}`)).body.item;

it('closes with an open clearance only when that is wanted, and ends every contract', async () => {
  const { contratos, empleados } = demo.world.company;
  // A second contract that began before the last day, so that closing has two to end and not just
  // one.
  contratos.add({ employee_id, fecha_ingreso: '2026-11-02T05:00:00.000Z' });
  const refused = await staff.post(`/retiros/${id}/cerrar`, { forzar: false });
  // Clearance lines come first in the list, so its first entry is the first line of the new
  // termination.
  expect([refused.status, refused.body.detail.pendientes[0]]).toEqual([422, 'Uniformes y dotación']);
  expect(empleados.need(employee_id).estado).toBe('activo');

  // The same request with `forzar` true goes through, although nothing has been settled in
  // between.
  expect((await staff.post(`/retiros/${id}/cerrar`, { forzar: true })).status).toBe(200);
  expect(contratos.filter((one) => one.employee_id === employee_id && !one.fecha_retiro)).toEqual([]);
  expect(empleados.need(employee_id)).toMatchObject({
    estado: 'inactivo',
    fecha_terminacion: '2026-12-23T05:00:00.000Z',
    fecha_terminacion_motivo: 'TERMINACIÓN POR JUSTA CAUSA',
  });
  const [suceso] = (await staff.get(`/employees/${employee_id}/history`)).body.items;
  expect([suceso.tipo, suceso.descripcion]).toEqual(['Retiro', 'Último día: 23 de diciembre de 2026. Terminación con justa causa.']);
  expect(await leer()).toMatchObject({ estado: 'cerrado', cerrado_por_nombre: expect.stringContaining(' ') });
  // Sends back an unchanged record: the refusal is due to the closed state and not to the content.
  expect((await staff.put(`/retiros/${id}`, await leer())).status).toBe(409);
});

it('a weapon, a loan and the unpaid settlement are named, whatever the clearance says', async () => {
  const { actasArmas, armas, descuentosNomina } = demo.world.company;
  const arma = armas.find(({ estado }) => estado === 'asignada')!;
  // Rewrites the handover act instead of the weapon, because the act tells who holds it.
  actasArmas.update(arma.entrega_id!, { recibe_employees: [employee_id] });
  const prestamo = { employee_id, tipo: 'prestamo', descripcion: 'Calamidad', pagado: 0, activo: true } as const;
  const { _id } = descuentosNomina.add({ ...prestamo, cuota: 1, porcentaje: null, valor_total: 750_000 });
  const retiro = await leer();
  // With all lines settled, whatever is still reported must come from the weapons, the deductions
  // or the payment.
  const paz_y_salvo = retiro.paz_y_salvo.map((linea: ConceptoPazSalvo) => ({ ...linea, estado: 'entregado' }));
  // Reads the list from a refused closing, so calling it leaves the termination open as long as
  // something is pending.
  const pendientes = async (): Promise<string[]> => (await staff.post(`/retiros/${id}/cerrar`, { forzar: false })).body.detail?.pendientes;
  await staff.put(`/retiros/${id}`, { ...retiro, paz_y_salvo });
  // The amount has a non-breaking space after the peso sign; an ordinary space would not match.
  expect(await pendientes()).toEqual(
    expect.arrayContaining([expect.stringContaining(`serie ${arma.serie}`), 'Calamidad: debe $\u00a0750.000', 'Pago de la liquidación']),
  );

  // Paid equals owed, 750,000 less 750,000, so the balance is 0 and the loan disappears from the
  // list. The next two lines remove the weapon and the missing payment, and the closing passes
  // without `forzar`.
  descuentosNomina.update(_id, { pagado: 750_000 });
  for (const otra of armas.all()) armas.update(otra._id, { estado: 'disponible' });
  await staff.put(`/retiros/${id}`, { ...retiro, paz_y_salvo, pago_fecha: '2026-12-24' });
  expect((await staff.post(`/retiros/${id}/cerrar`, { forzar: false })).status).toBe(200);
});

it('takes whoever has left off the sites, the live map, the assistant and whatever waits', async () => {
  const { agentesBot, ausencias, empleados, rastreados, unidades } = demo.world.company;
  const { cedula } = empleados.need(employee_id);
  const un = unidades.find(({ estado }) => estado === 'activa')!._id;
  // From here to the opened session, the employee is put in five places, one for each entry that
  // `dondeEsta` looks up.
  unidades.update(un, { porteros: [employee_id] });
  rastreados.put({ ...rastreados.all()[0]!, _id: employee_id, callado: undefined });
  await staff.send('POST', '/demo/actions/ausencia', { cedula });
  agentesBot.put({ _id: employee_id, estado: 'en_linea', atiendePublico: true });
  demo.world.auth.open(employee_id);
  const dondeEsta = async (): Promise<boolean[]> => [
    (await staff.get(`/un/${un}`)).body.item.porteros.length > 0,
    (await staff.get('/gps/live')).body.items.some((one: { employee_id: string }) => one.employee_id === employee_id),
    (await staff.get('/agente-bot/agentes')).body.items.some((one: { userId: string }) => one.userId === employee_id),
    (await staff.get(`/registros-sesion?abierta=true&app=master&search=${cedula}`)).body.total > 0,
    ausencias.filter((one) => one.employee_id === employee_id && one.estado === 'pendiente').length > 0,
  ];
  // Checked before closing too, since five times false afterwards would prove nothing if the
  // employee had never been there.
  expect(await dondeEsta()).toEqual([true, true, true, true, true]);
  await staff.post(`/retiros/${id}/cerrar`, { forzar: true });
  expect(await dondeEsta()).toEqual([false, false, false, false, false]);
});

it('gives new lines of the clearance their identifiers', async () => {
  const retiro = await leer();
  const [first, ...others]: ConceptoPazSalvo[] = retiro.paz_y_salvo;
  // The added line has no _id, while those already stored send theirs back.
  const lineas = [{ ...first, estado: 'entregado' }, ...others, { item: 'Locker', estado: 'pendiente', obs: '' }];
  await staff.put(`/retiros/${id}`, { ...retiro, pago_valor: 1_500_000, paz_y_salvo: lineas });
  const stored = await leer();
  expect(stored.paz_y_salvo.at(-1)).toEqual({ _id: expect.any(String), item: 'Locker', estado: 'pendiente', obs: '' });
  // One line was settled and the rest, with the new one, are pending, so the count is 1 of
  // `lineas.length`.
  expect([stored.paz_salvo_ok, stored.paz_salvo_total, stored.pago_valor]).toEqual([1, lineas.length, 1_500_000]);
});

it('sends the letter as one file, which stays as it was sent', async () => {
  await staff.post(`/retiros/${id}/firma`, { documentos: ['carta'] });
  const [firma] = demo.world.company.firmas.filter(({ origen }) => origen?.id === id);
  const { url, nombre } = firma!.documentos[0]!;
  const sent = demo.world.files.read(url);
  // Changes the text after sending. Comparing the bytes at the same address shows that the kept
  // file is not made again from the record.
  await staff.put(`/retiros/${id}`, { ...(await leer()), carta_texto: 'Otra carta.' });
  expect([nombre, demo.world.files.read(url).equals(sent)]).toEqual(['Comunicación de retiro', true]);
});

it.each([
  ['while another one is open', 409],
  ['when the worker has left', 409],
])('opens none %s', async (when, status) => {
  // In the first case the termination from the setup is still open; in the second it is closed
  // first, which makes the worker inactive. Both end in 409, for different reasons.
  if (when.includes('left')) {
    await staff.post(`/retiros/${id}/cerrar`, { forzar: true });
  }
  expect((await staff.post('/retiros', { employee_id, motivo: 'renuncia_voluntaria', fecha_retiro: '2026-12-24' })).status).toBe(status);
});

it('lets the worker stay who has the next contract already', async () => {
  const { contratos, empleados } = demo.world.company;
  // Begins on 4 January 2027, after the last day of 23 December 2026, so closing must leave this
  // contract open, and with it the worker's state and session.
  const siguiente = contratos.add({ employee_id, fecha_ingreso: '2027-01-04T05:00:00.000Z' });
  demo.world.auth.open(employee_id);
  expect((await staff.post(`/retiros/${id}/cerrar`, { forzar: true })).status).toBe(200);
  const open = contratos.filter((one) => one.employee_id === employee_id && !one.fecha_retiro);
  const { cedula, estado } = empleados.need(employee_id);
  const sesiones = (await staff.get(`/registros-sesion?abierta=true&app=master&search=${cedula}`)).body.total;
  expect([open.map(({ _id }) => _id), estado, sesiones]).toEqual([[siguiente._id], 'activo', 1]);
});

it('refuses a last day on which no contract had begun', async () => {
  // Saving accepts this day, as the start of the contract is compared when closing. `forzar` does
  // not help there: it overrides pending items, not dates.
  await staff.put(`/retiros/${id}`, { ...(await leer()), fecha_retiro: '1990-12-23' });
  const { status, body } = await staff.post(`/retiros/${id}/cerrar`, { forzar: true });
  expect([status, body.detail.fecha_retiro]).toEqual([422, 'El retiro no puede ser anterior al ingreso.']);
});

it('leaves the worker active when it is annulled, and nothing to sign', async () => {
  await staff.post(`/retiros/${id}/firma`, { documentos: ['carta'] });
  // Five characters with the blanks but three without them, so the reason is too short.
  expect((await staff.post(`/retiros/${id}/anular`, { motivo: ' abc ' })).status).toBe(422);
  await staff.post(`/retiros/${id}/anular`, { motivo: 'Retiró la renuncia' });
  expect([(await leer()).estado, demo.world.company.empleados.need(employee_id).estado]).toEqual(['anulado', 'activo']);
  // The request for signature is kept and marked as annulled rather than deleted.
  expect(demo.world.company.firmas.filter(({ origen }) => origen?.id === id).map(({ estado }) => estado)).toEqual(['anulado']);
});
