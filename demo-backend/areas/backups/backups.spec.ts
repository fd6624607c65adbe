/*
 * Runs the backups area through its API against one demo, started once and shared by the tests.
 * What a test writes therefore stays for the next, such as the failed copy that the first one
 * adds. Expected values come from the listed records or from what was read before a change, not
 * from fixed figures.
 */
import type { Backup, ValidacionBackup } from '@pages/backups/copia';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { area } from './area';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 30, areas: [area] });
});
afterAll(() => demo.close());

it('has copies in every state, and figures that their records bear out', async () => {
  const diana = callerFor(demo);
  const { items, total } = (await diana.get('/backups?limit=200')).body as { items: Backup[]; total: number };
  // The limit cuts the list only: the total goes on counting all copies.
  expect([items.length, total > 200]).toEqual([200, true]);
  expect(new Set(items.map(({ estado }) => estado))).toEqual(new Set(['ok', 'depurado', 'parcial', 'error']));
  const { kpis } = (await diana.get('/backups/kpis')).body;
  // The first sound copy in the list must also be the latest, so this holds only while the list
  // comes newest first.
  const whole = items.find(({ estado }) => estado === 'ok');
  expect(kpis).toMatchObject({ backup_al_dia: true, ultimo_backup: whole?.fecha, registros_total: total, backups_30d_con_error: 1 });

  // A night that went wrong makes nothing sound.
  demo.world.company.backups.put({ ...whole!, _id: 'fallida', fecha: new Date().toISOString(), estado: 'error' });
  expect((await diana.get('/backups/kpis')).body.kpis.ultimo_backup).toBe(whole?.fecha);
});

it('what is said of restoring comes from one test: the latest that was timed, or that failed', async () => {
  const diana = callerFor(demo);
  const dicho = async (): Promise<unknown[]> => {
    const { kpis } = (await diana.get('/backups/kpis')).body;
    return [kpis.ultima_restauracion, kpis.ultima_restauracion_resultado, kpis.ultima_restauracion_rto_seg];
  };
  const before = await dicho();
  // Gives back the date it sent, to be compared with the date that the figures then name.
  const probar = async (resultado: string, rto_seg: number): Promise<string> => {
    const fecha = new Date().toISOString();
    await diana.post('/backups/validaciones', { fecha, tipo: 'restauracion', resultado, duracion_seg: rto_seg, rto_seg });
    return fecha;
  };
  // A success in 0 seconds wasn't timed, so it must leave all three values as they were.
  await probar('exitosa', 0);
  expect([before[2], await dicho()]).toEqual([expect.any(Number), before]);
  // Broken off after 45 seconds, it is no way back that takes 45 seconds.
  expect([await probar('fallida', 45), 'fallida', undefined]).toEqual(await dicho());
});

it('a validation done by hand belongs to the latest copy before it', async () => {
  const diana = callerFor(demo);
  // The second latest, so that a newer copy exists which must not get the validation.
  const [, copy] = demo.world.company.backups.all().sort((a, b) => b.fecha.localeCompare(a.fecha));
  const fecha = new Date(Date.parse(copy!.fecha) + 60_000).toISOString();
  const validacion = { fecha, tipo: 'manual', resultado: 'con_observaciones', alcance: 'db_marovia', duracion_seg: 90, rto_seg: 90 };
  // The name sent along must lose to that of the signed-in caller.
  const { item } = (await diana.post('/backups/validaciones', { ...validacion, ejecutado_por: 'Otro' })).body;
  expect(item.ejecutado_por).toContain('DIANA');
  const { validaciones } = (await diana.get(`/backups/${copy!._id}`)).body as { validaciones: ValidacionBackup[] };
  expect(validaciones.map(({ _id }) => _id)).toContain(item._id);

  expect((await diana.post('/backups/validaciones', { ...validacion, fecha: '2999-01-01T00:00:00Z' })).status).toBe(422);
  const beatriz = callerFor(demo, ({ cedula }) => cedula === '29743186');
  expect((await beatriz.post('/backups/validaciones', validacion)).status).toBe(403);
  expect((await beatriz.delete(`/backups/validaciones/${item._id}`)).status).toBe(403);
  // Also shows that the refused attempt before it deleted nothing.
  expect((await diana.delete(`/backups/validaciones/${item._id}`)).status).toBe(200);
});
