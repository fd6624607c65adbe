/*
 * Tests the equipment register, its requests, field reports and code lists through the calls a
 * client would make. One demo is started for all tests and reset before each, so no test builds on
 * what another left behind. The helpers install assets on sites without equipment, open requests
 * and move them through their states; where an answer doesn't tell enough, the stored record is
 * read directly from the demo's company.
 */
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let admin: Caller;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
beforeEach(async () => {
  await demo.reset();
  admin = callerFor(demo);
});
afterAll(() => demo.close());

/**
 * Looked up on each call, so no test holds on to a company from before a reset.
 */
const company = () => demo.world.company;
/**
 * The stored record, where baja can be seen and the computed cycle is missing.
 */
const medio = (id: string) => company().mediosTecnologicos.need(id);
/** Two sites that nobody has equipped yet. */
const sites = (): string[] => {
  // Retired assets take a site too, so the free ones have no old codes or history that could
  // disturb a count.
  const taken = new Set(
    company()
      .mediosTecnologicos.all()
      .map(({ un_id }) => un_id),
  );
  const free = company().unidades.filter(({ _id }) => !taken.has(_id));
  return free.map(({ _id }) => _id);
};
/**
 * Midnight in Colombia, which is 05:00 UTC, in the form that cicloDe writes. A negative number
 * gives a day to come: daysAgo(-5) lies five days ahead.
 */
const daysAgo = (days: number): string => `${todayInColombia(Date.now() - days * 86_400_000)}T05:00:00.000Z`;
/**
 * Checks that the asset was taken, so that a test fails here and not later on. Comparing the code
 * along with the status shows the reason of a refusal in the failure message.
 */
const install = async (un_id: string, more: object = {}): Promise<string> => {
  const { status, body } = await admin.post('/medios-tecnologicos', { un_id, sistema: 'cctv', tipo_elemento: 'camara_domo', ...more });
  expect([status, body.code]).toEqual([200, undefined]);
  return body.item._id as string;
};
/**
 * Doesn't check the status: a refused request gives undefined, and tests of refusals call the
 * route themselves.
 */
const order = async (un_id: string, lineas: object[], more: object = {}) =>
  (await admin.post('/mt-requerimientos', { un_id, lineas, ...more })).body.item;
const move = (id: string, estado: string, more: object = {}) => admin.send('PATCH', `/mt-requerimientos/${id}/estado`, { estado, ...more });
/**
 * Goes through 'en_proceso' because a pending request can't be finished directly; the repair test
 * below checks that refusal.
 */
const finish = async (id: string) => {
  await move(id, 'en_proceso');
  await move(id, 'finalizado');
};

it('shows every state, and preventives overdue, due today, tomorrow and later', async () => {
  const { estados_equipo, estados_requerimiento } = (await admin.get('/mt-catalogo')).body;
  const codes = (list: { code: string }[]): string[] => list.map(({ code }) => code).sort();
  const medios = (await admin.get('/medios-tecnologicos')).body.items;
  const requerimientos = (await admin.get('/mt-requerimientos')).body.items;
  expect([medios.length > 60, requerimientos.length > 60]).toEqual([true, true]);
  // Equal in both directions: each state of the catalogue occurs in the data, and the data has no
  // state outside it.
  expect([...new Set(medios.map(({ estado }: { estado: string }) => estado))].sort()).toEqual(codes(estados_equipo));
  expect([...new Set(requerimientos.map(({ estado }: { estado: string }) => estado))].sort()).toEqual(codes(estados_requerimiento));
  const sinActa = requerimientos.filter((one: { estado: string; acta_url: string | null }) => one.estado === 'cerrado' && !one.acta_url);
  expect(sinActa).toHaveLength(1);
  const preventivos = (await admin.get('/mt-requerimientos/preventivos-pendientes?dias=15')).body.items;
  const dias = preventivos.map((one: { dias_para_mantenimiento: number }) => one.dias_para_mantenimiento);
  // The first and last entries are taken as the most overdue and the farthest off, so this also
  // needs the list to come sorted by days.
  expect([dias[0] < 0, dias.includes(0), dias.includes(1), dias.at(-1) > 1]).toEqual([true, true, true, true]);
});

