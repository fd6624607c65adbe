/*
 * Plays whole commercial stories against the running demo over HTTP, then checks both what was
 * answered and what the company has stored. One server serves all the tests and is reset before
 * each, so a test builds what it needs through the helpers `nueva` and `cotizada`. Most steps are
 * taken by two callers, a manager and a seller, whose differing rights are part of what is tested.
 * The event emitter is replaced by a recorder, so `told` holds the names of the events in the
 * order in which they were sent.
 */
import { itemNuevo } from '@pages/comercial/cotizacion';
import { mensualDe } from '@pages/facturacion/cliente-facturacion';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let manager: Caller;
let seller: Caller;
/**
 * Names of the events emitted since the list was last emptied. Tests that compare it must empty it
 * first, as setup calls emit too.
 */
let told: string[];
beforeAll(async () => {
  demo = await startDemo({ employees: 40 });
});
// The callers are looked up after the reset, among the people that the demo then holds. The spy
// comes last, so that nothing from the setup gets into `told`.
beforeEach(async () => {
  await demo.reset();
  manager = callerFor(demo, (one) => one.nombres === 'MARCELA');
  seller = callerFor(demo, (one) => one.nombres === 'PAOLA XIMENA');
  told = [];
  vi.spyOn(demo.world.events, 'emit').mockImplementation((event) => told.push(event));
});
afterAll(() => demo.close());

/**
 * A function and not a constant, so that each use reads the company that the demo holds at that
 * moment.
 */
const company = () => demo.world.company;
/**
 * The body of a quotation as the form sends it, hence the quantity as text. It has no
 * `oportunidad_id`: it can be simulated as it is, while storing it needs the id to be added.
 */
const cotizacion = { sector: 'general', modalidad: 'decreto', aiu_pct: 10, iva_pct: 19, items: [{ ...itemNuevo(), cantidad: '2' }] };
/**
 * Creates an opportunity as the seller and gives back its id. The first contact is blank and the
 * second has the only address, which is where a quotation goes when no address is typed. `more` is
 * spread last, so it can replace any field.
 */
const nueva = async (more: object = {}): Promise<string> =>
  (await seller.post('/comercial/oportunidades', { empresa: 'Torres & Cía', contactos: [{}, { correo: 'ana@torres.co' }], ...more })).body
    .id;
/**
 * A new opportunity with one draft quotation, which still follows the rates in force because
 * nobody has sent it.
 */
const cotizada = async (): Promise<[oportunidad: string, cotizacion: string]> => {
  const oportunidad_id = await nueva();
  return [oportunidad_id, (await seller.post('/comercial/cotizaciones', { ...cotizacion, oportunidad_id })).body.id];
};
/**
 * Reduces an answer to its status and sentence, so that one comparison covers both. A successful
 * answer gives undefined as the second value.
 */
const refused = async (answer: Promise<{ status: number; body: { detail?: string } }>) => {
  const { status, body } = await answer;
  return [status, body.detail];
};

