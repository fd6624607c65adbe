/*
 * Tests billing through HTTP requests to a running demo. The server starts once for the file, and
 * its data are reset before each test, so no test builds on what another left behind. Small
 * helpers create a client, add a charge, generate a month and open the resulting draft. The tests
 * use them to follow documents from draft to payment and annulment, late and corrected charges,
 * numbering, and what people limited to a cost centre may see.
 */
import { todayInColombia } from '@core/days/colombia';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let marcela: Caller;
beforeAll(async () => {
  demo = await startDemo({ employees: 40 });
});
beforeEach(async () => {
  // The reset has to be finished before the caller is picked, as callerFor looks for the person in
  // the demo's data.
  await demo.reset();
  marcela = callerFor(demo, (one) => one.nombres === 'MARCELA');
});
afterAll(() => demo.close());

/**
 * The helpers use it both for the day of a charge and for the generation, so the two meet unless a
 * test asks for another month.
 */
const PERIODO = '2031-03';
/**
 * Read at each call, so that a test works with the data as they are after the reset.
 */
const company = () => demo.world.company;
const refused = async (answer: Promise<{ status: number; body: { detail?: string } }>) => {
  const { status, body } = await answer;
  return [status, body.detail];
};
/**
 * Figures are sent as people type them, with dots for thousands. The concept comes to 2 ×
 * 1,000,000 = 2,000,000 a month, on which most sums below are built. With dias_pago at 0 a
 * document is due on the day it is issued.
 */
const nuevo = async (more: object = {}): Promise<string> => {
  const cliente = {
    nombre: 'Torres & Cía',
    dias_pago: '0',
    conceptos: [{ descripcion: 'Portería', cantidad: '2', valor_mensual: '1.000.000' }],
  };
  return (await marcela.post('/facturacion/clientes', { ...cliente, ...more })).body.item._id;
};
/**
 * 1.5 × 200,000 = 300,000, the comma being the decimal sign. Without a periodo the charge belongs
 * to the month of its fecha.
 */
const cargar = (cliente_id: string, more: object = {}) =>
  marcela.post('/facturacion/cargos', {
    cliente_id,
    tipo: 'evento',
    fecha: `${PERIODO}-04`,
    cantidad: '1,5',
    valor_unitario: '200.000',
    ...more,
  });
const generar = (periodo = PERIODO) => marcela.post('/facturacion/generar', { periodo });
const documentos = async (query: string) =>
  (await marcela.get(`/facturacion?${query}`)).body.items as { _id: string; estado: string; numero?: string; total: number }[];
const abrir = async (id: string) => (await marcela.get(`/facturacion/${id}`)).body.item;
/**
 * The list has only a row per document, so the draft is opened as well to get its lines, subtotal
 * and history.
 */
const borradorDe = async (cliente: string, periodo = PERIODO) => {
  const [uno] = await documentos(`cliente_id=${cliente}&periodo=${periodo}&estado=borrador`);
  return abrir(uno?._id ?? '');
};