it('counts the days of a cycle from the last work, the installation or the entry; card and filter agree', async () => {
  const [un_id] = sites() as [string];
  const cycle = { mantenimiento_intervalo_dias: 30 };
  // Installed 30 days ago with a cycle of 30 it is due today, 0 days. The next one, installed 31
  // days ago, is at -1. 'NUEVO' has no installation date and counts from its entry, which leaves
  // the full 30.
  await install(un_id, { codigo: 'HOY', ...cycle, fecha_instalacion: daysAgo(30) });
  await install(un_id, { codigo: 'AYER', ...cycle, fecha_instalacion: daysAgo(31) });
  await install(un_id, { codigo: 'NUEVO', ...cycle });
  await install(un_id, { codigo: 'SIN' });
  const { items } = (await admin.get(`/medios-tecnologicos/por-un/${un_id}`)).body;
  expect(items.map((one: Record<string, unknown>) => [one['codigo'], one['dias_para_mantenimiento'], one['nivel_mantenimiento']])).toEqual([
    ['HOY', 0, 'rojo'],
    ['AYER', -1, 'rojo'],
    ['NUEVO', 30, 'ok'],
    ['SIN', null, 'sin_ciclo'],
  ]);
  const { total } = (await admin.get('/medios-tecnologicos?vencidos=1')).body;
  // The card counts stored assets with estaVencido while the list filters assets already read, so
  // the two could drift apart. 'AYER' makes sure that there is at least one to count.
  expect((await admin.get('/medios-tecnologicos/kpis')).body.vencidos).toBe(total);
});

it('follows a repair from the report to its acta', async () => {
  const [un_id] = sites() as [string];
  // Starts as 'con_falla', so that the change to 'operativo' on closing can be seen. With 90 days
  // since an installation 100 days ago, it is also 10 days overdue.
  const id = await install(un_id, {
    codigo: 'CAM-01',
    estado: 'con_falla',
    mantenimiento_intervalo_dias: 90,
    fecha_instalacion: daysAgo(100),
  });
  const { codigo } = company().unidades.need(un_id);
  // The action finds the site by its codigo, not by its _id.
  const reporte = (await admin.post('/demo/actions/reporte-medios', { un: codigo, descripcion: 'No graba' })).body.item;
  // The same asset is chosen twice on purpose: the request must still come out with a single line.
  const open = () => admin.post(`/mt-reportes-campo/${reporte._id}/generar-requerimiento`, { medio_ids: [id, id], tecnico_nombre: 'Ana' });
  const { item } = (await open()).body;
  expect(item).toMatchObject({ estado: 'pendiente', origen: 'reporte_campo', tecnico_nombre: 'Ana', lineas: [{ medio_codigo: 'CAM-01' }] });
  expect(item.descripcion).toContain('No graba');
  // Two people at once don't open two.
  expect((await open()).status).toBe(409);
  expect(
    (await admin.send('PATCH', `/mt-reportes-campo/${reporte._id}/gestionar`, { estado: 'descartado', nota_gestion: 'x' })).status,
  ).toBe(409);

  // Straight from 'pendiente' to 'finalizado' is refused and leaves the state as it was, so finish
  // can still take both steps.
  expect((await move(item._id, 'finalizado')).body.code).toBe('estado_invalido');
  await finish(item._id);
  const close = () => admin.post(`/mt-requerimientos/${item._id}/cerrar`);
  // A request can't be closed while a line has no result, and the refusal names the equipment by
  // label and code.
  expect((await close()).body).toMatchObject({ code: 'lineas_sin_resultado', detail: { equipos: ['Cámara domo CAM-01'] } });
  const edit = (more: object) =>
    admin.put(`/mt-requerimientos/${item._id}`, { lineas: [{ medio_id: id, resultado: 'operativo' }], ...more });
  // The work is dated two days back to show that the asset takes over the day it was carried out,
  // not the day of closing.
  await edit({ fecha_ejecucion: daysAgo(2) });
  const { acta_url } = (await close()).body;
  // A PDF begins with these five characters, so a real document was stored and not just a name.
  expect(demo.world.files.read(acta_url).subarray(0, 5).toString()).toBe('%PDF-');
  expect(medio(id)).toMatchObject({ estado: 'operativo', ultimo_mantenimiento_fecha: daysAgo(2) });
  expect((await edit({})).body.code).toBe('requerimiento_cerrado');
  const { resumen, historial, reportes } = (await admin.get(`/medios-tecnologicos/${id}`)).body;
  expect([resumen, historial[0].linea.resultado, reportes[0].item.descripcion]).toEqual([
    { intervenciones: 1, reportes_campo: 1, abiertos: 0 },
    'operativo',
    'No graba',
  ]);
});