it('a base is imported, dealt and called; who is interested is quoted and won, and pays what was accepted', async () => {
  // A heading row and the same company twice: one row must come in as new and the other count as
  // repeated.
  const filas = [['Empresa', 'Teléfono'], ['Ladrillera Norte', '3105550001'], ['Ladrillera Norte', '3105550001']]; // prettier-ignore
  const { items } = (await manager.get('/comercial/comerciales')).body;
  const paola = items.find(({ nombre }: { nombre: string }) => nombre.startsWith('Paola')).id;
  const base = await manager.post('/comercial/bases', { filas, nombre: 'Ladrilleras', canal: 'feria', asignar: [paola] });
  expect(base.body).toMatchObject({ nuevos: 1, repetidos: 1 });
  // `splice(0)` hands over the recorded events and empties the list in the same step.
  expect(told.splice(0)).toEqual(['comercial:changed']);

  const [prospecto] = (await seller.get(`/comercial/prospectos?base_id=${base.body.id}`)).body.items;
  const call = { resultado: 'interesado', nota: 'Dos puestos de noche', volver_fecha: '2020-01-01' };
  const { oportunidad_id } = (await seller.post(`/comercial/prospectos/${prospecto._id}/llamada`, call)).body;
  // The same call reported a second time must not create a second opportunity.
  expect(await refused(seller.post(`/comercial/prospectos/${prospecto._id}/llamada`, call))).toEqual([
    ...[409, 'De este prospecto ya se creó una oportunidad.'],
  ]);
  // What the seller noted in the call becomes the need of the opportunity, and the channel comes
  // from the base.
  expect(company().oportunidades.get(oportunidad_id)).toMatchObject({ empresa: 'Ladrillera Norte', necesidad: call.nota, canal: 'feria' });

  const quoted = (await seller.post('/comercial/cotizaciones', { ...cotizacion, oportunidad_id })).body.id;
  // Sending is what freezes the rates: from here on `costeo` names a copy of them, which the next
  // steps depend on.
  await seller.post(`/comercial/cotizaciones/${quoted}/enviar`, { correo: 'compras@ladrillera.co' });
  const { subtotal, costeo } = company().cotizaciones.need(quoted);
  expect(company().oportunidades.get(oportunidad_id)).toMatchObject({ etapa: 'propuesta', valor_mensual: subtotal });
  // January: what was signed keeps its price.
  await manager.put('/comercial/parametros', { smmlv: '1.900.000' });
  // With `costeo` the price is worked out from the frozen rates and must not move. Without it, the
  // same body is priced at the new minimum wage and must cost more.
  const simulated = await seller.post('/comercial/cotizaciones/simular', { ...cotizacion, costeo });
  expect(simulated.body.subtotal).toBe(subtotal);
  expect((await seller.post('/comercial/cotizaciones/simular', cotizacion)).body.subtotal).toBeGreaterThan(subtotal);

  // The quotation routes have emitted events as well, so the list is cleared to leave just those
  // of winning.
  told.length = 0;
  const won = { cotizacion_id: quoted, fecha_inicio: '2030-02-01', crear_cliente: true };
  // A seller may not create the client. The attempt must also emit nothing, since `told` is
  // compared only after the manager's call and may then hold just two events.
  expect((await seller.post(`/comercial/oportunidades/${oportunidad_id}/ganar-cliente`, won)).status).toBe(403);
  const { cliente, mensual } = (await manager.post(`/comercial/oportunidades/${oportunidad_id}/ganar-cliente`, won)).body;
  expect([cliente, mensual, told]).toEqual(['Ladrillera Norte', subtotal, ['comercial:changed', 'facturacion:changed']]);
  const billed = company().clientesFacturacion.find(({ nombre }) => nombre === cliente)!;
  // The monthly bill equals the accepted subtotal, and the quantity 2 is the '2' typed in the
  // quotation, now a number.
  expect([mensualDe(billed, '2026-12-24'), billed.conceptos[0]?.cantidad]).toEqual([subtotal, 2]);
  expect(company().oportunidades.get(oportunidad_id)).toMatchObject({ etapa: 'ganada', valor_mensual: subtotal });
});

it('a renewal doesn’t make a second client, who would get a second bill, and nothing is stored of it', async () => {
  const [sede, otra] = company().unidades.all();
  // Each call wins a fresh opportunity, so that a refusal can come only from the client who
  // already exists. The third value tells whether the opportunity ended up won: false beside a 409
  // proves that the refusal left it as it was.
  const ganar = async (nit: string, un_id: string | undefined) => {
    const id = await nueva({ nit });
    const won = { valor_mensual: 5, fecha_inicio: '2027-01-01', un_id };
    const { status, body } = await manager.post(`/comercial/oportunidades/${id}/ganar-cliente`, won);
    return [status, body.detail ?? body.cliente, company().oportunidades.need(id).etapa === 'ganada'];
  };
  // The tax number is written with dots and a check digit here, and without them below. Both
  // spellings must lead to the same client.
  expect(await ganar('890.304.538-1', sede?._id)).toEqual([200, 'Torres & Cía', true]);
  // Refused for the same site, and also when no site is named.
  for (const un_id of [sede?._id, undefined]) {
    expect(await ganar('890304538', un_id)).toEqual([409, expect.stringContaining('cambie sus conceptos en «Facturación»'), false]);
  }
  // Another site of his is billed by itself.
  expect(await ganar('890304538', otra?._id)).toEqual([200, 'Torres & Cía', true]);
});

