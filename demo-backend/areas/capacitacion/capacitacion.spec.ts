/*
 * Tests the course matrix, and the employees, rules, meetings and health checks beside it, through
 * requests to one running demo. The demo is started once with 60 employees, and the tests change
 * its data without restoring it, so what one leaves behind is there for the next. Expected values
 * are therefore mostly derived from the data itself or set up within the test.
 */
import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import type { CursoAprobado } from '@pages/capacitacion/matriz';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { area as empleados } from '../empleados/area';
import { area as monitoreoSalud } from '../monitoreo-salud/area';
import { area as reglamento } from '../reglamento/area';
import { area as reuniones } from '../reuniones/area';
import { area } from './area';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60, areas: [area, empleados, monitoreoSalud, reglamento, reuniones] });
});
afterAll(() => demo.close());

it('joins what somebody has passed, the longest valid of a repeated course last', async () => {
  const { company } = demo.world;
  const { cursos, estudios, inscripciones } = company;
  const employee_id = company.empleados.find(({ estado }) => estado === 'activo')!._id;
  // Removes the generated enrolments, so that the ones added below are the only ones of this
  // employee.
  for (const one of inscripciones.filter((other) => other.employee_id === employee_id)) inscripciones.remove(one._id);
  const [a, b, c] = cursos.all();
  const took = (curso_id: string, estado: 'aprobado' | 'reprobado' | 'en_curso', fecha_vencimiento: string | null): void => {
    inscripciones.add({ employee_id, curso_id, estado, fecha_vencimiento });
  };
  // The longer one is added first, so the expected order can come only from sorting and not from
  // insertion.
  took(a!._id, 'aprobado', '2031-01-01');
  took(a!._id, 'aprobado', '2027-01-01');
  // Neither a failed nor an unfinished course may bring this one into the matrix.
  took(b!._id, 'reprobado', null);
  took(b!._id, 'en_curso', null);
  // The capitals check that a study's title is matched to the catalogue regardless of case.
  estudios.add({ employee_id, nivel: 'curso_otro', titulo: c!.nombre.toUpperCase() });
  // A course study that the catalogue doesn't know must still appear, under 'sin-catalogo'.
  estudios.add({ employee_id, nivel: 'curso_peis', titulo: 'Alfarería' });

  const { items } = (await callerFor(demo).get('/cursos/matriz?estado=activo')).body as { items: CursoAprobado[] };
  const mine = items.filter((one) => one.employee_id === employee_id);
  expect(mine.filter(({ curso_id }) => curso_id === a!._id).map(({ fecha_vencimiento }) => fecha_vencimiento)).toEqual([
    '2027-01-01',
    '2031-01-01',
  ]);
  expect(mine.some(({ curso_id }) => curso_id === b!._id)).toBe(false);
  expect(mine.filter(({ curso_id }) => curso_id === c!._id)).toMatchObject([{ source: 'estudio', estado: 'aprobado' }]);
  expect(mine.some(({ curso_id }) => curso_id === 'sin-catalogo')).toBe(true);
  // The page's filter needs it.
  const [person] = (await callerFor(demo, ['cursos.read']).get('/employees?limit=1')).body.items as object[];
  expect(person).toHaveProperty('centro_costo_ciudad');
});

it('whoever may only read courses has nobody of another cost centre in the matrix, and everybody to pick from', async () => {
  const { centrosCosto, empleados: personas, roles } = demo.world.company;
  const lector = callerFor(demo, ['cursos.read']);
  // Finds the caller's own employee by a role with exactly this one permission. The last match is
  // taken, as the test before also asked for such a caller.
  const yo = personas.filter(({ role_id }) => roles.get(idOf(role_id) ?? '')?.permissions?.join() === 'cursos.read').at(-1)!;
  const [centro] = centrosCosto.all();
  // Limits the caller to a single cost centre, so that a second one in an answer shows that the
  // limit wasn't applied.
  personas.update(yo._id, { master_cc_todos: false, master_centros_costo: [centro!._id] });
  // Counts the different cost centres in an answer. The caller is left out, whose own centre need
  // not be the one just assigned.
  const centros = async (query: string): Promise<number> => {
    const { items } = (await lector.get(`/employees?estado=activo&${query}`)).body as { items: Empleado[] };
    return new Set(items.filter(({ _id }) => _id !== yo._id).map(({ centro_costo_ciudad }) => idOf(centro_costo_ciudad))).size;
  };
  // The two requests differ only in their limit: the large one, as for the matrix, stays within
  // the caller's centre, the small one, as for a picker, reaches others.
  expect(await centros('limit=5000')).toBe(1);
  expect(await centros('limit=50')).toBeGreaterThan(1);
});

