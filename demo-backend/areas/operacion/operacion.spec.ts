/*
 * Drives the operations area of a running demo over its routes, with callers that hold just the
 * permissions named. One demo serves the whole file, so cases, reports and settings left by one
 * test are still there for the next, and the tests run in order. Where no route gives the needed
 * state, a test reaches into demo.world: it changes a record directly, or sets off a report
 * through the control actions. The results are then read back through the routes, through the
 * action history or through the outbox.
 */
import type { CasoOperacion } from '@pages/operacion/caso-operacion';
import type { Novedad } from '@shared/casos/novedad';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { avisarVencidos, casoPorReporte } from './casos';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

const UNA_FOTO = 'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

it('a case runs from its number to its end, and what came too late is refused', async () => {
  const central = callerFor(demo, ['operacion.read', 'operacion.update']);
  // Taken before the request, so the measured span is a little over 24 hours; rounding takes that
  // off again.
  const before = Date.now();
  // A severity alone is not enough: without a titulo the case is refused.
  expect((await central.post('/operacion/casos', { severidad: 'alta' })).status).toBe(400);
  // With plazo null the server sets the deadline itself, from the severity.
  const { item, numero } = (await central.post('/operacion/casos', { titulo: 'Portón trabado', severidad: 'critica', plazo: null })).body;
  expect(numero).toMatch(/^OP-\d{4}-\d{4}$/);
  expect([item.estado, item.vencido]).toEqual(['abierto', false]);
  // 24 hours for the gravest.
  expect(Math.round((Date.parse(item.plazo) - before) / 3_600_000)).toBe(24);

  const path = `/operacion/casos/${item._id}`;
  // Who answers for it has been deleted since: the case goes on.
  demo.world.company.casosOperacion.update(item._id, { responsable_id: 'gone' });
  // An unknown person is refused, while 'gone', just as unknown but already on the case, passes
  // below: what a case already holds may be sent back unchanged.
  expect((await central.post(`${path}/accion`, { responsable_id: 'unknown', texto: 'Voy' })).status).toBe(400);
  const { url } = (await central.post(`${path}/adjunto`, { data: UNA_FOTO })).body;
  // The severity is the one it has and the text is blank, so nothing would change, and an empty
  // action is refused.
  expect((await central.post(`${path}/accion`, { severidad: 'critica', texto: ' ' })).status).toBe(400);
  await central.post(`${path}/accion`, { responsable_id: 'gone', severidad: 'alta', texto: 'Va el técnico', adjuntos: [url] });
  const closing = { causa: 'Solucionado en sitio', texto: 'Se engrasó el riel', cliente_informado: true };
  const statuses = [];
  // One body serves all four requests, and they must go one after another: the first closes the
  // case, and the other three meet a closed one and get 409.
  for (const step of ['cerrar', 'cerrar', 'accion', 'adjunto'])
    statuses.push((await central.post(`${path}/${step}`, { ...closing, data: UNA_FOTO })).status);
  expect(statuses).toEqual([200, 409, 409, 409]);
  // Naming an open state is the one thing a closed case still takes: it reopens and its cierre
  // goes back to null.
  await central.post(`${path}/accion`, { estado: 'en_gestion' });

  const { body } = await central.get(path);
  expect([body.item.estado, body.item.cierre]).toEqual(['en_gestion', null]);
  // The refused requests left no entry. A changed severity is told on a line of its own under the
  // text that was typed.
  expect(body.item.acciones.map(({ tipo, texto }: { tipo: string; texto: string }) => `${tipo}: ${texto}`)).toEqual([
    'creado: Caso abierto.',
    'gestion: Va el técnico\nSeveridad: alta',
    'cierre: Se engrasó el riel',
    'reapertura: Caso reabierto.',
  ]);
});

it('serious reports open one case each, as far as the settings say so, and tell who reported', async () => {
  const { company } = demo.world;
  const office = callerFor(demo, ['operacion.read', 'operacion.config']);
  // Runs a control action with no data, so the report takes its default text, site and guard.
  const report = (what: string) => demo.world.control.act(what, {}) as { item: Novedad; caso: CasoOperacion | null };
  const { item: grave, caso } = report('novedad-grave');
  // Asking again for the case of the same report must find the one already opened, not open a
  // second.
  expect([caso?.estado, caso?.severidad, casoPorReporte(demo.world, 'novedad', grave)?._id]).toEqual(['abierto', 'alta', caso?._id]);
  expect((await office.get(`/operacion/casos/${caso?._id}`)).body.origen.reportante_legacy_hint.nombre).toMatch(/^\p{Lu}\p{Ll}+ /u);
  // A report without severity is not serious, so it yields null even while serious ones open
  // cases.
  expect(casoPorReporte(demo.world, 'novedad', company.novedades.add({ severidad: null }))).toBeNull();

  const { config } = (await office.get('/operacion/config')).body;
  // A negative number of hours is refused, and the next request starts again from the settings
  // read above.
  expect((await office.put('/operacion/config', { ...config, plazo_horas: { alta: -1 } })).status).toBe(400);
  await office.put('/operacion/config', { ...config, auto_graves: false });
  // The two switches are independent: with auto_graves off a serious report gets no case, while an
  // incident still opens one.
  expect([report('novedad-grave').caso, report('incidencia').caso?.origen]).toEqual([null, 'incidencia']);
});