it('a quotation costs the same in the mail, in the list and in billing, and the service begins when it was said', async () => {
  const [oportunidad, id] = await cotizada();
  // The wage rises while the quotation is still a draft, so its price must follow. Sending it
  // afterwards fixes the new price, and that one has to appear everywhere.
  await manager.put('/comercial/parametros', { smmlv: '1.900.000' });
  // No address in the body: the mail goes to the first contact that has one.
  await seller.post(`/comercial/cotizaciones/${id}/enviar`, {});
  const { subtotal } = (await seller.get(`/comercial/oportunidades/${oportunidad}/cotizaciones`)).body.items[0];
  await seller.post(`/comercial/oportunidades/${oportunidad}/ganar`, { cotizacion_id: id, fecha_inicio: '2027-01-15' });
  expect((await seller.get(`/comercial/oportunidades/${oportunidad}`)).body.oportunidad).toMatchObject({
    valor_mensual: subtotal,
    fecha_inicio: '2027-01-15',
  });
  expect(company().cotizaciones.need(id).subtotal).toBe(subtotal);
});

it('prices rise once, and an undo leaves those that were edited since', async () => {
  // The percentage is typed with a decimal comma and must come back as the number 9.54.
  const previa = (await manager.get('/comercial/reajuste/previa?porcentaje=9,54&redondeo=1000')).body;
  expect(previa.porcentaje).toBe(9.54);
  expect(previa.total_antes).toBe(previa.items.reduce((sum: number, one: any) => sum + one.antes * one.cantidad, 0)); // eslint-disable-line @typescript-eslint/no-explicit-any
  const [first, second] = previa.items;
  // Only two of the concepts in the preview are raised, so the count in the answer has to be 2 and
  // not the whole list.
  const apply = { porcentaje: previa.porcentaje, redondeo: previa.redondeo, conceptos: [first.id, second.id] };
  expect((await manager.post('/comercial/reajuste', apply)).body).toEqual({ conceptos: 2 });
  const [done] = (await manager.get('/comercial/reajustes')).body.items;

  // The first price is edited through billing after the rise. The undo can tell by this that
  // somebody has changed it since.
  const owner = company().clientesFacturacion.find(({ conceptos }) => conceptos.some(({ _id }) => _id === first.id))!;
  const conceptos = owner.conceptos.map((one) => (one._id === first.id ? { ...one, valor_mensual: 7 } : one));
  await manager.put(`/facturacion/clientes/${owner._id}`, { ...owner, conceptos });
  // One price goes back to what it was and the edited one stays at 7.
  expect((await manager.post(`/comercial/reajustes/${done._id}/deshacer`)).body).toEqual({ devueltos: 1, sin_tocar: 1 });
  const prices = new Map(company().clientesFacturacion.all().flatMap((one) => one.conceptos.map((c) => [c._id, c.valor_mensual]))); // prettier-ignore
  expect([prices.get(first.id), prices.get(second.id)]).toEqual([7, second.antes]);
  // A second undo is refused, or it could overwrite prices set after the first.
  expect(await refused(manager.post(`/comercial/reajustes/${done._id}/deshacer`))).toEqual([409, 'Este reajuste ya se deshizo.']);
});

