/*
 * Runs the demo backend and plays both sides against its routes: the office, with its permissions,
 * and the phones, which hold nothing but a link. `programar` makes an order and gives back the
 * office caller, the phone and the path of the service; a test then sends steps by phone and reads
 * through the office what became of them. One demo serves all the tests and keeps their records,
 * so a test looks up its own order instead of expecting an empty store. Two tables call plain
 * functions without the server.
 */
import { monthInColombia } from '@core/days/colombia';
import { EscoltaExterno, VENCES } from '@pages/escoltas/escolta-externo';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { leerPunto } from './puntos';
import { requisitosDe } from './requisitos';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

const FOTO = 'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
const CON_TODO = ['escoltas.read', 'escoltas.update', 'escoltas.liquidar', 'escoltas.config'];

/**
 * The token travels as `t` in the link. `new URL` throws on a link that isn't absolute.
 */
const tokenOf = (enlace: string): string => new URL(enlace).searchParams.get('t') ?? '';
/**
 * A negative number gives a time ahead of now, which `fix(-90, 3.1)` relies on.
 */
const minutesAgo = (minutes: number): string => new Date(Date.now() - minutes * 60_000).toISOString();

/** An order with one occasional escort who has nothing outstanding, and the phone that works it. */
async function programar(more: object = {}) {
  const office = callerFor(demo, CON_TODO);
  // Keeps occasional escorts whose requirements are met. Two are needed: the first rides, the
  // second takes over in the hand-over tests, where lapsed requirements could get him refused.
  const candidatos = (await office.get('/escoltas/candidatos')).body.items.filter(
    (one: { requisitos?: { ok: boolean }; externo_id?: string }) => one.externo_id && one.requisitos?.ok,
  );
  const [escolta, relevo] = candidatos;
  // Tests send this same order again by `put`. `more` comes last, so it replaces fields of the
  // same name.
  const orden = {
    cliente_nombre: 'Café del Sur',
    origen: 'Cali',
    destino: 'Popayán',
    salida_programada: new Date().toISOString(),
    puntos: ['Jamundí | 3.2607, -76.5394', 'Piendamó'],
    precintos: 'A1, A2',
    escoltas: [{ ...escolta, valor: 200_000, lider: true }],
    ...more,
  };
  const { body } = await office.post('/escoltas/servicios', orden);
  // The answer to a new order holds its number but no id, so the id is looked up by the number.
  const { _id } = (await office.get(`/escoltas/servicios?q=${body.numero}`)).body.items[0];
  const phone = phoneOf(tokenOf(body.enlaces[0].enlace));
  return { office, orden, escolta, relevo, phone, path: `/escoltas/servicios/${_id}`, _id, numero: body.numero };
}

/**
 * Works without any permission: the token in `t` is all that tells the server who is calling.
 */
function phoneOf(t: string) {
  const anyone = new Caller(demo.url);
  return {
    t,
    see: async () => (await anyone.get(`/public/escolta/servicio?t=${t}`)).body,
    send: (step: string, body: object = {}) => anyone.post(`/public/escolta/${step}`, { t, ...body }),
    at: (puntos: object[]) => anyone.post('/public/escolta/posicion', { t, puntos }),
  };
}

/**
 * Acceptance goes first because the demo refuses a start without it, and the start needs at least
 * one photo. The answers aren't checked here.
 */
async function iniciar(phone: ReturnType<typeof phoneOf>): Promise<void> {
  await phone.send('aceptar');
  await phone.send('iniciar', { fotos: [FOTO] });
}

