/*
 * Checks the rules between a stored meeting, the form and the body that is sent: what makes a form
 * incomplete, what is trimmed or left out, and how an end on a later day behaves. The cases start
 * from one valid form or meeting and change only what they are about.
 */
import { ALL, audienciaResumen, Convocado, cuerpoDe, faltaEnReunion, Reunion, reunionEditable, ReunionForm, reunionNueva } from './reunion';

/**
 * Months count from 0, so this is 2 March 2026.
 */
const LUNES = new Date(2026, 2, 2);
/**
 * The only employee there is; a title other than "guarda" therefore calls nobody.
 */
const ANA: Convocado = { employee_id: 'ana', nombres: 'Ana', apellidos: 'Gil', cargo_id: 'guarda' };
const completa = (changes: Partial<ReunionForm> = {}): ReunionForm => ({
  ...reunionNueva(LUNES, 8),
  tipo_id: 't',
  titulo: ' Comité ',
  centro_costo_id: 'cali',
  ...changes,
});
/**
 * Built from local time, like the code under test, so the expectations hold in whatever time zone
 * the tests run.
 */
const at = (day: number, hour: number): string => new Date(2026, 2, day, hour).toISOString();

// The order of the checks counts too: with both kind and title missing, the kind is reported. From
// 23:00 to 01:00 is refused because a new form has no `finLejano`, so both times fall on the same
// day.
it.each<[Partial<ReunionForm>, string | null]>([
  [{}, null],
  [{ horaFin: '' }, null],
  [{ tipo_id: null, titulo: '' }, 'Dinos qué vas a agendar: una reunión, una capacitación…'],
  [{ titulo: '  ' }, 'El título es obligatorio.'],
  [{ horaInicio: null }, 'Indica fecha y hora de inicio.'],
  [{ centro_costo_id: null }, 'Selecciona el centro de costo.'],
  [{ audiencia: 'cargos' }, 'Selecciona al menos un cargo.'],
  [{ audiencia: 'seleccion' }, 'Selecciona al menos un empleado.'],
  [{ audiencia: 'cargos', cargo_ids: ['otro'] }, 'La reunión debe tener al menos un convocado.'],
  [{ horaInicio: '23:00', horaFin: '01:00' }, 'La hora de fin debe ser posterior a la de inicio.'],
  [{ horaFin: '08:00' }, 'La hora de fin debe ser posterior a la de inicio.'],
])('%o: %s', (changes, finding) => {
  expect(faltaEnReunion(completa(changes), [ANA])).toBe(finding);
});

it('sends only whom the chosen audience names, and a whole address', () => {
  const picked = { cargo_ids: ['guarda'], empleado_ids: ['ana'] };
  expect(cuerpoDe(completa({ ...picked, link_reunion: ' meet.example/a ', horaFin: null }))).toMatchObject({
    titulo: 'Comité',
    fecha_inicio: at(2, 8),
    fecha_fin: null,
    link_reunion: 'https://meet.example/a',
    alcance: 'centro_costo',
    centro_costo_id: 'cali',
    cargo_ids: [],
    empleado_ids: [],
  });
  // The scheme is recognised in capitals as well, so no second one is put in front.
  expect(cuerpoDe(completa({ ...picked, audiencia: 'cargos', centro_costo_id: ALL, link_reunion: 'HTTP://a.co' }))).toMatchObject({
    alcance: 'empresa',
    centro_costo_id: null,
    cargo_ids: ['guarda'],
    empleado_ids: [],
    link_reunion: 'HTTP://a.co',
  });
});

it('leaves an end on a later day where it is, moves it along, and gives way to a typed one', () => {
  const curso: Reunion = {
    _id: 'c',
    titulo: 'Alturas',
    estado: 'programada',
    convocados: [],
    tipo_id: 't',
    alcance: 'empresa',
    fecha_inicio: at(2, 9),
    fecha_fin: at(4, 8),
  };
  // From the 2nd at 9:00 to the 4th at 8:00 gives `finLejano` two days and the hour 08:00.
  const form = reunionEditable(curso);
  // By the clock alone 8:00 lies before 9:00; the two days make it valid.
  expect(faltaEnReunion(form, [ANA])).toBeNull();
  const times = (changes: Partial<ReunionForm>): unknown[] => {
    const { fecha_inicio, fecha_fin } = cuerpoDe({ ...form, ...changes });
    return [fecha_inicio, fecha_fin];
  };
  expect(times({ titulo: 'Otro' })).toEqual([at(2, 9), at(4, 8)]);
  // The start moves to the 9th, and the end follows two days later, to the 11th.
  expect(times({ fecha: '2026-03-09' })).toEqual([at(9, 9), at(11, 8)]);
  // 17:00 differs from the stored 08:00, so the two days no longer apply and the meeting ends on
  // the day it starts.
  expect(times({ horaFin: '17:00' })).toEqual([at(2, 9), at(2, 17)]);
});

// A meeting without an audience falls through to the last text, that of the manual selection.
it.each<[Partial<Reunion>, string]>([
  [{ alcance: 'empresa', audiencia: 'todos' }, 'Todos los empleados de toda la empresa.'],
  [{ alcance: 'centro_costo', audiencia: 'cargos', centro_costo_label: 'Cali' }, 'Empleados de cargos específicos de Cali.'],
  [{ alcance: 'centro_costo', audiencia: 'todos' }, 'Todos los empleados de el centro de costo.'],
  [{}, 'Empleados seleccionados manualmente.'],
])('%o: %s', (reunion, text) => {
  expect(audienciaResumen({ _id: '', titulo: '', fecha_inicio: '', estado: 'programada', convocados: [], ...reunion })).toBe(text);
});