it('refuses with a sentence what another person has decided meanwhile', async () => {
  const [id, quoted] = await cotizada();
  // A draft may be accepted without having been sent.
  await seller.post(`/comercial/cotizaciones/${quoted}/estado`, { estado: 'aceptada' });
  // Both a day to come back and the wish not to come back are sent. The wish wins, so the stored
  // day is null further down.
  const lost = { etapa: 'perdida', motivo_tipo: 'precio', motivo: 'Caro', volver_presentar: '2027-01-01', no_volver: true };
  expect(await refused(seller.put(`/comercial/cotizaciones/${quoted}`, cotizacion))).toEqual([
    ...[409, 'La cotización ya fue aceptada y no se puede cambiar.'],
  ]);
  expect((await manager.post(`/comercial/oportunidades/${id}/tomar`)).body.detail).toBe('Ya la tiene Paola Ximena Burbano Tello.');
  expect((await manager.delete(`/comercial/oportunidades/${id}`)).status).toBe(409);
  expect((await seller.post(`/comercial/oportunidades/${id}/etapa`, lost)).status).toBe(200);
  expect(company().oportunidades.need(id).volver_presentar).toBeNull();
  // A lost opportunity cannot be won directly: it has to be taken up again as a new attempt.
  expect((await seller.post(`/comercial/oportunidades/${id}/ganar`, { valor_mensual: 5, fecha_inicio: '2027-01-01' })).status).toBe(409);
  // A lost answer: the second press finds the attempt of the first, until that one is lost too.
  const retry = async () => (await seller.post(`/comercial/oportunidades/${id}/reactivar`)).body.id;
  // Pressing twice gives the same id, so a repeated request leaves no double. Once that attempt is
  // lost as well, the next press must give another id.
  const again = await retry();
  expect(await retry()).toBe(again);
  await seller.post(`/comercial/oportunidades/${again}/etapa`, lost);
  expect(await retry()).not.toBe(again);
});

it('reads typed amounts, keeps its own fields, and refuses what is no number', async () => {
  // A dot groups thousands and a comma marks decimals. The stage and the person in charge are sent
  // too, but a new opportunity starts as 'nueva' whatever the body says.
  const id = await nueva({ valor_mensual: '18.500.000', probabilidad: '12,5', etapa: 'ganada', responsable_id: 'x' });
  const stored = company().oportunidades.need(id);
  // The list of contacts must match in length, so this also proves that the blank contact was
  // dropped.
  expect(stored).toMatchObject({ valor_mensual: 18_500_000, probabilidad: 12.5, etapa: 'nueva', contactos: [{ correo: 'ana@torres.co' }] });
  // The sentence names the field by its label and repeats what was typed.
  expect(await refused(seller.put(`/comercial/oportunidades/${id}`, { ...stored, valor_mensual: 'mucho' }))).toEqual([
    ...[422, 'Valor mensual estimado: «mucho» no es un número.'],
  ]);
});

it('leaves the copy of a company that goes with its base to be called, unless it wants no more calls', async () => {
  const filas = [['Empresa', 'Teléfono'], ['Ladrillera Norte', '3105550001'], ['Café Sur', '3105550002']]; // prettier-ignore
  const subir = async (nombre: string) => (await manager.post('/comercial/bases', { filas, nombre, canal: 'feria' })).body.id;
  // Both bases hold the same two companies, so each company has a copy in either base.
  const [primera, segunda] = [await subir('Una'), await subir('Otra')];
  const [norte] = (await manager.get(`/comercial/prospectos?base_id=${primera}&q=Norte`)).body.items;
  // The refusal is recorded on the copy in the first base alone, and that base is then deleted.
  await manager.post(`/comercial/prospectos/${norte._id}/llamada`, { resultado: 'no_interesado', nota: 'Que no lo llamen más' });
  await manager.delete(`/comercial/bases/${primera}`);
  const quedan = company().prospectos.filter(({ base_id }) => base_id === segunda);
  // In the second base, Ladrillera Norte takes over the refusal with its note, so that nobody
  // calls it again. Café Sur was never called and stays pending.
  expect(quedan.map(({ estado, resultado }) => [estado, resultado])).toEqual([
    ['no_interesado', 'No interesado: Que no lo llamen más'],
    ['pendiente', undefined],
  ]);
});

it('calls a quotation by the corrected name of its company, until it was accepted', async () => {
  const [oportunidad, id] = await cotizada();
  await seller.put(`/comercial/oportunidades/${oportunidad}`, { empresa: 'Torres y Compañía' });
  // The quotation stores its own copy of the name, so correcting the opportunity has to reach it.
  expect(company().cotizaciones.need(id).empresa).toBe('Torres y Compañía');
  await seller.post(`/comercial/cotizaciones/${id}/estado`, { estado: 'aceptada' });
  await seller.put(`/comercial/oportunidades/${oportunidad}`, { empresa: 'Otra' });
  // After acceptance the copy stands still, even though the opportunity is renamed again.
  expect(company().cotizaciones.need(id).empresa).toBe('Torres y Compañía');
});