it('stays closed without an acta, which can be made later', async () => {
  vi.spyOn(console, 'error').mockReturnValue(undefined);
  const [un_id] = sites() as [string];
  const { _id } = await order(un_id, [{ medio_id: await install(un_id), resultado: 'operativo' }]);
  await finish(_id);
  // Only the first attempt to keep a file fails. The later call for the acta reaches the real
  // method again.
  vi.spyOn(demo.world.files, 'keep').mockImplementationOnce(() => {
    throw new Error('The disk is full');
  });
  const closed = await admin.post(`/mt-requerimientos/${_id}/cerrar`);
  // The failed file doesn't undo the closing: the answer is still 200 and 'cerrado', just without
  // an acta_url.
  expect([closed.status, closed.body.acta_url, closed.body.item.estado]).toEqual([200, undefined, 'cerrado']);
  expect((await admin.post(`/mt-requerimientos/${_id}/acta`)).body.acta_url).toContain('.pdf');
});

it('a retired asset frees its code, stays in its lines, and no closing brings it back', async () => {
  const [un_id, other] = sites() as [string, string];
  const id = await install(un_id, { codigo: 'CAM-01' });
  const { _id } = await order(un_id, [{ medio_id: id, resultado: 'con_falla' }]);
  // Differs in case, in a leading space and in the type of element, and is refused all the same: a
  // code is taken for the whole site.
  const taken = await admin.post('/medios-tecnologicos', { un_id, sistema: 'cctv', tipo_elemento: 'nvr', codigo: ' cam-01' });
  expect(taken.body.code).toBe('codigo_duplicado_en_sede');
  await admin.delete(`/medios-tecnologicos/${id}`);
  await install(un_id, { codigo: 'CAM-01' });
  // The line was there before the asset was retired, so it may still be edited.
  const kept = await admin.put(`/mt-requerimientos/${_id}`, { lineas: [{ medio_id: id, resultado: 'operativo' }] });
  expect([kept.status, idOf(kept.body.item.lineas[0].medio_id)]).toEqual([200, id]);
  // The request can't move to another site while its line holds an asset of the first.
  expect((await admin.put(`/mt-requerimientos/${_id}`, { un_id: other })).body.code).toBe('medio_de_otra_sede');
  await finish(_id);
  await admin.post(`/mt-requerimientos/${_id}/cerrar`);
  expect(medio(id)).toMatchObject({ baja: true, estado: 'operativo' });
  // The asset was 'operativo' from the beginning, so its state alone proves little. The missing
  // date shows that closing didn't write to it.
  expect(medio(id).ultimo_mantenimiento_fecha).toBeUndefined();
  expect((await admin.get(`/medios-tecnologicos/${id}`)).body.resumen.intervenciones).toBe(1);
});

it('an asset that went to another site stays in the work that was begun on it', async () => {
  const [un_id, other] = sites() as [string, string];
  const id = await install(un_id);
  const { _id } = await order(un_id, [{ medio_id: id }]);
  await admin.put(`/medios-tecnologicos/${id}`, { un_id: other });
  // An asset already in the request is accepted although it now belongs to another site; a new
  // request for the old site is refused with it.
  expect((await admin.put(`/mt-requerimientos/${_id}`, { lineas: [{ medio_id: id, resultado: 'operativo' }] })).status).toBe(200);
  expect((await admin.post('/mt-requerimientos', { un_id, lineas: [{ medio_id: id }] })).body.code).toBe('medio_de_otra_sede');
});

