/*
 * Tests the survey routes as a staff caller, against a demo that is started before each test and
 * closed after it. The tests read rows first, change them through the same routes and read again,
 * to show which fields an edit can't touch, when a questionnaire can be removed and what an answer
 * keeps.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let staff: Caller;
beforeEach(async () => {
  demo = await startDemo({ employees: 60 });
  staff = callerFor(demo);
});
afterEach(() => demo.close());

it('keeps the newest link and the last send to itself, whatever an old row brings back', async () => {
  const [row] = (await staff.get('/encuestas/programadas')).body.items;
  const { token } = (await staff.post(`/encuestas/programadas/${row._id}/regenerate-token`)).body;
  // row was read before the token was renewed, so the spread sends the old token back, along with
  // null for the last send. Both must be ignored, while the 6 months must come through to show
  // that the edit itself was taken.
  const { item } = (await staff.put(`/encuestas/programadas/${row._id}`, { ...row, frecuencia_meses: 6, ultimo_envio: null })).body;
  expect(item).toMatchObject({
    token_actual: token,
    frecuencia_meses: 6,
    ultimo_envio: row.ultimo_envio,
    un_id: { nombre: row.un_id.nombre },
  });
  // The unit's name is reached through un_id, so this also shows that search follows the
  // reference.
  expect((await staff.get(`/encuestas/programadas?search=${encodeURIComponent(row.un_id.nombre)}`)).body.items).toContainEqual(item);
});

it('gives the newest answers first, with their questionnaire, which stays as long as it is in use', async () => {
  const { items } = (await staff.get('/encuestas/respuestas?limit=500')).body;
  const dates = items.map(({ fecha }: { fecha: string }) => fecha);
  // sort() compares text, which is time order for dates in one ISO form; reversed, it puts the
  // newest first.
  expect(dates).toEqual([...dates].sort().reverse());
  const definicion = items[0].programada_id.definicion_id;
  expect(definicion.preguntas[0].id).toBe('q1');
  // Refused because a schedule still names this questionnaire.
  expect((await staff.delete(`/encuestas/definiciones/${definicion._id}`)).status).toBe(409);
  const copy = { nombre: 'Otra', version: 1, activa: false, preguntas: definicion.preguntas };
  const { item } = (await staff.post('/encuestas/definiciones', copy)).body;
  // The copy has the same questions but no schedule names it, so it can go.
  expect((await staff.delete(`/encuestas/definiciones/${item._id}`)).status).toBe(200);
});

it('keeps with each answer the questionnaire as it was asked, whatever becomes of it and of its schedule', async () => {
  const { items } = (await staff.get('/encuestas/respuestas?limit=500')).body;
  const [una] = items;
  const { _id: programada, definicion_id: asked } = una.programada_id;
  const otra = (await staff.get('/encuestas/definiciones')).body.items.find(({ _id }: { _id: string }) => _id !== asked._id);
  // Looks the answer up by identifier on each call, so it shows the effect of the edits made in
  // between.
  const ahora = async () =>
    (await staff.get('/encuestas/respuestas?limit=500')).body.items.find(({ _id }: { _id: string }) => _id === una._id).programada_id;

  // Drops the first question and, next, moves the schedule to another questionnaire. An answer
  // built from current records would show either change.
  await staff.put(`/encuestas/definiciones/${asked._id}`, { ...asked, preguntas: asked.preguntas.slice(1) });
  await staff.put(`/encuestas/programadas/${programada}`, { definicion_id: otra._id });
  expect(await ahora()).toMatchObject({ _id: programada, frecuencia_meses: expect.any(Number), definicion_id: asked });
  expect((await staff.delete(`/encuestas/programadas/${programada}`)).status).toBe(200);
  // The schedule is gone, and frecuencia_meses with it. toEqual, unlike toMatchObject above, would
  // fail on a further field that has a value.
  expect(await ahora()).toEqual({ _id: programada, definicion_id: asked });
});