it('refuses rates that leave nothing of a price, so that every quotation can still be opened', async () => {
  const [oportunidad] = await cotizada();
  const { plantilla } = (await manager.get('/comercial/parametros')).body;
  // Variable costs of 150% of the price would exceed the price itself, so no price could cover
  // them.
  const imposible = { ...plantilla, variables: [{ concepto: 'Pólizas', pct: '150', base: 'valor' }] };
  const frase = 'El margen que se busca y los costos variables suman más que el precio.';
  expect(await refused(manager.put('/comercial/plantilla-costeo', imposible))).toEqual([422, frase]);
  // The list prices each quotation anew. An answer of 200 shows that the refused template was not
  // put in force.
  expect((await seller.get(`/comercial/oportunidades/${oportunidad}/cotizaciones`)).status).toBe(200);
});

it('takes a request from the web site once, and tells whoever it takes for a machine', async () => {
  // A caller made from the address alone, with no employee behind it, as a visitor of the web site
  // would be.
  const outsider = new Caller(demo.url);
  const request = {
    empresa: 'Café del Parque',
    ciudad: 'Cali',
    servicios: ['Escoltas'],
    nombre: 'Luz',
    correo: 'luz@cafe.co',
    telefono: '3105551234',
    tipo_cliente: '',
    autoriza_datos: true,
  };
  // Two sends that differ only in `ms` are both answered with 200, yet the next check finds a
  // single opportunity.
  for (const ms of [3100, 9000]) expect((await outsider.post('/public/cotizacion', { ...request, ms })).status).toBe(200);
  const created = company().oportunidades.filter(({ empresa }) => empresa === request.empresa);
  expect(created).toMatchObject([{ canal: 'web', etapa: 'nueva', necesidad: 'Escoltas' }]);
  // Nobody is in charge of it yet.
  expect(created[0]?.responsable_id).toBeUndefined();
  // With `website` filled in, the request is refused with a sentence that asks the sender to call
  // instead.
  const [status, sentence] = await refused(outsider.post('/public/cotizacion', { ...request, ms: 9000, website: 'x' }));
  expect([status, sentence]).toEqual([422, expect.stringContaining('llámenos')]);
});

it('gives every screen of the area something to show', async () => {
  const board = (await manager.get('/comercial/oportunidades?todas=true')).body;
  // Compared as sets: each stage of the board needs at least one opportunity, and none may have a
  // stage that the board doesn't know.
  expect(new Set(board.items.map(({ etapa }: { etapa: string }) => etapa))).toEqual(new Set(Object.keys(board.etapas)));
  const states = company().cotizaciones.all().map(({ estado }) => estado); // prettier-ignore
  expect(new Set(states)).toEqual(new Set(['borrador', 'enviada', 'aceptada', 'rechazada']));
  const { totales } = (await manager.get('/comercial/margen?estado=aceptada')).body;
  // The sample data must include an accepted quotation that loses money, or the screen of margins
  // would have no loss to show.
  expect(totales.en_perdida).toBeGreaterThan(0);
  // Only the sign of the days is kept: the list needs something below zero, something at zero and
  // something above.
  const dias = (await manager.get('/comercial/seguimiento')).body.items.map(({ dias }: { dias: number }) => Math.sign(dias)); // prettier-ignore
  expect(new Set(dias)).toEqual(new Set([-1, 0, 1]));
  for (const path of ['/comercial/agenda', '/comercial/metas', '/comercial/campanas', '/comercial/bases', '/comercial/resumen']) {
    // The path is given as the message, so a failure names the screen that broke.
    expect((await seller.get(path)).status, path).toBe(200);
  }
  const quoted = company().cotizaciones.all()[0]!;
  expect((await seller.get(`/comercial/cotizaciones/${quoted._id}/pdf`)).headers.get('content-type')).toBe('application/pdf');
});