it('a service runs from order to payment; what is sent again counts once, and what its state no longer allows is refused', async () => {
  const { office, orden, numero, escolta, phone, path } = await programar();
  // Two vehicles leave together.
  expect((await office.post('/escoltas/servicios', orden)).body.numero).not.toBe(numero);
  // A refused step leaves no report, so the identical request after `aceptar` isn't taken for a
  // repeat.
  expect((await phone.send('iniciar', { fotos: [FOTO] })).status).toBe(409);
  await phone.send('aceptar');
  expect((await phone.send('iniciar', { fotos: [] })).status).toBe(400);
  await phone.send('iniciar', { fotos: [FOTO] });
  // `at`, `lat` and `lng` stay out of the fingerprint, so the two sends below make one expense.
  const gasto = { tipo: 'gasto', subtipo: 'Peajes', valor: 25_000, fotos: [FOTO] };
  // The answer got lost: the phone sends the same, a little later and from elsewhere.
  for (const lat of [3.1, 3.2]) await phone.send('reporte', { ...gasto, at: minutesAgo(0), lat, lng: -76.5 });
  const stop = { tipo: 'detencion', subtipo: 'Tanqueo', fotos: [] };
  const statuses: number[] = [];
  // The second stop repeats the first and is answered 200 without a trace. The third has the same
  // fingerprint, but `reanuda` came in between, so it is a new stop. `transito` meets a stopped
  // service and gets 409; the last `reanuda` counts because a stop came after the earlier one.
  for (const report of [stop, stop, { tipo: 'reanuda' }, stop, { tipo: 'transito' }, { tipo: 'reanuda' }]) {
    statuses.push((await phone.send('reporte', report)).status);
  }
  expect(statuses).toEqual([200, 200, 200, 200, 409, 200]);

  const entrega = { nombre: 'Luz Mina', documento: '31', firma: FOTO, fotos: [], precintos_ok: true };
  expect((await phone.send('final', { ...entrega, firma: '' })).status).toBe(400);
  await phone.send('final', entrega);
  expect((await office.post(`${path}/cancelar`, { motivo: 'Tarde' })).status).toBe(409);
  await office.post(`${path}/aprobar`, { aprobar: false, motivo: 'Falta la foto' });
  const { servicio } = await phone.see();
  expect([servicio.estado, servicio.devuelto]).toEqual(['en_curso', 'Falta la foto']);
  // Returned, the same delivery is another one.
  await phone.send('final', entrega);
  await office.post(`${path}/aprobar`, { aprobar: true });

  const { item, reportes } = (await office.get(path)).body;
  expect([item.estado, item.recibe.nombre]).toEqual(['finalizado', 'Luz Mina']);
  // Repeats and refusals are missing here. Both decisions of the office stand as `aprobacion`, and
  // the one that sent the delivery back is what lets the same `final` count again.
  expect(reportes.map(({ tipo }: { tipo: string }) => tipo).join(' ')).toBe(
    'aceptacion inicio gasto detencion reanuda detencion reanuda final aprobacion final aprobacion',
  );

  const periodo = monthInColombia();
  // `externo_id` comes back as the escort's record, not as a bare id. Paid ones are left out, so
  // after the payment only what is still open shows.
  const suyas = async () =>
    (await office.get(`/escoltas/liquidaciones?periodo=${periodo}`)).body.items.filter(
      ({ externo_id, estado }: { externo_id: { _id: string }; estado: string }) =>
        externo_id._id === escolta.externo_id && estado !== 'pagada',
    );
  // Generating twice must leave one draft, not two.
  for (const month of [periodo, periodo]) await office.post('/escoltas/liquidaciones/generar', { periodo: month });
  const [draft, ...others] = await suyas();
  // `some`, because the draft may hold other services of the same escort besides this one.
  expect([others, draft.servicios.some(({ valor }: { valor: number }) => valor === 200_000)]).toEqual([[], true]);
  const gastoId = reportes.find(({ tipo }: { tipo: string }) => tipo === 'gasto')._id;
  // The expense is approved after the draft was made, and the draft isn't generated again before
  // its own approval. So the expense isn't in it and has to come in a later one.
  await office.post(`/escoltas/gastos/${gastoId}`, { estado: 'aprobado', reembolsar: true });
  expect((await office.post(`/escoltas/gastos/${gastoId}`, { estado: 'rechazado' })).status).toBe(409);
  await office.post(`/escoltas/liquidaciones/${draft._id}/aprobar`);
  expect((await office.post(`/escoltas/liquidaciones/${draft._id}/aprobar`)).status).toBe(409);
  await office.post(`/escoltas/liquidaciones/${draft._id}/pagar`, { medio: 'Transferencia', referencia: '' });
  // What came later is paid by itself.
  await office.post('/escoltas/liquidaciones/generar', { periodo });
  // The service went out with the paid one and isn't paid again: 25_000 is the expense alone.
  expect((await suyas()).map(({ total }: { total: number }) => total)).toEqual([25_000]);
  const pdfs = [await office.get(`${path}/acta?interno=1`), await office.get(`/escoltas/liquidaciones/${draft._id}/pdf`)];
  expect(pdfs.map(({ headers }) => headers.get('content-type'))).toEqual(['application/pdf', 'application/pdf']);
});

