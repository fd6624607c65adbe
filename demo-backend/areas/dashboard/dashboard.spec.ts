/*
 * Checks the home screen's route through a running demo: that figures and chart agree, that a user
 * with one cost centre gets only what belongs to it, and that an SOS shows up at once with few
 * personal fields. All tests share one demo, so what one of them stores is there for the next.
 */
import { idOf } from '@core/names/references';
import type { Tablero } from '@pages/dashboard/tablero';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
// Started once for the whole file, which is why the SOS test compares with a count taken
// beforehand and not with a fixed number.
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

const tablero = async (): Promise<Tablero> => (await callerFor(demo).get('/dashboard/master')).body as Tablero;

it('counts the same events in figures and chart', async () => {
  const { kpis, chart_14d, top_un_rondas } = await tablero();
  expect(kpis.rondas_24h).toBeGreaterThan(0);
  expect(kpis.rondas_7d).toBeGreaterThan(kpis.rondas_24h);
  expect(kpis.rondas_30d).toBeGreaterThan(kpis.rondas_7d);
  // Eight days of the chart hold the last seven times 24 hours.
  const charted = chart_14d.slice(-8).reduce((sum, day) => sum + day.rondas, 0);
  // The chart may exceed the figure, since its eighth day from the end starts at midnight and can
  // hold rounds older than seven times 24 hours.
  expect(charted).toBeGreaterThanOrEqual(kpis.rondas_7d);
  expect(chart_14d).toHaveLength(14);
  expect(top_un_rondas.map(({ count }) => count)).toEqual(top_un_rondas.map(({ count }) => count).sort((a, b) => b - a));
});

it('counts for somebody with one cost centre what belongs to it', async () => {
  const { company } = demo.world;
  const hector = callerFor(demo, ({ cedula }) => cedula === '94512873');
  const { kpis, novedades_recientes } = (await hector.get('/dashboard/master')).body as Tablero;
  expect(kpis.empleados_total).toBe((await hector.get('/employees')).body.total);
  const [own] = (await hector.get('/auth/me')).body.user.employee.master_centros_costo;
  const centre = company.centrosCosto.need(own).label;
  expect(kpis.un_total).toBe(company.unidades.filter(({ ciudad_centro_trabajo }) => ciudad_centro_trabajo === centre).length);
  // Without this the test would also pass for a user who sees every site.
  expect(kpis.un_total).toBeLessThan(company.unidades.size);
  const sites = novedades_recientes.map(({ un_id }) => company.unidades.need(idOf(un_id)!).ciudad_centro_trabajo);
  // Comparing sets also demands at least one recent item: an empty list would give an empty set
  // and fail.
  expect(new Set(sites)).toEqual(new Set([centre]));
});

it('shows an alert as soon as a guard presses SOS, and of people and sites no more than their names', async () => {
  const { sos_24h } = (await tablero()).kpis;
  const { body } = await callerFor(demo).post('/demo/actions/sos', { un: 'UN-001' });
  const after = await tablero();
  expect(after.kpis.sos_24h).toBe(sos_24h + 1);
  // The list is sorted newest first, so the alert just raised must be at index 0.
  expect(after.sos_recientes[0]).toMatchObject({ _id: body.item._id, estado: 'abierta', un_id: { codigo: 'UN-001' } });
  expect(Object.keys(after.sos_recientes[0]?.origen_employee_id ?? {}).sort()).toEqual(['_id', 'apellidos', 'cedula', 'nombres']);
  expect(Object.keys(after.incidencias_recientes[0]?.un_id ?? {}).sort()).toEqual(['_id', 'codigo', 'nombre']);
});