it('numbers the versions of the rules once, and lists them without their text', async () => {
  const hr = callerFor(demo);
  // Also asserts, on each call, that no item of the list carries its text.
  const versions = async (): Promise<[number, boolean][]> => {
    const { items } = (await hr.get('/reglamento')).body as { items: { version: number; is_current: boolean; html?: string }[] };
    expect(items.every(({ html }) => html === undefined)).toBe(true);
    return items.map(({ version, is_current }) => [version, is_current]);
  };
  // Relies on the list having the current version first.
  const current = async (): Promise<string> => (await hr.get('/reglamento')).body.items[0]._id as string;
  // Reading employees doesn't entitle to publish rules.
  expect((await callerFor(demo, ['employees.read']).post('/reglamento', { titulo: 'x', html: '<p>x</p>' })).status).toBe(403);
  await hr.post('/reglamento', { titulo: 'Nuevo', html: '<h1>Uno</h1><img src="http://a.co/x.gif"><table><tr><td>a</td></tr></table>' });
  expect((await hr.get(`/reglamento/${await current()}/pdf`)).body).toMatch(/^%PDF-/);
  await hr.delete(`/reglamento/${await current()}`);
  // An empty table, an empty drawing and a truncated image must not keep the PDF from being made.
  const roto = '<p style="font-family:Arial">a</p><table></table><svg></svg><img src="data:image/png;base64,iVBORw0KGgoAAAA">';
  await hr.post('/reglamento', { titulo: 'Roto', html: roto });
  expect((await hr.get(`/reglamento/${await current()}/pdf`)).body).toMatch(/^%PDF-/);
  await hr.delete(`/reglamento/${await current()}`);
  // Both versions published above are deleted again, so the one before them is current once more.
  expect((await versions())[0]).toEqual([3, true]);
  await hr.post('/reglamento', { titulo: 'Otro', html: '<p>x</p>' });
  // Deleted numbers aren't given again: after 3 came 4 and 5, both deleted, so the next is 6 and
  // not 4.
  expect((await versions()).slice(0, 2)).toEqual([
    [6, true],
    [3, false],
  ]);
});

it('changes the state of a meeting and nothing else, and calls whom its scope names', async () => {
  const hr = callerFor(demo);
  const { company } = demo.world;
  // A meeting for the whole company and everybody makes the expected attendance simple: all active
  // employees.
  const reunion = company.reuniones.find(({ alcance, audiencia }) => alcance === 'empresa' && audiencia === 'todos')!;
  // Sends the state alone; title, start and type must come back as they were.
  const { item } = (await hr.put(`/reuniones/${reunion._id}`, { estado: 'cancelada' })).body;
  expect(item).toMatchObject({ titulo: reunion.titulo, fecha_inicio: reunion.fecha_inicio, estado: 'cancelada', tipo_id: reunion.tipo_id });
  expect(item.convocados).toHaveLength(company.empleados.filter(({ estado }) => estado === 'activo').length);
  // A link with the javascript: scheme is refused, not stored.
  expect((await hr.put(`/reuniones/${reunion._id}`, { link_reunion: 'javascript:alert(1)' })).status).toBe(422);
});

it('finds the checks that the earlier system left, and those of visitors', async () => {
  const hr = callerFor(demo);
  const tipos = async (tipo: string): Promise<string[]> => {
    const { items } = (await hr.get(`/monitoreo-salud?tipo=${tipo}`)).body as { items: { tipo: string }[] };
    // Reduced to the distinct kinds and sorted, so the comparison doesn't depend on the number or
    // order of the checks.
    return [...new Set(items.map((one) => one.tipo))].sort();
  };
  // Asking for 'salud_2020' must bring 'covid_legacy' along, while 'visitante' brings only itself.
  expect([await tipos('salud_2020'), await tipos('visitante')]).toEqual([['covid_legacy', 'salud_2020'], ['visitante']]);
  expect((await hr.post('/monitoreo-salud', { tipo: 'sg_sst' })).status).toBe(422);
});
