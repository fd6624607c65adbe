/*
 * Checks, through a running demo, that the reports permission opens each list a report draws on,
 * that the period filters hold, and that the staff lists match the company's data.
 */
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 40 });
});
afterAll(() => demo.close());

it('whoever reads reports reads every list behind them, each within its period', async () => {
  const reader = callerFor(demo, ['informes.read']);
  const [from, to] = [new Date(Date.now() - 40 * 86_400_000).toISOString(), new Date().toISOString()];
  // Each path with the field its period goes by. The audit has an empty one: its filters carry no
  // prefix and its date is created_at.
  const lists = {
    '/rondas': 'fecha_inicio',
    '/supervisiones': 'fecha',
    '/incidencias': 'fecha',
    '/novedades': 'fecha',
    '/monitoreo-salud': 'fecha',
    '/enrollments': 'fecha_inicio',
    '/audit': '',
  };
  for (const [path, field] of Object.entries(lists)) {
    const name = field && `${field}_`;
    const { body } = await reader.get(`${path}?limit=5000&${name}from=${from}&${name}to=${to}`);
    const days = body.items.map((item: Record<string, string>) => item[field || 'created_at']).sort();
    // The path is compared along with the result so that a failure names the list. An empty list
    // fails too, as it would prove nothing about the period.
    expect([path, days.length > 0 && days[0] >= from && days.at(-1) <= to]).toEqual([path, true]);
  }
  expect((await callerFor(demo, ['un.read']).get('/audit')).status).toBe(403);
});

it('lists the people in service with their age, and their children', async () => {
  const reader = callerFor(demo);
  // Counted straight from the company's data, not through another route.
  const activos = demo.world.company.empleados.filter(({ estado }) => estado === 'activo').length;
  expect((await reader.get('/informes/empleados-edad')).body.items).toHaveLength(activos);
  const { items } = (await reader.get('/informes/hijos')).body;
  expect(items.filter((one: { empleado_cedula: string }) => one.empleado_cedula === '31874520').length).toBeGreaterThanOrEqual(3);
});
