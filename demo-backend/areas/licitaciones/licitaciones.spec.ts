/*
 * Calls the tender and yearly-plan routes of the demo backend as a signed-in employee and compares
 * both the answers and the stored company data. One demo serves the whole run and is reset before
 * each test, so a test may change data freely and must not lean on what another one left. Emitted
 * events are caught in a list instead of being passed on, which lets a test count them. Where a
 * test needs a tender of a certain kind, it searches the demo data by condition and not by a fixed
 * id.
 */
import { abierta } from '@pages/licitaciones/licitacion';
import { ESTADOS_GESTION } from '../../company/licitaciones';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let marcela: Caller;
let told: (readonly [event: string, data?: unknown])[];
beforeAll(async () => {
  demo = await startDemo({ employees: 40 });
});
// The reset comes first, so the caller is looked up in the fresh data, and told is emptied after
// it, so a test starts without events from the setup.
beforeEach(async () => {
  await demo.reset();
  marcela = callerFor(demo, (one) => one.nombres === 'MARCELA');
  told = [];
  // The callback reads the variable told when an event comes, so it fills the array of the current
  // test.
  vi.spyOn(demo.world.events, 'emit').mockImplementation((event, data) => told.push([event, data]));
});
afterAll(() => demo.close());

const refused = async (answer: Promise<{ status: number; body: { detail?: string } }>) => {
  const { status, body } = await answer;
  return [status, body.detail];
};
const lista = async (query: string) => (await marcela.get(`/licitaciones?${query}`)).body;
const detalle = async (id: string) => (await marcela.get(`/licitaciones/${id}`)).body;

it('lists the soonest closing first, and one created by hand at once', async () => {
  // No closing date is sent, yet the tender must turn up under abiertas=1: one without a date
  // still counts as open.
  await marcela.post('/licitaciones', { fuente: 'manual', nombre: 'Invitación del puerto', precio_base: '1.200.000.000' });
  const { items, total } = await lista('abiertas=1');
  expect([items.length, total > 50]).toEqual([50, true]);
  const cierres = items.map(({ fecha_cierre }: { fecha_cierre: string }) => fecha_cierre);
  // ISO dates sort as plain text in time order, so a default sort is enough to compare with.
  expect(cierres).toEqual([...cierres].sort());
  // The search has neither the accent nor the word between, and must still find the name.
  const [nueva] = (await lista('abiertas=1&q=invitacion puerto')).items;
  expect(nueva).toMatchObject({ precio_base: 1_200_000_000, no_leida: false });
  // A hidden tender leaves the normal list and shows up with ocultas=1, which lists hidden ones
  // alone.
  await marcela.post(`/licitaciones/${nueva._id}/marcar`, { oculta: true });
  expect((await lista('q=invitacion puerto')).total).toBe(0);
  expect((await lista('q=invitacion puerto&ocultas=1')).total).toBe(1);
});