it('a month is generated, corrected, issued, paid in two parts, annulled and billed anew; all figures agree', async () => {
  const cliente = await nuevo();
  await cargar(cliente);
  // Sold by a document of its own, a radio doesn't stand for the month's guards.
  const radio = {
    cliente_id: cliente,
    periodo: PERIODO,
    items: [{ descripcion: 'Radio', cantidad: 1, valor_unitario: 5 }, { cantidad: 1 }],
  };
  // The second row has a quantity and nothing else, so it is dropped and doesn't make the request
  // fail.
  await marcela.post('/facturacion', radio);
  expect((await generar()).body.hechas).toContain('Torres & Cía');
  // The client now has two documents for the month. The total tells them apart, as the radio's
  // only line is worth 5.
  const [mes] = (await documentos(`cliente_id=${cliente}&periodo=${PERIODO}`)).filter(({ total }) => total > 1000);
  let item = await abrir(mes!._id);
  expect(item.items.map(({ total }: { total: number }) => total)).toEqual([2_000_000, 300_000]);
  // What is added to the lines comes to 1.9 %: 2,300,000 × 0.019 = 43,700. With 3,000,000 further
  // down it is 57,000.
  expect(item.total).toBe(2_300_000 + 43_700);

  // The charge is taken out: it is pending, and another generation leaves it out of this document.
  const [porteria] = item.items;
  await marcela.put(`/facturacion/${item._id}`, { items: [{ ...porteria, cantidad: '3' }], notas: 'Tres puestos' });
  expect((await marcela.get(`/facturacion/cargos?cliente_id=${cliente}`)).body).toMatchObject({ pendientes: 1, valor_pendiente: 300_000 });
  await generar();
  item = await abrir(item._id);
  // 3 × 1,000,000: the corrected quantity and the note outlive the second generation, and the
  // charge stays out.
  expect([item.subtotal, item.items.length, item.notas]).toEqual([3_000_000, 1, 'Tres puestos']);

  const { numero } = (await marcela.post(`/facturacion/${item._id}/emitir`)).body;
  // The rules change after the document was issued, and its total must stay at 3,000,000 + 57,000.
  await marcela.put('/facturacion/reglas', { ...(await marcela.get('/facturacion/reglas')).body.reglas, modo: 'pleno' });
  item = await abrir(item._id);
  expect([item.numero, item.vencimiento, item.total]).toEqual([numero, item.fecha, 3_057_000]);
  expect(await refused(marcela.put(`/facturacion/${item._id}`, item))).toEqual([409, `El documento ya se emitió con el número ${numero}.`]);

  const pagar = (valor: unknown) => marcela.post(`/facturacion/${item._id}/pagos`, { fecha: '2031-04-01', valor, medio: 'transferencia' });
  // One peso more than is owed is refused. The two payments that follow make exactly 3,057,000.
  expect((await pagar('3.057.001')).status).toBe(422);
  await pagar('1.057.000');
  const cartera = async () => (await marcela.get('/facturacion/cartera')).body.items.find(({ _id }: { _id: string }) => _id === cliente);
  expect(await cartera()).toMatchObject({ facturado: 3_057_000, pagado: 1_057_000, saldo: 2_000_000, mora: 0 });
  await pagar(2_000_000);
  item = await abrir(item._id);
  // With nothing left to pay even 1 is refused, and with 409, not with the 422 for too large an
  // amount.
  expect([item.estado, item.saldo, (await pagar(1)).status]).toEqual(['pagada', 0, 409]);
  expect((await marcela.post(`/facturacion/${item._id}/anular`, { motivo: 'Error' })).status).toBe(409);
  // The payments are what kept the document from being annulled just before. Once they are
  // removed, the whole balance is owed again.
  for (const { _id } of item.pagos) {
    expect((await marcela.send('DELETE', `/facturacion/${item._id}/pagos/${_id}`, { motivo: 'doble' })).status).toBe(200);
  }
  expect((await cartera()).saldo).toBe(3_057_000);

  // Without a reason it was a draft that somebody wanted to delete, and a colleague has issued it.
  expect((await marcela.post(`/facturacion/${item._id}/anular`, { motivo: ' ' })).status).toBe(422);
  expect((await marcela.post(`/facturacion/${item._id}/anular`, { motivo: 'Otra razón social' })).body).toEqual({ borrada: false });
  await generar();
  // The radio's, and the month's again.
  expect(await documentos(`cliente_id=${cliente}&estado=borrador`)).toHaveLength(2);
  // The annulled document no longer counts and the two drafts don't count yet.
  expect((await cartera()).facturado).toBe(0);
});

it('bills late charges with the next month, and clients with nothing else', async () => {
  const cliente = await nuevo();
  const feria = await nuevo({ nombre: 'Feria', conceptos: [] });
  const sinNada = await nuevo({ nombre: 'Sin nada', conceptos: [] });
  await generar();
  await marcela.post(`/facturacion/${(await borradorDe(cliente))._id}/emitir`);
  // The first charge is for March, whose document was just issued, so it comes too late for it.
  // The second is meant for April from the start.
  await Promise.all([cargar(cliente), cargar(feria, { periodo: '2031-04' })]);
  expect((await generar()).body.omitidas).toContain('Torres & Cía');
  await generar('2031-04');
  // April's own 2,000,000 and the 300,000 left over from March.
  expect((await borradorDe(cliente, '2031-04')).subtotal).toBe(2_300_000);
  expect((await borradorDe(feria, '2031-04')).subtotal).toBe(300_000);
  // With neither concepts nor charges, the generation makes no document at all.
  expect(await documentos(`cliente_id=${sinNada}`)).toEqual([]);
  const [{ _id }] = (await marcela.get(`/facturacion/cargos?cliente_id=${feria}&estado=cobrado`)).body.items;
  // The charge is in the April draft by now, and pendiente refuses to have it deleted.
  expect((await marcela.delete(`/facturacion/cargos/${_id}`)).status).toBe(409);
  // Nobody else's document takes it.
  const ajeno = { items: [{ origen: _id, descripcion: 'Radio', cantidad: 1, valor_unitario: 1 }] };
  // The charge belongs to the other client, so the save is refused as not found.
  expect((await marcela.put(`/facturacion/${(await borradorDe(cliente, '2031-04'))._id}`, ajeno)).status).toBe(404);
  // For the month of this one there is no document, and there won't be any: it was billed.
  await cargar(sinNada, { periodo: PERIODO });
  await generar('2031-04');
  expect((await borradorDe(sinNada, '2031-04')).subtotal).toBe(300_000);
  await marcela.post(`/facturacion/${(await borradorDe(feria, '2031-04'))._id}/anular`, { motivo: '' });
  // The same request got 409 above. Deleting the draft made the charge pending again, so now it
  // goes through.
  expect((await marcela.delete(`/facturacion/cargos/${_id}`)).status).toBe(200);
});