it('what is due often, or is corrected and then corrected back, counts each time', async () => {
  const { office, phone, path } = await programar({ reporte_cada_min: 10 });
  await phone.send('aceptar');
  // The third checklist equals the first, but the latest `preoperativo` is the second one, so it
  // counts as a correction.
  for (const cumple of [true, false, true]) await phone.send('preoperativo', { checklist: [{ item: 'Luces', cumple }], fotos: [] });
  await phone.send('iniciar', { fotos: [FOTO] });
  const now = Date.now();
  // Only `Date` is faked: real timers keep running, so requests can still finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  try {
    // With a report due every 10 minutes, the same `transito` is a repeat for 5. Minute 0 counts,
    // minute 1 is a repeat, and minute 9 counts again: two in the timeline.
    for (const minutes of [0, 1, 9]) {
      vi.setSystemTime(now + minutes * 60_000);
      await phone.send('reporte', { tipo: 'transito', fotos: [] });
    }
  } finally {
    // In `finally`, because a clock left frozen by a failure would reach the tests that follow.
    vi.useRealTimers();
  }
  const { reportes } = (await office.get(path)).body;
  expect(reportes.map(({ tipo }: { tipo: string }) => tipo).join(' ')).toBe(
    'aceptacion preoperativo preoperativo preoperativo inicio transito transito',
  );
});

it('positions count once, by when they were taken, and follow one phone at a time', async () => {
  const { office, phone, path, relevo } = await programar();
  await iniciar(phone);
  const fix = (minutes: number, lat: number) => ({ lat, lng: -76.5394, at: minutesAgo(minutes) });
  // Built once, so both sends carry exactly the same times; positions are told apart by `at`.
  const late = [fix(30, 3.4), fix(29, 3.3), fix(28, 3.2)];
  await phone.at([fix(2, 3.1)]);
  for (const sent of [late, late]) await phone.at(sent);
  const { item, recorrido } = (await office.get(path)).body;
  // Four different times were sent. From 3.4 to 3.1 degrees of latitude is about 33 km, and the
  // last position is the newest by time, though it arrived first.
  expect([recorrido.length, Math.round(item.km), item.ultima_pos.lat]).toEqual([4, 33, 3.1]);
  // Jamundí, at 3.2607, lies between the fixes at 3.3 and 3.2 and gets the time of the latter.
  // Piendamó was written without coordinates and gets none.
  expect([item.puntos[0].pasado_at, item.puntos[1].pasado_at]).toEqual([late[2]?.at, null]);

  // Whatever the phone's clock says, nothing was taken later than now.
  await phone.at([fix(-90, 3.1)]);
  expect(Date.parse((await office.get(path)).body.item.ultima_pos.at)).toBeLessThanOrEqual(Date.now());

  expect((await phone.send('relevo', { cedula: '1' })).status).toBe(400);
  await phone.send('relevo', { cedula: ` ${relevo.cedula}` });
  const { escoltas } = (await office.get(path)).body.item;
  // Whoever handed over keeps the agreed pay but no longer leads; whoever took over comes with the
  // pay of the candidate list.
  expect(escoltas.map(({ lider, valor }: { lider: boolean; valor: number }) => [lider, valor])).toEqual([
    [false, 200_000],
    [true, relevo.valor],
  ]);
  // A second ahead, so that it surely falls after the hand-over: the old phone's position is
  // dropped, not stored.
  await phone.at([{ ...fix(0, 9), at: new Date(Date.now() + 1000).toISOString() }]);
  expect((await office.get(path)).body.item.ultima_pos.lat).toBe(3.1);
  // Whoever took over is seen at once.
  await phoneOf(tokenOf(escoltas[1].enlace)).at([fix(0, 2.9)]);
  expect((await office.get(path)).body.item.ultima_pos.lat).toBe(2.9);
  expect([(await phone.see()).yo.relevado, (await phone.send('reporte', { tipo: 'transito' })).status]).toEqual([true, 409]);
  expect((await phone.send('reporte', { tipo: 'panico' })).status).toBe(409);
});

