/*
 * Drives the analyses' routes over HTTP against a running demo and looks at the files by fetching
 * their urls. Each test starts its own demo with 30 employees and this one area and closes it
 * afterwards, so the deletions of one test are not felt in the next.
 */
import type { AnalisisVulnerabilidad } from '@pages/vulnerabilidades/analisis';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { area } from './area';

let demo: RunningDemo;
beforeEach(async () => {
  demo = await startDemo({ employees: 30, areas: [area] });
});
afterEach(() => demo.close());

/**
 * The tests lean on this analysis having a report and at least two supports.
 */
const first = async (): Promise<AnalisisVulnerabilidad> =>
  (await callerFor(demo).get('/vulnerabilidades?limit=100')).body.items.find(({ estado }: AnalisisVulnerabilidad) => estado === 'vigente');
const isThere = async (url: string): Promise<boolean> => (await fetch(url)).ok;

it('a removed support takes its file along, but none that belongs elsewhere, whatever the browser names', async () => {
  const diana = callerFor(demo);
  const { _id, soportes = [] } = await first();
  // Kept under another folder, so it plays a file that belongs to a different area.
  const foreign = demo.world.files.keep('employees/documents', Buffer.from('contrato'), 'contrato.txt');
  // The `key` points at the analyses but the `url` does not; removal has to go by the `url`.
  const named = { nombre: 'x', url: foreign.url, key: 'sistemas/vulnerabilidades/x', size: 1, mimetype: '', categoria: 'soporte' };
  const { item } = (await diana.post(`/vulnerabilidades/${_id}/soportes`, named)).body;
  expect(item.soportes).toHaveLength(soportes.length + 1);
  // The new support was appended, so its index is the old length. It goes before number 0, whose
  // removal would shift it.
  await diana.delete(`/vulnerabilidades/${_id}/soportes/${soportes.length}`);
  await diana.delete(`/vulnerabilidades/${_id}/soportes/0`);
  expect(await Promise.all([foreign.url, soportes[0]!.url, soportes[1]!.url].map(isThere))).toEqual([true, false, true]);
  expect((await diana.delete(`/vulnerabilidades/${_id}/soportes/9`)).status).toBe(404);
});

it('a save leaves the supports alone; a deletion takes report and supports', async () => {
  const diana = callerFor(demo);
  const { _id, soportes = [], informe } = await first();
  expect((await diana.put(`/vulnerabilidades/${_id}`, { notas: 'Revisado', soportes: [] })).body.item.soportes).toEqual(soportes);
  // A caller who is refused must leave the record's files untouched too, hence status and file are
  // checked together.
  const beatriz = callerFor(demo, ({ cedula }) => cedula === '29743186');
  expect([(await beatriz.delete(`/vulnerabilidades/${_id}`)).status, await isThere(informe!.url)]).toEqual([403, true]);
  await diana.delete(`/vulnerabilidades/${_id}`);
  expect(await Promise.all([informe!.url, ...soportes.map(({ url }) => url)].map(isThere))).toEqual([false, ...soportes.map(() => false)]);
});

it('the samples bear out what the page says of them', async () => {
  const { kpis } = (await callerFor(demo).get('/vulnerabilidades/kpis')).body;
  expect(kpis).toMatchObject({ ciclo_al_dia: true, total_analisis: 5 });
  for (const { hallazgos, hallazgos_cerrados } of demo.world.company.analisis.all()) {
    // Closed findings must equal the sum over all severities; a severity without a count adds 0.
    expect(hallazgos_cerrados).toBe(Object.values(hallazgos).reduce<number>((sum, count) => sum + (count ?? 0), 0));
  }
});
