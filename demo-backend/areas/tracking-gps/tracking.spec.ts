/*
 * Checks routes against live positions, alerts that are attended once, and the limits of a
 * profile. All tests share one demo, started before the first and closed after the last, so what
 * one of them stores is still there for the next.
 */
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 120 });
});
afterAll(() => demo.close());

const day = (): string => {
  const now = Date.now();
  return `from=${new Date(now - 24 * 3_600_000).toISOString()}&to=${new Date(now).toISOString()}`;
};

it('a route ends where its person is now, and one of them is longer than a map loads', async () => {
  const caller = callerFor(demo, ['gps.read']);
  const { items } = (await caller.get('/gps/live')).body;
  const { _id } = demo.world.company.rastreados.all()[0]!;
  // Page 5 begins after 20000 points, so a full page needs at least 25000 in the day.
  const answer = (await caller.get(`/gps/historic?employee_id=${_id}&${day()}&limit=5000&page=5`)).body;
  expect([answer.items.length, answer.total > 25_000]).toEqual([5000, true]);

  const person = items.find(({ role }: { role: string }) => role === 'Portero');
  // No limit is sent, so 5000 points apply. The last one is the present only if the whole day
  // fits, which takes an interval of at least 86400 / 5000 = 17.28 seconds.
  const route = (await caller.get(`/gps/historic?employee_id=${person.employee_id}&${day()}`)).body.items;
  expect(Math.abs(route.at(-1).lat - person.lat)).toBeLessThan(0.001);
});

it('an alert is attended once, and everybody hears of it', async () => {
  const emit = vi.spyOn(demo.world.events, 'emit');
  const caller = callerFor(demo, ['gps.read']);
  const { item } = (await caller.post('/demo/actions/gps-silencio', { minutos: 12 })).body;
  const attend = () => caller.put(`/alertas-operacion/${item._id}/atender`, { nota: 'Vista' });
  // The awaits in the list run in order, so the second attempt starts when the first is already
  // answered.
  expect([(await attend()).status, (await attend()).status]).toEqual([200, 409]);
  expect(emit.mock.calls.map(([event]) => event)).toEqual(['alerta:desconexion', 'alerta:atendida']);
  emit.mockRestore();
});

it('a profile out of range is refused, and the stored one stays', async () => {
  const caller = callerFor(demo);
  const refused = await caller.put('/gps-tracker-profiles/portero', { heartbeat_interval: 5 });
  expect([refused.status, refused.body.detail]).toEqual([400, 'El valor de heartbeat_interval está fuera de rango.']);
  const saved = await caller.put('/gps-tracker-profiles/portero', { heartbeat_interval: 100 });
  // distance_filter wasn't sent: its 25 shows that the merge keeps the other stored values.
  expect(saved.body.item).toMatchObject({ heartbeat_interval: 100, distance_filter: 25, updated_by_nombre: expect.any(String) });
});