it('a link says nothing of others once its escort handed over, or a day after the end', async () => {
  const vehiculo = { placa: 'ABC123', conductor: 'Pedro Gil', celular: '3001112233' };
  const { office, phone, path, relevo, _id } = await programar({ vehiculo, carga: 'Café' });
  await iniciar(phone);
  await phone.send('relevo', { cedula: relevo.cedula });
  const next = phoneOf(tokenOf((await office.get(path)).body.item.escoltas[1].enlace));
  await next.send('reporte', { tipo: 'novedad', texto: 'Llanta pinchada' });
  const seen = async (who: typeof phone): Promise<boolean[]> => {
    const text = JSON.stringify(await who.see());
    // The quote after `Café` makes it match the cargo only, since the client's name begins with
    // the same word.
    return ['ABC123', 'Pedro Gil', '3001112233', 'Café"', 'pinchada'].map((word) => text.includes(word));
  };
  expect(await seen(phone)).toEqual([true, false, false, false, false]);
  expect(await seen(next)).toEqual([true, true, true, true, true]);

  // Writes to the store directly, because the routes can't set an end in the past. There is no
  // delivery here, so `fin_at` is what counts.
  const end = (hours: number): unknown =>
    demo.world.company.serviciosEscolta.update(_id, { estado: 'finalizado', fin_at: minutesAgo(hours * 60) });
  end(23);
  expect([(await seen(next))[1], (await next.send('reporte', { tipo: 'panico', texto: '1' })).status]).toEqual([true, 200]);
  end(25);
  expect(await seen(next)).toEqual([true, false, false, false, true]);
  // The text differs from the alarm sent just before: the same one within a minute would be
  // answered 200 as a repeat and never reach the check of the day.
  expect((await next.send('reporte', { tipo: 'panico', texto: '2' })).status).toBe(409);
  // What was taken on the road still arrives.
  expect((await next.at([{ lat: 3, lng: -76.5, at: minutesAgo(26 * 60) }])).status).toBe(200);
});

it('the office takes back a hand-over by mistake, and links go to the number that an escort has by now', async () => {
  const { office, orden, escolta, phone, path, relevo } = await programar();
  await iniciar(phone);
  await phone.send('relevo', { cedula: relevo.cedula });
  await office.put(`/escoltas/externos/${escolta.externo_id}`, { celular: '3019998877' });
  expect((await phone.send('reporte', { tipo: 'panico', texto: '1' })).status).toBe(409);

  // Only the first row is sent back, with `lider` false since the hand-over. The one who took over
  // is gone from the order, so the hand-over is undone and the lead returns to the first.
  await office.put(path, { ...orden, escoltas: (await office.get(path)).body.item.escoltas.slice(0, 1) });
  const [yo, ...others] = (await office.get(path)).body.item.escoltas;
  expect([yo.lider, yo.celular, others]).toEqual([true, '3019998877', []]);
  expect((await phone.send('reporte', { tipo: 'panico', texto: '2' })).status).toBe(200);
});