it('is followed, prepared and lost; what was noted stays', async () => {
  const { licitaciones } = demo.world.company;
  // It must be unread and not followed, as the first lines below test what reading and following
  // change.
  const una = licitaciones.find((one) => !one.seguimiento && !one.leida && abierta(one))!;
  const accion = (body: object) => marcela.put(`/licitaciones/${una._id}`, body);
  expect((await detalle(una._id)).tareas).toEqual([]);
  // Opening the detail marked the tender as read, and that one change sent exactly one event.
  expect([licitaciones.need(una._id).leida, told.length]).toEqual([true, 1]);
  // Tasks belong to a followed tender, so adding one before seguir is a conflict.
  expect((await accion({ accion: 'tarea_add', titulo: 'Póliza' })).status).toBe(409);
  // Taken before the tender is followed, so a due date moved up to the moment of following can't
  // fall before it.
  const desde = new Date().toISOString();
  // With three days left, steps planned further ahead of the closing would be overdue from the
  // start.
  licitaciones.update(una._id, { fecha_cierre: new Date(Date.now() + 3 * 86_400_000).toISOString() });
  await marcela.post(`/licitaciones/${una._id}/seguir`);
  // The second call finds the follow-up in place and changes nothing.
  await marcela.post(`/licitaciones/${una._id}/seguir`);
  const { tareas } = await detalle(una._id);
  expect(tareas).toHaveLength(5);
  expect(tareas.filter(({ vence }: { vence: string }) => vence < desde)).toEqual([]);
  await accion({ accion: 'tarea_toggle', tarea_id: tareas[1]._id });
  expect((await detalle(una._id)).tareas[1].hecho).toBe(true);

  // This state takes no reason, so the one sent along is dropped and null is stored.
  await accion({ accion: 'estado', estado: 'presentada', motivo: 'de antes', valor_oferta: '980.000.000' });
  expect(licitaciones.need(una._id).seguimiento).toMatchObject({ motivo: null, valor_oferta: 980_000_000 });
  // A reason of blanks counts as none, and the refusal leaves the stored state as it was.
  expect(await refused(accion({ accion: 'estado', estado: 'perdida', motivo: ' ', valor_oferta: '' }))).toEqual([
    ...[422, 'Escriba el motivo: el estado «Perdida» lo necesita.'],
  ]);
  // An empty offer field doesn't erase the 980.000.000 noted earlier.
  await accion({ accion: 'estado', estado: 'perdida', motivo: 'Precio', valor_oferta: '' });
  expect(licitaciones.need(una._id).seguimiento).toMatchObject({ estado: 'perdida', motivo: 'Precio', valor_oferta: 980_000_000 });
});

it('runs one search at a time, and tells when it begins and ends', async () => {
  const antes = demo.world.company.licitaciones.size;
  await marcela.post('/licitaciones/sincronizar', { tipo: 'procesos' });
  // A search of the other kind is refused too: the limit is one search in all, not one for each
  // kind.
  expect((await marcela.post('/licitaciones/sincronizar', { tipo: 'contratos' })).status).toBe(409);
  expect((await marcela.get('/licitaciones/config')).body).toMatchObject({
    corriendo: true,
    ultima: { procesos: { inicio_at: expect.any(String) } },
  });
  // The search ends in the background, so this polls for up to 12 seconds. Other events are
  // filtered out, since only the begin and end signals matter here.
  await vi.waitFor(() => expect(told.filter(([event]) => event === 'licitaciones:sync').map(([, data]) => data)).toEqual([{ corriendo: true }, { corriendo: false }]), 12_000); // prettier-ignore
  expect(demo.world.company.licitaciones.size).toBeGreaterThan(antes);
  const { config, ultima } = (await marcela.get('/licitaciones/config')).body;
  expect(ultima.procesos.ok).toBe(true);
  // The words go in one to a line; blank lines and outer spaces are dropped, and the rest is
  // joined with a bar.
  await marcela.put('/licitaciones/config', { ...config, palabras: 'vigilancia\n\nescolta ' });
  expect((await marcela.get('/licitaciones/config')).body.config.palabras).toBe('vigilancia|escolta');
});

it('lets readers see and mark everything, and change nothing', async () => {
  const lector = callerFor(demo, ['licitaciones.read']);
  // Bidders are shown after closing, and more than three of them rules out the level baja.
  const { _id } = demo.world.company.licitaciones.find((una) => !abierta(una) && una.proponentes.length > 3)!;
  const { items, competencia } = (await lector.get(`/licitaciones/${_id}/proponentes`)).body;
  expect([items.length > 3, ['media', 'alta'].includes(competencia)]).toEqual([true, true]);
  expect((await lector.post('/licitaciones/leer-todas')).status).toBe(200);
  expect((await lector.get('/licitaciones/resumen')).body.kpis.no_leidas).toBe(0);
  // A name is sent so that a missing field can't be the cause of the refusal; the path labels a
  // failed check.
  for (const path of ['/licitaciones', `/licitaciones/${_id}/seguir`, '/licitaciones/sincronizar', '/plan-anual/importar']) {
    expect((await lector.post(path, { nombre: 'x' })).status, path).toBe(403);
  }
});

