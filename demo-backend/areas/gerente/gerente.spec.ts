/*
 * Checks the summary against the lists that the other screens read, using one caller with a chosen
 * set of permissions against a running demo, so that a figure and its list cannot drift apart.
 */
import { matrizDe } from '@pages/capacitacion/matriz';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

it('counts what the other screens list, and only what the person may read there', async () => {
  const manager = callerFor(demo, 'gerente.read ausencias.read operacion.read novedades.read programacion.read cursos.read'.split(' '));
  const { actualizado, ...blocks } = (await manager.get('/gerente/resumen')).body;
  expect(Date.parse(actualizado)).toBeGreaterThan(Date.now() - 60_000);
  // Six permissions give five blocks, since gerente.read opens the route but brings no figures of
  // its own.
  expect(Object.keys(blocks).sort()).toEqual(['ausencias', 'casos', 'cursos', 'novedades', 'turnos']);
  expect(blocks.ausencias.solicitudes_pendientes).toBe((await manager.get('/ausencias/solicitudes-count')).body.count);
  const since = new Date(Date.now() - 86_400_000).toISOString();
  expect(blocks.casos.abiertos).toBe((await manager.get('/operacion/casos?estado=activos')).body.total);
  // One record is enough here, because the total is what is compared.
  expect(blocks.novedades.ultimas_24h).toBe((await manager.get(`/novedades?limit=1&fecha_from=${since}`)).body.total);
  const { hoy, total } = (await manager.get('/programacion/cubrir')).body;
  expect(blocks.turnos).toEqual({ sin_cubrir_hoy: hoy, sin_cubrir_7d: total });
  // The answer has no ready count, so the matrix is built again from its items and the expired
  // cells are counted.
  const matriz = matrizDe((await manager.get('/cursos/matriz?estado=activo')).body.items);
  const vencidos = [...matriz.values()].flatMap((cursos) => [...cursos.values()]).filter(({ estado }) => estado === 'dn');
  expect(blocks.cursos.vencidos).toBe(vencidos.length);
  // Holding the permission of a block does not open the summary itself.
  expect((await callerFor(demo, ['operacion.read']).get('/gerente/resumen')).status).toBe(403);
});