it('leaves a charge to its own month, as long as that one wasn’t billed', async () => {
  const [cliente, feria] = await Promise.all([nuevo(), nuevo({ nombre: 'Feria', conceptos: [] })]);
  await Promise.all([cargar(cliente), cargar(feria)]);
  // April is generated while March is still open. One client has a March concept to be billed
  // first, and for the other no March document has gone out yet, so both charges wait.
  await generar('2031-04');
  expect((await borradorDe(cliente, '2031-04')).subtotal).toBe(2_000_000);
  await generar();
  // Generated afterwards, March takes both charges: 2,000,000 + 300,000 for the one, 300,000 alone
  // for the other.
  expect([(await borradorDe(cliente)).subtotal, (await borradorDe(feria)).subtotal]).toEqual([2_300_000, 300_000]);
});

it('bills a charge that was taken out of a draft, once it was corrected', async () => {
  const cliente = await nuevo();
  const { _id, ...cargo } = (await cargar(cliente)).body.item;
  await generar();
  const { _id: borrador, items } = await borradorDe(cliente);
  // Sending only the first line takes the charge out and notes it in quitadas. If the charge
  // weren't corrected next, the generation would go on leaving it out.
  await marcela.put(`/facturacion/${borrador}`, { items: items.slice(0, 1) });
  await marcela.put(`/facturacion/cargos/${_id}`, { ...cargo, cantidad: 2 });
  await generar();
  // 2,000,000 and the corrected charge of 2 × 200,000.
  expect((await borradorDe(cliente)).subtotal).toBe(2_400_000);
});

it('bills a service once that has a new price, also where its line was corrected by hand', async () => {
  const cliente = await nuevo();
  await generar();
  const { _id, items } = await borradorDe(cliente);
  await marcela.put(`/facturacion/${_id}`, { items: [{ ...items[0], descripcion: 'Portería norte', cantidad: 3 }] });
  // Sent without an _id, so this is a new concept in place of the old one, although the
  // description is the same.
  const nueva = { descripcion: 'Portería', cantidad: 2, valor_mensual: 1_100_000, fecha_inicio: `${PERIODO}-01` };
  await marcela.put(`/facturacion/clientes/${cliente}`, { conceptos: [nueva] });
  await generar();
  const { subtotal, historial } = await borradorDe(cliente);
  // 2 × 1,100,000 and nothing else: the line corrected to 3 went with its concept, and the history
  // tells what it said.
  expect(subtotal).toBe(2_200_000);
  expect(historial).toEqual([expect.objectContaining({ detalle: expect.stringMatching(/^Portería norte, 3 × /) })]);
});

it('switches no client off who has charges to pay', async () => {
  const cliente = await nuevo();
  const { _id } = (await cargar(cliente)).body.item;
  const apagar = () => refused(marcela.put(`/facturacion/clientes/${cliente}`, { activo: false }));
  expect(await apagar()).toEqual([409, expect.stringContaining('1 cobro adicional pendiente')]);
  await marcela.delete(`/facturacion/cargos/${_id}`);
  // The same request again, with no pending charge left to stop it.
  expect((await apagar())[0]).toBe(200);
});

it('the draft for a site that was closed says so, once', async () => {
  const sede = company().unidades.find(({ estado }) => estado === 'activa')!;
  const cliente = await nuevo({ un_id: sede._id });
  await generar();
  expect((await borradorDe(cliente)).historial).toEqual([]);
  // Changed directly in the data, as only the state of the unit matters here.
  company().unidades.update(sede._id, { estado: 'deshabilitada' });
  await generar();
  // This second run must find the notice in the history and add no other.
  await generar();
  const { historial, notas } = await borradorDe(cliente);
  expect(historial).toEqual([expect.objectContaining({ accion: 'Unidad cerrada' })]);
  // The client doesn't read it.
  expect(notas ?? '').toBe('');
});