it('the way of a service ends where it was first delivered: the way home is no part of it', async () => {
  const { office, phone, path } = await programar();
  await iniciar(phone);
  await phone.at([3, 2.9].map((lat, index) => ({ lat, lng: -76.5, at: minutesAgo(10 - index) })));
  const km = async () => (await office.get(path)).body.item.km;
  const delivered = await km();
  const entrega = { nombre: 'Luz Mina', documento: '31', firma: FOTO, fotos: [], precintos_ok: true };
  await phone.send('final', entrega);
  await office.post(`${path}/aprobar`, { aprobar: false, motivo: 'Falta la foto' });
  // The returned service has no `fin_at`, so this position is accepted. It is later than the
  // delivery, though, and the distance stays at 0.1 degrees of latitude, 11.1 km.
  await phone.at([{ lat: 2.5, lng: -76.5, at: new Date(Date.now() + 5).toISOString() }]);
  expect([delivered, await km()]).toEqual([11.1, 11.1]);
});

it.each([
  ['2026-12-31', true],
  ['2027-01-01', true],
  ['2027-01-31', true],
  ['2027-02-01', false],
])('with the social security of November an occasional escort rides on %s: %s', (day, ok) => {
  // Every expiry date lies far ahead, so none of them decides the outcome on the days tested.
  const vence = Object.fromEntries(Object.keys(VENCES).map((key) => [key, '2028-01-01']));
  const escolta = { _id: 'a', vence, planilla_mes: '2026-11', antecedentes_fecha: '2026-12-01' } as EscoltaExterno;
  // 15:00 UTC is 10:00 in Colombia, so the day is the same in both.
  expect(requisitosDe(escolta, Date.parse(`${day}T15:00:00Z`)).ok).toBe(ok);
});

it('an order edited on the road keeps links, acceptance and passing times; only somebody new gets a link', async () => {
  const { office, orden, phone, path, relevo } = await programar();
  await iniciar(phone);
  await phone.at([{ lat: 3.2607, lng: -76.5394, at: minutesAgo(1) }]);
  const before = (await office.get(path)).body.item;
  // The new point pushes Jamundí from index 0 to 1, and its passing time must move along with it.
  expect((await office.put(path, { ...orden, puntos: ['Peaje', ...orden.puntos] })).body.enlaces).toBeUndefined();
  const { item } = (await office.get(path)).body;
  expect([item.escoltas, item.puntos[1].pasado_at]).toEqual([before.escoltas, before.puntos[0].pasado_at]);
  // Two links, not one: once somebody is new, the answer lists everybody who rides.
  expect((await office.put(path, { ...orden, escoltas: [...orden.escoltas, relevo] })).body.enlaces).toHaveLength(2);
});

it('an alarm that was attended comes back only with a new cause', async () => {
  const { office, phone, _id, path } = await programar({ temperatura: { activo: true, min: -20, max: -15 } });
  await iniciar(phone);
  // Refused, because the service has already started, so the alarm about the missing checklist
  // stays.
  await phone.send('preoperativo');
  const alarmas = async (): Promise<{ _id: string; tipo: string }[]> =>
    (await office.get('/escoltas/tablero')).body.alarmas.filter(({ servicio_id }: { servicio_id: string }) => servicio_id === _id);
  await phone.send('reporte', { tipo: 'temperatura', valor: -12.5, fotos: [] });
  await phone.send('reporte', { tipo: 'panico' });
  expect((await alarmas()).map(({ tipo }) => tipo)).toEqual(['panico', 'temperatura', 'preoperativo']);
  for (const { _id: id } of await alarmas()) await office.post(`/escoltas/alarmas/${id}/atender`, { nota: 'Se llamó' });
  expect(await alarmas()).toEqual([]);
  // Another value makes another report and so a new cause; -12.5 again would count as a repeat.
  // The checklist is still missing, but its attended alarm doesn't come back.
  await phone.send('reporte', { tipo: 'temperatura', valor: -12, fotos: [] });
  expect(await alarmas()).toHaveLength(1);
  expect((await office.get(path)).body.alarmas.map(({ abierta }: { abierta: boolean }) => abierta)).toEqual([true, false, false, false]);
});