it('an incident and its case end each by itself, and each tells the other', async () => {
  const office = callerFor(demo, ['operacion.read', 'operacion.update', 'operacion.config', 'incidencias.read', 'incidencias.update']);
  const { config } = (await office.get('/operacion/config')).body;
  await office.put('/operacion/config', { ...config, auto_incidencias: true });
  // Files an incident and gives the paths of both records, so that each can be closed through its
  // own route.
  const abrir = () => {
    const { item, caso } = demo.world.control.act('incidencia', {}) as { item: Novedad; caso: CasoOperacion };
    return { incidencia: `/incidencias/${item._id}`, caso: `/operacion/casos/${caso._id}` };
  };
  // Two pairs are needed, since one is closed from the side of the case and the other from the
  // side of the incident.
  const [uno, otro] = [abrir(), abrir()];
  await office.post(`${uno.caso}/cerrar`, { causa: 'Falsa alarma', texto: 'Era el gato' });
  // The incident stays 'abierta' after its case is closed; it just gains a reply with the number
  // of the case and the closing text.
  const { item } = (await office.get(uno.incidencia)).body;
  expect([item.estado, item.respuestas_historial.at(-1).texto]).toEqual([
    'abierta',
    expect.stringMatching(/^Se cerró el caso OP-\d{4}-\d{4}: Era el gato$/),
  ]);
  await office.post(`${otro.incidencia}/respuestas`, { texto: 'Voy' });
  await office.post(`${otro.incidencia}/cerrar`, { comentario: 'Todo en orden' });
  // The other way round, the case stays 'abierto' and the comment that closed the incident becomes
  // its last action.
  const { estado, acciones } = (await office.get(otro.caso)).body.item;
  expect([estado, acciones.at(-1).texto]).toEqual(['abierto', 'Se cerró la incidencia que abrió este caso: Todo en orden']);
});

it('lists are chosen by state, person and deadline; a mail tells once that a case is late', async () => {
  const { company, outbox } = demo.world;
  const central = callerFor(demo, ['operacion.read', 'operacion.update']);
  const list = async (query: string): Promise<{ estado: string; vencido: boolean }[]> =>
    (await central.get(`/operacion/casos?${query}`)).body.items;
  const late = await list('vencidos=1');
  // Needed before the next check, because every() is true of an empty list and would prove
  // nothing.
  expect(late.length).toBeGreaterThan(0);
  expect(late.every(({ estado, vencido }) => vencido && estado !== 'cerrado')).toBe(true);
  // Comparing sets asks for both states to be present and for no third one, whatever the number of
  // cases.
  expect(new Set((await list('estado=activos')).map(({ estado }) => estado))).toEqual(new Set(['abierto', 'en_gestion']));
  // 'yo' stands for the caller, who answers for no case here, so an empty list shows that the
  // filter is applied.
  expect(await list('responsable=yo')).toEqual([]);
  // Called twice on purpose: the second round must add no mail, so the outbox holds one for each
  // late case and not two.
  avisarVencidos(demo.world);
  avisarVencidos(demo.world);
  expect(outbox.all().filter(({ subject }) => subject?.startsWith('Caso vencido'))).toHaveLength(late.length);
  // Everybody may name a site, but only some see the cases.
  const guest = callerFor(demo, []);
  expect([(await guest.get('/operacion/puestos')).status, (await guest.get('/operacion/casos')).status]).toEqual([200, 403]);
  expect(company.casosOperacion.size).toBeGreaterThan(100);
});

