/*
 * Checks the answer deadline on its own, then drives a running demo over HTTP as an outsider, as
 * staff and as a coordinator. A complaint is mostly filed through the public route and picked up
 * again on the staff side by its number. Every test starts and closes its own demo, so filings and
 * used-up links don't reach the next one. Within a test the names differ, because an identical
 * filing gives back the number it already has.
 */
import { ENLACES } from '../../company/pqrs';
import { plazoPqrs } from '../../company/plazo-pqrs';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

/**
 * The document has dots on purpose: the lookup further down sends 1234567 and must still find it.
 */
const QUEJA = {
  tipo: 'queja',
  relacion: 'cliente',
  nombre: 'Ana D’Angelo',
  descripcion: 'El guarda no abrió la puerta.',
  responder_por: 'telefono',
  telefono: '315 555 0101',
  documento: '1.234.567',
  autoriza_datos: true,
};

// The day of filing is the one in Colombia, and counting starts on the next working day. In the
// first case it is Friday 13 November, 18:30 there; Monday 16 is a holiday, so Tuesday 17 is day
// one and 7 December is day fifteen. In the second case it is still 1 December there; taken as the
// 2nd, the answer would fall a day later.
it.each([
  ['Friday evening, before a Monday that is a holiday', '2026-11-13T23:30:00.000Z', '2026-12-07T23:59:59-05:00'],
  ['still the day before in Colombia', '2026-12-02T03:00:00.000Z', '2026-12-23T23:59:59-05:00'],
  ['over Christmas and New Year', '2026-12-24T15:00:00.000Z', '2027-01-19T23:59:59-05:00'],
])('has fifteen working days for an answer: %s', (_, filed, until) => {
  // Compared as instants, so the offset in which the deadline is written doesn't matter.
  expect(Date.parse(plazoPqrs(filed))).toBe(Date.parse(until));
});

