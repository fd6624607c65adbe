/*
 * Exercises the routes of studies and standing orders through callers with chosen permissions,
 * against a running demo. The tests of levels and of publishing lean on the data the demo starts
 * with, while the others create their own study. The last one also looks straight into the stored
 * versions, to see that editing leaves them alone.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let staff: Caller;

// A new demo for each test keeps one test's finished studies and published versions out of the
// next.
beforeEach(async () => {
  demo = await startDemo({ employees: 60 });
  staff = callerFor(demo, ['estudios.read', 'estudios.update']);
});
afterEach(() => demo.close());

const nuevo = async (): Promise<string> =>
  (await staff.post('/estudios', { sitio: 'Bodega 7', fecha_visita: '2026-12-01' })).body.id as string;
const leer = async (id: string) => (await staff.get(`/estudios/${id}`)).body.estudio;

it('works out the level of a study from what was rated and found, at each read', async () => {
  const path = `/estudios/${await nuevo()}`;
  expect((await staff.get(path)).body).toMatchObject({ un: null, estudio: { sitio: 'Bodega 7', estado: 'borrador', nivel: null } });
  // The null rating stands for a factor not rated yet and must be accepted, and the unknown key
  // `de_otro` must come back as it was sent.
  const body = {
    titulo: 'Bodega 7',
    fecha_visita: '2026-12-02',
    datos: { factores: { accesos: 5, entorno: 3, cultura: null }, de_otro: 'x' },
  };
  expect((await staff.put(path, body)).status).toBe(200);
  expect((await staff.get(path)).body.estudio).toMatchObject({ ...body, nivel: 'critico', puntaje: 75 });

  const vulnerable = { tipo: 'vulnerable', nombre: 'Malla', probabilidad: 1, impacto: 5 };
  // Refused for its missing impact, so the point read further down can only be the one added next.
  expect((await staff.post(`${path}/puntos`, { ...vulnerable, impacto: null })).status).toBe(422);
  await staff.post(`${path}/puntos`, vulnerable);
  const { puntos, nivel, puntaje } = (await staff.get(path)).body.estudio;
  // The added point moves the study from 75 to 48, which shows that points weigh in the score
  // together with the factors.
  expect([nivel, puntaje]).toEqual(['medio', 48]);
  // The body also tries to turn the point into an access; only the new impact may be kept.
  await staff.put(`${path}/puntos/${puntos[0]._id}`, { ...puntos[0], impacto: 4, tipo: 'acceso' });
  expect((await staff.get(path)).body.estudio.puntos).toEqual([{ ...puntos[0], impacto: 4 }]);
});

it('keeps a finished study as it is until it is opened again', async () => {
  const id = await nuevo();
  const path = `/estudios/${id}`;
  await staff.post(`${path}/terminar`);
  // These bodies would be accepted on a draft, so each 409 comes from the finished state alone.
  const refused = [
    await staff.put(path, { titulo: 'Otro', fecha_visita: '2026-12-01', datos: {} }),
    await staff.post(`${path}/puntos`, { tipo: 'acceso', nombre: 'Portón' }),
    await staff.post(`${path}/archivo`, { url: 'x' }),
    await staff.delete(path),
  ];
  expect(refused.map(({ status }) => status)).toEqual([409, 409, 409, 409]);
  expect((await staff.get(`${path}/pdf`)).headers.get('content-type')).toBe('application/pdf');
  await staff.post(`${path}/reabrir`);
  expect((await leer(id)).estado).toBe('borrador');
  expect((await staff.delete(path)).status).toBe(200);
  // Without the update permission the answer is 403, although the empty body would otherwise give
  // 422.
  expect((await callerFor(demo, ['estudios.read']).post('/estudios', {})).status).toBe(403);
});

it('has studies of every level, and finds them by state and words', async () => {
  const { items } = (await staff.get('/estudios')).body;
  // Null belongs to the expected set: some study must still have no level.
  expect(new Set(items.map(({ nivel }: { nivel: string }) => nivel))).toEqual(new Set(['critico', 'alto', 'medio', 'bajo', null]));
  const found = (await staff.get('/estudios?q=naranjos&estado=borrador')).body.items;
  expect(found.map(({ sitio }: { sitio: string }) => sitio)).toEqual(['Bodega Los Naranjos (cliente potencial)']);
});

it('freezes what it publishes, and tells every post that a general order has changed since', async () => {
  const { unidades, versionesConsignas } = demo.world.company;
  const [uno, otro] = unidades.all().map(({ _id }) => _id);
  const panel = async (un_id = '') => (await staff.get(`/estudios/consignas/panel?un_id=${un_id}`)).body;
  // Publishing both posts first gives a common start with nothing pending.
  for (const un_id of [uno!, otro!]) await staff.post(`/estudios/consignas/un/${un_id}/publicar`);
  expect([(await panel(uno)).cambios_sin_publicar, (await panel(otro)).cambios_sin_publicar]).toEqual([false, false]);

  const [general] = (await panel()).generales;
  const before = versionesConsignas.all().map(({ generales }) => generales[0]?.texto);
  // Sends a `un_id` along with a general order; it must stay general, which is why both posts show
  // a change on the next line.
  await staff.put(`/estudios/consignas/${general._id}`, { ...general, texto: 'Otra cosa.', un_id: uno });
  expect([(await panel(uno)).cambios_sin_publicar, (await panel(otro)).cambios_sin_publicar]).toEqual([true, true]);
  // The versions published earlier still hold the old text.
  expect(versionesConsignas.all().map(({ generales }) => generales[0]?.texto)).toEqual(before);
  expect((await panel(uno)).generales[0].texto).toBe('Otra cosa.');

  const last = (await panel(uno)).versiones[0].numero as number;
  expect((await staff.post(`/estudios/consignas/un/${uno}/publicar`)).body).toEqual({ numero: last + 1 });
  expect((await staff.get(`/estudios/consignas/un/${uno}/pdf?version=${last}`)).status).toBe(200);
  expect((await staff.get(`/estudios/consignas/un/${uno}/pdf?version=99`)).status).toBe(404);
  // A text of blanks counts as empty once trimmed.
  expect((await staff.post('/estudios/consignas', { texto: ' ' })).status).toBe(422);
});