it('findings open a case of the form’s category; what is missing or no longer asked is refused', async () => {
  const office = callerFor(demo, ['operacion.read', 'operacion.update', 'operacion.config']);
  // A question as the form's editor sends it, without a clave. An empty alerta_si means that no
  // answer to it raises an alert.
  const campo = (etiqueta: string, tipo: string, alerta_si = '') => ({ etiqueta, tipo, alerta_si, requerido: true });
  const campos = [campo('¿Cerrado?', 'si_no', 'No'), campo('Extintores', 'numero', '<2'), campo('Foto', 'foto')];
  const diseno = {
    nombre: 'Ronda',
    categoria: 'Emergencia',
    aplica: 'todos',
    periodicidad: 'diaria',
    veces: 1,
    crea_caso: true,
    activo: true,
  };
  const { item: form } = (await office.post('/operacion/formularios', { ...diseno, campos })).body;
  // The server hands out the keys in the order of the questions.
  expect(form.campos.map(({ clave }: { clave: string }) => clave)).toEqual(['p1', 'p2', 'p3']);

  const path = `/operacion/formularios/${form._id}`;
  const un_id = (await office.get(`${path}/puestos`)).body.items[0]._id;
  // Reads how many answers count as done for this form; it asks anew on each call, so it can be
  // compared before and after.
  const pending = async () => {
    const { items } = (await office.get('/operacion/formularios/pendientes')).body;
    return items.find(({ formulario_id }: { formulario_id: string }) => formulario_id === form._id).cumplen;
  };
  // p2 and p3 are required and missing, so the answer is refused. The array is evaluated from left
  // to right, so the count is read after the refusal and is still 0.
  expect([(await office.post(`${path}/responder`, { un_id, valores: { p1: 'No' } })).status, await pending()]).toEqual([400, 0]);
  // p1 matches its rule 'No', and 1 is below 2, so both raise an alert. The photo has no rule, and
  // 'otra' is no question of this form.
  const valores = { p1: 'No', p2: 1, p3: [UNA_FOTO], otra: 'x' };
  const answer = (await office.post(`${path}/responder`, { un_id, valores })).body;
  expect([answer.alertas, await pending()]).toEqual([['¿Cerrado?: No', 'Extintores: 1'], 1]);
  const { item, origen } = (await office.get(`/operacion/casos/${answer.caso_id}`)).body;
  // The photo sent as data comes back as an address, and the value under the unknown key has been
  // dropped.
  expect([item.categoria, item.origen, origen.valores.p3[0], origen.valores.otra]).toEqual([
    ...['Emergencia', 'formulario', expect.stringMatching(/^http/), undefined],
  ]);

  // "Si" was meant by who wrote the rule, and its number is ten thousand.
  const reglas = [campo('¿Fuga?', 'si_no', 'si'), campo('Medidor', 'numero', '>10.000')];
  const { item: otro } = (await office.post('/operacion/formularios', { ...diseno, campos: reglas })).body;
  const hallazgos = async (p1: string, p2: number) =>
    (await office.post(`/operacion/formularios/${otro._id}/responder`, { un_id, valores: { p1, p2 } })).body.alertas;
  // Each call breaks one rule. 'si' matches 'Sí' despite capital and accent. Were '>10.000' read
  // as ten, 9000 would raise an alert too; read as ten thousand, it takes 10001 to do so.
  expect([await hallazgos('Sí', 9000), await hallazgos('No', 10_001)]).toEqual([['¿Fuga?: Sí'], ['Medidor: 10001']]);

  // The key of a question that is gone stays its own, and an answer keeps the questions that it was given to.
  const changed = (await office.put(path, { ...form, campos: [form.campos[0], campo('Otra', 'texto')], activo: false })).body.item;
  // p2 and p3 are gone, yet the new question gets p4 and not the free p2, under which older
  // answers hold a number.
  expect(changed.campos.map(({ clave }: { clave: string }) => clave)).toEqual(['p1', 'p4']);
  // The form was saved with activo false, and an inactive form takes no more answers.
  expect((await office.post(`${path}/responder`, { un_id, valores })).status).toBe(409);
  const [respuesta] = (await office.get(`/operacion/respuestas?formulario_id=${form._id}`)).body.items;
  // The answer has its own copy of the question, reduced to key, label and type: the alert rule is
  // not part of it.
  expect(respuesta.campos[1]).toEqual({ clave: 'p2', etiqueta: 'Extintores', tipo: 'numero' });
});

it('a year’s figures add up, and a plan measures its site', async () => {
  const office = callerFor(demo, ['operacion.read', 'operacion.update']);
  const { novedades, meses } = (await office.get('/operacion/analisis')).body;
  const sum = (list: { n: number }[]): number => list.reduce((total, { n }) => total + n, 0);
  // Each report falls into one hour, one weekday and one type, so every breakdown must add up to
  // the same total; a report dropped from one of them would show here.
  expect([sum(novedades.por_hora), sum(novedades.por_dia_semana), sum(novedades.por_tipo)]).toEqual(Array(3).fill(novedades.total));
  expect(meses).toHaveLength(12);
  const [{ un_id }] = (await office.get('/operacion/puestos')).body.items.map(({ _id }: { _id: string }) => ({ un_id: _id }));
  // A plan of no rounds a day is refused.
  expect((await office.put(`/operacion/rondas-plan/${un_id}`, { rondas_dia: 0, puntos_pct: 90 })).status).toBe(400);
  await office.put(`/operacion/rondas-plan/${un_id}`, { rondas_dia: 2, puntos_pct: 90, franjas: '22:00' });
  const { items } = (await office.get('/operacion/cobertura?desde=2026-01-01&hasta=2026-01-07')).body;
  // Both ends of the range count: 1 to 7 January are seven days, and two rounds a day make 14.
  expect(items.find((fila: { un_id: string }) => fila.un_id === un_id).esperadas).toBe(14);
});