it('the client follows and rates by links that end, and learns nothing of money', async () => {
  const { office, path, phone, numero } = await programar({ valor_cliente: 987_654, correos_informe: 'cliente@correo.example' });
  const anyone = new Caller(demo.url);
  await iniciar(phone);
  await phone.send('reporte', { tipo: 'gasto', valor: 123_456, fotos: [FOTO] });
  await office.post(`${path}/nota`, { texto: 'Ojo con el cliente' });
  await office.post(`${path}/enlace-cliente`, { activo: true });
  const t = tokenOf((await office.get(path)).body.item.enlace_seguimiento);
  const seen = await anyone.get(`/public/escolta/seguimiento?t=${t}`);
  expect(seen.body.reportes.map(({ titulo }: { titulo: string }) => titulo)).toEqual(['Inicio del servicio']);
  // The escort's own view is checked too: neither the client's price nor the amount of the expense
  // may show there.
  expect(JSON.stringify([seen.body, await phone.see()])).not.toMatch(/987654|123456|enlace|token/);
  await office.post(`${path}/enlace-cliente`, { activo: false });
  // A link that was switched off answers 410, one that never existed 404.
  const statuses = [t, 'inventado', ''].map(async (token) => (await anyone.get(`/public/escolta/seguimiento?t=${token}`)).status);
  expect(await Promise.all(statuses)).toEqual([410, 404, 404]);

  await phone.send('final', { nombre: 'Luz', documento: '1', firma: FOTO });
  expect((await office.post(`${path}/informe`, { correos: '' })).status).toBe(409);
  await office.post(`${path}/aprobar`, { aprobar: true });
  // With no address given, the report goes to the one in `correos_informe`.
  expect((await office.post(`${path}/informe`, { correos: '' })).body).toEqual({ enviados: 1 });
  const mail = demo.world.outbox.all().findLast(({ to }) => to === 'cliente@correo.example');
  expect(mail?.subject).toContain(numero);
  const rating = { t: tokenOf(mail?.link ?? ''), estrellas: 2, comentario: '' };
  const answers = [rating, rating, { ...rating, estrellas: 5 }];
  const given: number[] = [];
  // One after another, since the answers depend on order: the same rating again is accepted, a
  // different one is refused.
  for (const answer of answers) given.push((await anyone.post('/public/escolta/calificar', answer)).status);
  expect([given, (await anyone.get(`/public/escolta/calificar?t=${rating.t}`)).body.ya]).toEqual([[200, 200, 409], true]);
});

// Coordinates count only if the part after the bar can be read as such; otherwise the whole line
// is the name. In a map link the `!3d…!4d…` pair wins over the one after `@`, and a link without
// coordinates stays as it is. `Punto 2` takes its number from the second argument.
it.each([
  ['Peaje | 3.76, -76.66', { nombre: 'Peaje', lat: 3.76, lng: -76.66 }],
  ['Peaje Loboguerrero', { nombre: 'Peaje Loboguerrero' }],
  ['Peaje | cerca del río', { nombre: 'Peaje | cerca del río' }],
  ['https://maps.example/place/Peaje+Dagua/@3.6,-76.6,15z/data=!3d3.65!4d-76.68', { nombre: 'Peaje Dagua', lat: 3.65, lng: -76.68 }],
  ['https://maps.example/?q=3.5,-76.5', { nombre: 'Punto 2', lat: 3.5, lng: -76.5 }],
  ['https://maps.example/corto', { nombre: 'https://maps.example/corto' }],
])('reads a control point: %s', (line, punto) => {
  expect(leerPunto(line, 2)).toEqual(punto);
});