it('gives every screen something to show: all states, a market, and plans that may have been published', async () => {
  const { items } = await lista('');
  // Tenders that nobody follows give an empty array, which flatMap drops, so the set holds real
  // states.
  const estados = new Set(demo.world.company.licitaciones.all().flatMap(({ seguimiento }) => seguimiento?.estado ?? []));
  expect([items.length, estados]).toEqual([50, new Set(Object.keys(ESTADOS_GESTION))]);
  const { totales, por_vencer, competidores, entidades } = (await marcela.get('/licitaciones/mercado')).body;
  // A share of null would fail here as well, because null > 0 is false.
  expect([totales.contratos > 200, por_vencer.length > 20, totales.participacion_propia > 0]).toEqual([true, true, true]);
  for (const path of [`competidor/${competidores[1].nit}`, `entidad/${entidades[0].nit}`]) {
    expect((await marcela.get(`/licitaciones/${path}`)).body.totales.contratos, path).toBeGreaterThan(0);
  }
  // This year and the next are both asked, and one plan with a possible tender in either is
  // enough.
  const anio = new Date().getFullYear();
  const planes = (await Promise.all([anio, anio + 1].map((vigencia) => marcela.get(`/plan-anual?vigencia=${vigencia}`)))).flatMap(({ body }) => body.items); // prettier-ignore
  expect(planes.some(({ posibles }: { posibles: unknown[] }) => posibles.length > 0)).toBe(true);
  const resumen = (await marcela.get('/gerente/resumen')).body;
  expect(resumen.licitaciones.por_cerrar.length).toBeGreaterThan(1);
});

it('finds the tender of a need whose tax number was written with points and its last digit', async () => {
  const { nit_entidad = '', publicada } = demo.world.company.licitaciones.find((una) => !!una.nit_entidad)!;
  // Nine digits such as 890399011 become 890.399.011-1.
  const escrito = nit_entidad?.replace(/(\d{3})(\d{3})(\d{3})/, '$1.$2.$3-1');
  // The month is that in which the tender was published, so the two can be matched.
  const need = { vigencia: 2031, entidad: 'Alcaldía', descripcion: 'Vigilancia', nit: escrito, mes_estimado: publicada.slice(0, 7) };
  await marcela.post('/plan-anual', need);
  const [{ posibles }] = (await marcela.get('/plan-anual?vigencia=2031')).body.items;
  expect(posibles.length).toBeGreaterThan(0);
});

it('imports a need once, and leaves what the team has noted on it', async () => {
  const fila = {
    vigencia: 2031,
    entidad: 'Alcaldía de Cali',
    nit: 890399011,
    descripcion: 'Vigilancia',
    mes_estimado: '2031-03',
    valor_estimado: '1.500.000',
  };
  const importar = async (...filas: object[]) => (await marcela.post('/plan-anual/importar', { filas })).body;
  // The row with the bad amount is reported by entity and description, and doesn't stop the good
  // one.
  expect(await importar(fila, { ...fila, descripcion: 'Aseo', valor_estimado: 'mucho' })).toEqual({
    creados: 1,
    errores: ['Alcaldía de Cali, «Aseo»: Valor estimado: «mucho» no es un número.'],
  });
  const [creado] = (await marcela.get('/plan-anual?vigencia=2031')).body.items;
  await marcela.put(`/plan-anual/${creado._id}`, { ...creado, estado: 'preparando', notas: 'Llamar en enero' });
  // Capitals, a missing accent and a trailing space still mean the same entity, so nothing is
  // created.
  expect(await importar({ ...fila, entidad: 'ALCALDIA DE CALI ' })).toEqual({ creados: 0, errores: [] });
  // The same purchase twice a year is two needs, however often the plan is read again, and also once one was moved.
  const [enero, julio] = ['01', '07'].map((mes) => ({ ...fila, descripcion: 'Fumigar', mes_estimado: `2027-${mes}`, valor_estimado: mes }));
  // The July row is given twice in one import and counts once.
  expect((await importar(enero!, julio!, julio!)).creados).toBe(2);
  expect((await importar(enero!, julio!)).creados).toBe(0);
  expect((await importar(enero!, { ...julio!, mes_estimado: '2027-08' })).creados).toBe(0);
  // The repeated import kept the state and the note, and the tax number sent as a number is stored
  // as text.
  expect((await marcela.get('/plan-anual?vigencia=2031&estado=preparando')).body.items).toMatchObject([
    { nit: '890399011', valor_estimado: 1_500_000, notas: 'Llamar en enero' },
  ]);
});
