/*
 * Checks that opening a session adds an open record and that ending it takes the record out of the
 * open ones, then compares the survey count with the dashboard's.
 */
import { callerFor } from '../../core/caller';
import { startDemo } from '../../core/demo';

it('writes down who signs in, and when that ends', async () => {
  const demo = await startDemo({ employees: 20 });
  const caller = callerFor(demo);
  // The limit cuts the items to the newest one, while total still counts all open sessions.
  const newest = async () => (await caller.get('/registros-sesion?limit=1&app=master&abierta=true')).body;
  const { auth } = demo.world;
  const before = Number((await newest()).total);
  const { accessToken } = auth.open(demo.world.company.empleados.all()[1]?._id ?? '');
  expect(await newest()).toMatchObject({ total: before + 1, items: [{ tipo: 'sesion', documento: '31874520' }] });
  auth.end(auth.holder(accessToken)?.sessionId ?? '');
  expect((await newest()).total).toBe(before);
  // Nothing starts after 2100, so every count must be zero, surveys included.
  const { body } = await caller.get('/registros-sesion/resumen?inicio_at_from=2100-01-01');
  expect(body).toEqual({ inicios: 0, abiertas: 0, validaciones: 0, encuestas: 0 });
  // Home and surveys count the same answers.
  const { kpis } = (await caller.get('/dashboard/master')).body as { kpis: { encuestas_mes: number } };
  const since = new Date(Date.now() - 30 * 86_400_000).toISOString();
  expect((await caller.get(`/registros-sesion/resumen?inicio_at_from=${since}`)).body.encuestas).toBe(kpis.encuestas_mes);
  await demo.close();
});
