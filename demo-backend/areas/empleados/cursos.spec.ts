/*
 * Tests the joint list of courses, whose rows come from two collections: enrolments and studies
 * recorded as a course. Before each test one new person gets an approved PEIS enrolment, a study
 * that is a course and one that isn't. The tests then list, archive, restore and move the rows,
 * sending each row's origin back so that the server knows which collection its id belongs to.
 */
import type { CursoEmpleado } from '@pages/empleados/inscripcion-curso';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;
let path: string;

beforeEach(async () => {
  demo = await startDemo({ employees: 16 });
  hr = callerFor(demo, ['employees.read', 'employees.update']);
  const { item } = (await callerFor(demo).post('/employees', { cedula: '77', nombres: 'ANA', apellidos: 'MINA' })).body;
  path = `/employees/${item._id}`;
  const curso_id = demo.world.company.cursos.find(({ tipo }) => tipo === 'peis')?._id;
  await hr.post(`${path}/cursos`, {
    curso_id,
    estado: 'aprobado',
    certificado_url: '/c.pdf',
    fecha_aprobacion: '2026-02-01T05:00:00.000Z',
  });
  await hr.post(`${path}/studies`, { nivel: 'curso_otro', titulo: 'Primeros auxilios', en_curso: true });
  // A plain study, there to show that the list of courses leaves it out.
  await hr.post(`${path}/studies`, { nivel: 'bachiller', titulo: 'Bachiller académico' });
});
afterEach(() => demo.close());

const cursos = async (query = ''): Promise<CursoEmpleado[]> => (await hr.get(`${path}/cursos-all${query}`)).body.items;
const origins = async (query?: string): Promise<string[]> => (await cursos(query)).map(({ origin }) => origin);

it('lists enrolments and the studies that are courses together', async () => {
  // Enrolments come before studies in the list, and the destructuring relies on it.
  const [enrolled, studied] = await cursos();
  expect(enrolled).toMatchObject({ origin: 'enrollment', tipo: 'peis', curso_id: { tipo: 'peis' } });
  expect(studied).toMatchObject({ origin: 'estudio', tipo: 'otro', estado: 'en_curso', study_meta: { titulo: 'Primeros auxilios' } });
  expect(await cursos()).toHaveLength(2);
});

it('puts either kind aside and takes it back', async () => {
  for (const { _id, origin } of await cursos()) {
    await hr.post(`${path}/cursos/${_id}/archivar`, { origin });
    // Each row is restored before the next one is archived, so the archived list holds just this
    // one.
    expect(await origins('?archivado=true')).toEqual([origin]);
    expect(await origins()).not.toContain(origin);
    await hr.post(`${path}/cursos/${_id}/restaurar`, { origin });
    expect(await origins()).toContain(origin);
  }
});

it('moves them between courses and studies, with what they hold', async () => {
  for (const { _id, origin } of await cursos()) await hr.post(`${path}/cursos/${_id}/mover-a-estudios`, { origin });
  expect(await cursos()).toEqual([]);
  const studies = (await hr.get(`${path}/studies`)).body.items;
  // The plain study from the setup and the two that were moved.
  expect(studies).toHaveLength(3);
  // The former enrolment: its certificate is now the study's file, and its approval date the end
  // date.
  expect(studies).toContainEqual(expect.objectContaining({ archivos: ['/c.pdf'], fecha_fin: '2026-02-01T05:00:00.000Z', nivel: 'otro' }));
  await hr.post(`${path}/studies/${studies[0]._id}/mover-a-cursos`, { tipo: 'peis' });
  // The origin is 'estudio' even if the row began as an enrolment, because moving back changes the
  // study's level and makes no enrolment.
  expect(await cursos()).toMatchObject([{ origin: 'estudio', tipo: 'peis' }]);
});

it('finds no course under another person', async () => {
  const [curso] = await cursos();
  const other = demo.world.company.empleados.all()[0]?._id ?? '';
  expect((await hr.post(`/employees/${other}/cursos/${curso?._id ?? ''}/archivar`, { origin: 'enrollment' })).status).toBe(404);
  // Both rows are still in the list of those not archived, so the refused call changed nothing.
  expect(await cursos()).toHaveLength(2);
});