it('a move takes the day only where it schedules, and the reason only where it cancels', async () => {
  const [un_id] = sites() as [string];
  const { _id } = await order(un_id, [], { fecha_programada: daysAgo(-5) });
  // Sent with both moves below: starting the work must take only the note, cancelling must take
  // the reason as well.
  const stale = { fecha_programada: daysAgo(9), motivo_cancelacion: 'Nada', nota: 'Ya van' };
  const { item } = (await move(_id, 'en_proceso', stale)).body;
  expect([item.fecha_programada, item.motivo_cancelacion, item.eventos.at(-1).nota]).toEqual([daysAgo(-5), undefined, 'Ya van']);
  // A reason of spaces counts as none, and the request stays open for the next attempt.
  expect((await move(_id, 'cancelado', { motivo_cancelacion: ' ' })).status).toBe(422);
  expect((await move(_id, 'cancelado', stale)).body.item.motivo_cancelacion).toBe('Nada');
  // A cancelled request can't be opened again.
  expect((await move(_id, 'pendiente')).status).toBe(409);
});

it('takes a spreadsheet row by row', async () => {
  const [un_id] = sites() as [string];
  const fila = (codigo: string, more: object = {}) => ({ sistema: 'cctv', tipo_elemento: 'camara_domo', codigo, ...more });
  // Two rows are taken, the first 'A' and 'B'. The others fail in turn for a repeated code, an
  // interval above 3650, an element that 'cctv' doesn't have, a third party's asset without its
  // owner's name and an unknown system.
  const filas = [
    fila('A'),
    fila('A'),
    // Out of use, but in the template.
    fila('B', { tipo_elemento: 'dvr' }),
    fila('C', { mantenimiento_intervalo_dias: 4000 }),
    fila('', { tipo_elemento: 'sirena' }),
    fila('D', { propiedad: 'tercero' }),
    fila('', { sistema: 'nada' }),
  ];
  const { body } = await admin.post('/medios-tecnologicos/importar', { un_id, filas });
  expect([body.creados, body.fallidos]).toEqual([2, 5]);
  // Rows are numbered as in the sheet: the second 'A' has index 1 and is reported as row 3.
  expect(body.errores.map(({ fila: row, codigo }: { fila: number; codigo: string }) => [row, codigo])).toEqual([
    [3, 'A'],
    [5, 'C'],
    [6, ''],
    [7, 'D'],
    [8, ''],
  ]);
});

it('keeps elements in use and from the factory; who only reads changes nothing', async () => {
  const { elementos } = (await admin.get('/mt-catalogo?todos=1')).body;
  const propio = elementos.find(({ is_system }: { is_system: boolean }) => !is_system);
  const [un_id] = sites() as [string];
  await install(un_id, { sistema: propio.sistema, tipo_elemento: propio.code });
  expect((await admin.delete(`/mt-catalogo/elementos/${propio._id}`)).body.code).toBe('elemento_en_uso');
  expect((await admin.delete(`/mt-catalogo/elementos/${elementos[0]._id}`)).status).toBe(409);
  const { sistema, code, label } = propio;
  expect((await admin.post('/mt-catalogo/elementos', { sistema, code, label })).body.code).toBe('elemento_duplicado');

  const lector = callerFor(demo, ['medios.read']);
  expect((await lector.get('/medios-tecnologicos?limit=1')).status).toBe(200);
  // The bodies are empty and no request has the id 'x'. Getting 403 and not 422 or 404 shows that
  // the permission is checked before either.
  const tries = [
    lector.post('/medios-tecnologicos', {}),
    lector.post('/mt-requerimientos', {}),
    lector.post('/mt-catalogo/elementos', {}),
    lector.send('PATCH', '/mt-requerimientos/x/estado', {}),
    lector.delete('/mt-requerimientos/x'),
  ];
  expect((await Promise.all(tries)).map(({ status }) => status)).toEqual([403, 403, 403, 403, 403]);
});