describe('PQRS', () => {
  let demo: RunningDemo;
  let outside: Caller;
  let staff: Caller;
  beforeEach(async () => {
    demo = await startDemo({ employees: 60 });
    outside = new Caller(demo.url);
    staff = callerFor(demo);
  });
  afterEach(() => demo.close());

  const filed = async (change: object = {}): Promise<string> => (await outside.post('/public/pqrs', { ...QUEJA, ...change })).body.radicado;
  // Takes the first hit, which relies on a full number matching one PQRS only.
  const onDesk = async (radicado: string) => (await staff.get(`/pqrs?search=${radicado}`)).body.items[0];

  it('files the same complaint once, and finds it by number and document however it is written', async () => {
    // The spy still lets the event through; it only keeps count of the calls.
    const events = vi.spyOn(demo.world.events, 'emit');
    const radicado = await filed();
    // The second filing has been answered before the calls are compared, so a single event shows
    // that the repeat announced nothing.
    expect([await filed(), events.mock.calls]).toEqual([radicado, [['pqrs:changed']]]);
    expect(await filed({ nombre: 'Ana Gil' })).not.toBe(radicado);

    const found = await outside.post('/public/pqrs/consulta', { radicado: radicado.toLowerCase(), documento: '1234567' });
    // The exact list of keys matters: the public answer carries neither the name nor the
    // description or phone.
    expect(Object.keys(found.body.item)).toEqual(['radicado', 'tipo', 'estado', 'estado_label', 'created_at', 'vence']);
    expect([found.body.item.tipo, found.body.item.estado]).toEqual(['Queja', 'recibida']);
    expect(await onDesk(radicado)).toMatchObject({ origen: 'web', area: 'operaciones', vencida: false });
  });

  it('says what is wrong with a filing, and keeps a PQRS without document to itself', async () => {
    const refused = await outside.post('/public/pqrs', { ...QUEJA, telefono: '12' });
    expect([refused.status, refused.body.detail.detalle]).toEqual([400, [expect.stringContaining('Revise el teléfono')]]);
    const radicado = await filed({ documento: '' });
    // A lone dot is tried as well, because dots don't count in a document and it would otherwise
    // equal the empty one.
    for (const documento of ['', '.']) expect((await outside.post('/public/pqrs/consulta', { radicado, documento })).status).toBe(404);
  });

  it('moves with its answer, unless the save names a state or takes the answer back', async () => {
    const { _id, area } = await onDesk(await filed({ nombre: 'Eva Gil' }));
    // Sends the area and an empty tema each time, so that only the change under test differs.
    const save = async (change: object) => (await staff.put(`/pqrs/${_id}`, { area, tema: '', ...change })).body.item;
    expect(await save({})).toMatchObject({ estado: 'recibida' });
    expect(await save({ respuesta: 'Lo revisamos.' })).toMatchObject({
      estado: 'respondida',
      respondida_por: expect.stringContaining(' '),
    });
    expect(await save({ respuesta: 'Lo seguimos revisando.', estado: 'en_tramite' })).toMatchObject({ estado: 'en_tramite' });
    // Taking the answer back clears its date too, but the state stays where the previous save put
    // it.
    expect(await save({ respuesta: '' })).toMatchObject({ estado: 'en_tramite', respuesta: null, respondida_en: null });
  });

  it('shows each coordinator the cost centres assigned to him, and lets nothing out of them', async () => {
    const [one, other] = demo.world.company.centrosCosto.all().map(({ _id }) => _id);
    const coordinator = callerFor(demo, ({ cedula }) => cedula === '94512873');
    const mine = await onDesk(await filed({ nombre: 'Uno', centro_costo_id: one }));
    const theirs = await onDesk(await filed({ nombre: 'Dos', centro_costo_id: other }));
    const nobodys = await onDesk(await filed({ nombre: 'Tres' }));
    // What lies outside his centres answers 404 and not 403, as if it didn't exist. The same goes
    // for a PQRS without a centre.
    expect([(await coordinator.get(`/pqrs/${mine._id}`)).status, (await coordinator.get(`/pqrs/${theirs._id}`)).status]).toEqual([
      200, 404,
    ]);
    expect((await coordinator.post(`/pqrs/${nobodys._id}/encuesta-enlace`)).status).toBe(404);
    const { items, total } = (await coordinator.get('/pqrs?limit=500')).body;
    // The overdue ones are taken out before adding up, since each of them is already counted under
    // its state.
    const { vencidas, ...porEstado } = (await coordinator.get('/pqrs/resumen')).body as Record<string, number>;
    expect(new Set(items.map(({ centro_costo_id }: { centro_costo_id: string }) => centro_costo_id))).toEqual(new Set([one]));
    expect(Object.values(porEstado).reduce((sum, count) => sum + count)).toBe(total);
    expect((await coordinator.get('/pqrs?vencidas=true')).body.total).toBe(vencidas);

    // He may open this one, but moving it to another centre would take it out of his reach.
    expect((await coordinator.put(`/pqrs/${mine._id}`, { centro_costo_id: other })).status).toBe(403);
    const desk = { ...QUEJA, origen: 'telefono' };
    expect((await coordinator.post('/pqrs', desk)).status).toBe(403);
    expect((await coordinator.post('/pqrs', { ...desk, centro_costo_id: one })).status).toBe(200);
    expect((await staff.post('/pqrs', desk)).status).toBe(200);
  });

  it('rates through the newest link, once', async () => {
    const { _id } = await onDesk(await filed({ nombre: 'Luz Gil' }));
    const ask = async (): Promise<string> => (await staff.post(`/pqrs/${_id}/encuesta-enlace`)).body.url.split('/').at(-1);
    // The two requests run one after the other, so the second link is surely the newer one.
    const [old, token] = [await ask(), await ask()];
    const status = async (one: string): Promise<number> => (await outside.get(`/public/pqrs/encuesta/${one}`)).status;
    // A replaced link answers 410, the current one 200 and an unknown one 404.
    expect([await status(old), await status(token), await status('x'.repeat(32))]).toEqual([410, 200, 404]);
    const rating = { calificacion: 4, comentario: 'Bien' };
    // A refused rating doesn't use up the link: the valid one right after it still goes through.
    expect((await outside.post(`/public/pqrs/encuesta/${token}`, { calificacion: 6 })).status).toBe(400);
    // The answer got lost on its way, and the phone sends it again.
    for (const again of [rating, rating]) expect((await outside.post(`/public/pqrs/encuesta/${token}`, again)).status).toBe(200);
    // Only the same rating may be repeated; a different one on a used link is a conflict.
    expect((await outside.post(`/public/pqrs/encuesta/${token}`, { calificacion: 1 })).status).toBe(409);
    expect([await status(old), await status(token)]).toEqual([410, 409]);
    expect((await staff.get(`/pqrs/${_id}`)).body.item).toMatchObject({ satisfaccion: 4, encuesta_comentario: 'Bien' });
    expect((await staff.post(`/pqrs/${_id}/encuesta-enlace`)).status).toBe(409);
    // The fixed sample links stand for the same three cases, in this order: open, replaced and
    // already used.
    expect(await Promise.all(Object.values(ENLACES).map(status))).toEqual([200, 410, 409]);
  });

  it('stops whoever tries out documents', async () => {
    const tries = [];
    // One request at a time, with documents 0 to 11. Only the last status is checked, so the limit
    // may lie anywhere below twelve.
    for (let documento = 0; documento < 12; documento++)
      tries.push((await outside.post('/public/pqrs/consulta', { radicado: 'PQRS-2026-00001', documento: String(documento) })).status);
    expect(tries.at(-1)).toBe(429);
  });
});