it('gives no number twice', async () => {
  const { reglas } = (await marcela.get('/facturacion/reglas')).body;
  const usado = company().facturas.find(({ numero }) => !!numero)?.numero ?? '';
  // The number without its prefix is put back as the next one to give out, which the rules must
  // refuse.
  const back = { ...reglas, consecutivo: usado.slice(reglas.prefijo.length) };
  expect(await refused(marcela.put('/facturacion/reglas', back))).toEqual([422, expect.stringContaining(`El número ${usado} ya existe`)]);
  const borradores = await documentos('estado=borrador');
  // All drafts are issued at once, so the requests overlap. Two answers without a number would
  // also make the set smaller than the list.
  const numeros = await Promise.all(borradores.map(async ({ _id }) => (await marcela.post(`/facturacion/${_id}/emitir`)).body.numero));
  expect(new Set(numeros).size).toBe(borradores.length);
  const todos = company().facturas.all().flatMap(({ numero }) => numero ?? []); // prettier-ignore
  expect(new Set(todos).size).toBe(todos.length);
});

it('shows people limited to some cost centres the clients of their sites, everywhere', async () => {
  const { empleados, centrosCosto, unidades, clientesFacturacion } = company();
  const permisos = ['facturacion.read', 'facturacion.update', 'gerente.read'];
  // Its result isn't used: the next line counts on the person with these permissions being the
  // last in the list.
  callerFor(demo, permisos);
  const persona = empleados.all().at(-1)!;
  // The centre must have at least one client, or the comparisons below would hold between empty
  // sets and prove nothing.
  const cali = centrosCosto.find(({ label }) => !!label && clientesFacturacion.all().some(({ un_id }) => unidades.get(un_id ?? '')?.ciudad_centro_trabajo === label))!; // prettier-ignore
  empleados.update(persona._id, { is_superadmin: false, master_cc_todos: false, master_centros_costo: [cali._id] });
  // The session is opened after the person was limited to that centre.
  const limitada = new Caller(demo.url, demo.world.auth.open(persona._id).accessToken);
  const suyos = clientesFacturacion.filter(({ un_id }) => unidades.get(un_id ?? '')?.ciudad_centro_trabajo === cali.label);
  const ids = (items: { _id: string }[]) => new Set(items.map(({ _id }) => _id));
  expect(ids((await limitada.get('/facturacion/clientes?todos=true')).body.items)).toEqual(ids(suyos));
  const sedes = (await limitada.get('/unidades-negocio?limit=2000')).body.items as { ciudad_centro_trabajo: string }[];
  expect(new Set(sedes.map(({ ciudad_centro_trabajo }) => ciudad_centro_trabajo))).toEqual(new Set([cali.label]));
  const cartera = (await limitada.get('/facturacion/cartera')).body;
  expect(ids(cartera.items)).toEqual(ids(suyos));
  // The manager's page and the receivables add up the same documents, so both must show one
  // balance.
  expect((await limitada.get('/gerente/resumen')).body.facturacion.cartera).toBe(cartera.kpis.saldo);
  const ajena = company().facturas.find(({ cliente_id }) => !suyos.some(({ _id }) => _id === cliente_id))!;
  // What belongs to a client out of view is answered as not found, be it the document, its PDF or
  // the statement.
  for (const path of [ajena._id, `${ajena._id}/pdf`, `clientes/${ajena.cliente_id}/estado-cuenta`]) {
    expect((await limitada.get(`/facturacion/${path}`)).status, path).toBe(404);
  }
  // A client without a unit can be saved only by someone who sees everything.
  expect((await limitada.post('/facturacion/clientes', { nombre: 'Sin sede' })).status).toBe(422);
});

it('gives every screen something to show', async () => {
  const todos = await documentos('');
  // The data the demo starts with must hold a document in each of the four states.
  expect(new Set(todos.map(({ estado }) => estado))).toEqual(new Set(['borrador', 'emitida', 'pagada', 'anulada']));
  const { items, kpis } = (await marcela.get('/facturacion/cartera')).body;
  // The list has the longest overdue first, so looking at the first item is enough.
  expect([kpis.con_mora > 0, items.at(0).mora > 60]).toEqual([true, true]);
  // Early in a month nobody may have paid yet.
  const { _id } = todos.findLast(({ estado }) => estado === 'emitida')!;
  await marcela.post(`/facturacion/${_id}/pagos`, { fecha: todayInColombia(), valor: 1000, medio: 'transferencia' });
  // Compared with the figure from before the payment, as the demo may already have some takings
  // this month.
  expect((await marcela.get('/facturacion/cartera')).body.kpis.recaudo_mes).toBe(Number(kpis.recaudo_mes) + 1000);
  expect((await marcela.get('/facturacion/cargos?estado=pendiente')).body.pendientes).toBeGreaterThan(3);
  for (const path of [`${todos[0]!._id}/pdf`, `clientes/${items[0]._id}/estado-cuenta`]) {
    expect((await marcela.get(`/facturacion/${path}`)).headers.get('content-type')).toBe('application/pdf');
  }
});
