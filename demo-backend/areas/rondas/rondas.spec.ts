/*
 * Starts one demo for the whole file and compares what its routes answer with the records in its
 * world. The tests share that data, so the round closed by the first one stays closed for the
 * others.
 */
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

it('a round that was left open is ended once', async () => {
  const { rondas } = demo.world.company;
  const office = callerFor(demo, ['rondas.read', 'rondas.update']);
  const { _id } = rondas.find(({ estado }) => estado === 'incompleta')!;
  const end = async (observacion: string): Promise<unknown> => {
    const { status, body } = await office.post(`/rondas/${_id}/cerrar`, { observacion });
    // A refusal has no item, so its status stands in and all three outcomes fit in one list.
    return body.item?.estado ?? status;
  };
  // Each call is awaited before the next begins: the blank text must leave the round open, or the
  // second call couldn't close it.
  expect([await end(' '), await end('Batería agotada'), await end('Otra vez')]).toEqual([400, 'completada', 409]);
});

it('what belongs to a round and to a visit is found there', async () => {
  const { rondas, supervisiones, novedades } = demo.world.company;
  const office = callerFor(demo, ['rondas.read', 'supervisiones.read']);
  const ronda = rondas.find(({ novedades_ids }) => novedades_ids?.length === 2)!;
  const { body } = await office.get(`/rondas/${ronda._id}/novedades`);
  // Both sides are sorted because the route orders by date and the round's own list need not.
  expect(body.items.map(({ _id }: { _id: string }) => _id).sort()).toEqual([...(ronda.novedades_ids ?? [])].sort());
  const visita = supervisiones.find(({ _id }) => !!novedades.find(({ supervision_id }) => supervision_id === _id))!;
  expect((await office.get(`/novedades?supervision_id=${visita._id}&limit=1`)).body.total).toBe(1);
});

it('lists carry no more of people and sites than the screens read', async () => {
  const office = callerFor(demo, ['rondas.read', 'supervisiones.read']);
  const week = new Date(Date.now() - 7 * 86_400_000).toISOString();
  const { body } = await office.get(`/rondas?limit=10000&fecha_inicio_from=${week}`);
  expect(body.total).toBeGreaterThan(100);
  // Characters of the whole answer per round, on average.
  expect(JSON.stringify(body).length / body.items.length).toBeLessThan(4000);
  expect(Object.keys(body.items[0].rondero_employee_id).sort()).toEqual(['_id', 'apellidos', 'nombres', 'role_id']);
  const visitas = await office.get(`/supervisiones?limit=300&fecha_from=${week}`);
  // A search in the text finds the field at whatever depth it is embedded.
  expect(JSON.stringify(visitas.body)).not.toContain('"salario"');
});
