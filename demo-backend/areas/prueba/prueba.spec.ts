/*
 * Takes one test through its public link against a running demo, from an unknown token to the
 * final score. The steps build on each other: the sending is started, moved past its time, sent
 * empty and then sent with answers. The talento area is loaded too, because the score is read
 * there.
 */
import { Answer, Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { area as talento } from '../talento/area';
import { area } from './area';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 30, areas: [area, talento] });
});
afterAll(() => demo.close());

it('gives the questions once it runs, takes answers however late, and the first ones stand', async () => {
  const { enviosPruebas } = demo.world.company;
  const envio = enviosPruebas.find(({ iniciado_at }) => !iniciado_at)!;
  const t = envio.token;
  const outside = new Caller(demo.url);
  const read = (): Promise<Answer> => outside.get(`/public/prueba?t=${t}`);

  expect((await outside.get('/public/prueba?t=otro')).body.detail).toBe('Enlace no válido');
  expect((await read()).body).toMatchObject({ nombre: envio.nombre, iniciada: false, preguntas: [] });
  expect((await outside.post('/public/prueba/enviar', { t, respuestas: {} })).status).toBe(409);
  await outside.post('/public/prueba/iniciar', { t });
  const { preguntas, restante_s } = (await read()).body;
  // Two reads must give the same order, or questions would jump about when the page reloads.
  expect((await read()).body.preguntas).toEqual(preguntas);
  expect(preguntas).toHaveLength(envio.prueba.preguntas.length);
  expect(JSON.stringify(preguntas)).not.toContain('correcta');
  expect(restante_s).toBeGreaterThan(60);

  // A second start doesn't wind the clock.
  const iniciado_at = new Date(Date.now() - 40 * 60_000).toISOString();
  // Forty minutes ago is 600 seconds past the end of a test with the default 30 minutes.
  enviosPruebas.update(envio._id, { iniciado_at });
  await outside.post('/public/prueba/iniciar', { t });
  expect(enviosPruebas.need(envio._id).iniciado_at).toBe(iniciado_at);

  const right = Object.fromEntries(envio.prueba.preguntas.map(({ correcta }, i) => [i, correcta]));
  // An empty sending after time is up must not close the test; the full one that follows still
  // counts.
  await outside.post('/public/prueba/enviar', { t, respuestas: {} });
  expect((await read()).body).toMatchObject({ terminada: false });
  await outside.post('/public/prueba/enviar', { t, respuestas: right });
  // The late repeat is answered with 200 but dropped, which the score of 100 below confirms.
  expect((await outside.post('/public/prueba/enviar', { t, respuestas: { 0: 1 } })).status).toBe(200);
  expect((await read()).body).toMatchObject({ terminada: true, preguntas: [] });
  expect((await callerFor(demo).get(`/talento/envios/${envio._id}`)).body.item).toMatchObject({ puntaje_pct: 100, aprobado: true });
});
