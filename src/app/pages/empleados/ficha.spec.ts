/*
 * Checks the functions that work out what an employee's file shows or stores: expiry of documents,
 * courses and equipment, exams and body measures, kinship, references, study files and update
 * requests. Whatever depends on the time gets the fixed `now`, with dates counted from it by
 * `inDays`, so the results don't change with the day of the run. Many cases sit right at a limit,
 * where a changed comparison or rounding would show first.
 */
import { vencimientoDocumento } from './documento-empleado';
import { calcularProximaEntrega, dotItemTexto, dotVencida } from './entrega-dotacion';
import { studyArchivos } from './estudio-empleado';
import { conEstaturaEnCm, medidasPosibles, saludResultado, saludTipoLabel, saludVigente } from './examen-medico';
import { ageFromBirth, parentescoDeHijo } from './familiar-empleado';
import { CursoEmpleado, cursoNombre, isCursoVencido } from './inscripcion-curso';
import { referenciaDeSuTipo } from './referencia-empleado';
import { estadoSolicitud } from './solicitud-actualizacion';

const DAY = 86_400_000;
const now = Date.parse('2026-03-10T15:00:00Z');
/**
 * Takes fractions too: -1 / 24 is one hour before `now`.
 */
const inDays = (days: number): string => new Date(now + days * DAY).toISOString();

// The labels fit days that are rounded up: 29.5 counts as 30 and is still "Vigente", one hour past
// the date counts as 0, and 25 hours past it as -1, which is expired.
it.each([
  [29.5, 'Vigente'],
  [29, 'Vence en 29d'],
  [-1 / 24, 'Vence en 0d'],
  [-25 / 24, 'Vencido'],
])('a document with %d days left: %s', (days, label) => {
  expect(vencimientoDocumento(inDays(days), now).label).toBe(label);
});

describe('courses', () => {
  const catalogo = [{ _id: 'k1', nombre: 'Reentrenamiento' }];

  // A general name gives way to a title, to the title in `study_meta`, or to the linked course,
  // which is looked up in the catalogue when only its identifier came. "Curso de alturas" already
  // says enough and beats the title "x"; the unknown "k9" leaves the general name standing.
  it.each<[Partial<CursoEmpleado>, string]>([
    [{ nombre: 'Curso PEIS', titulo: 'Vigilancia básica' }, 'Vigilancia básica'],
    [{ nombre: 'curso (otro)', study_meta: { titulo: 'Alturas' } }, 'Alturas'],
    [{ nombre: 'curso', curso_id: 'k1' }, 'Reentrenamiento'],
    [{ nombre: 'Curso Otros', curso_id: { _id: 'k2', nombre: 'Escolta' } }, 'Escolta'],
    [{ nombre: 'Curso de alturas', titulo: 'x' }, 'Curso de alturas'],
    [{ nombre: 'Curso PEIS', curso_id: 'k9' }, 'Curso PEIS'],
  ])('%o is shown as %s', (curso, nombre) => {
    expect(cursoNombre(curso, catalogo)).toBe(nombre);
  });

  it('expire by their date or their state', () => {
    // The second course is expired by its state although its date is nine days ahead; the third
    // has neither and doesn't expire.
    const expired = [
      { fecha_vencimiento: inDays(-1) },
      { estado: 'vencido' as const, fecha_vencimiento: inDays(9) },
      {},
      { fecha_vencimiento: inDays(1) },
    ];
    expect(expired.map((curso) => isCursoVencido(curso, now))).toEqual([true, true, false, false]);
  });
});

describe('equipment', () => {
  const elementos = [
    { _id: 'camisa', vida_util_meses: 12 },
    { _id: 'botas', vida_util_meses: 6 },
    { _id: 'radio', vida_util_meses: 0 },
  ];
  const next = (fecha: string, ...ids: string[]): string | null =>
    calcularProximaEntrega(
      ids.map((elemento_id) => ({ elemento_id })),
      fecha,
      elementos,
    );

  it('falls due by its shortest useful life, in calendar months', () => {
    // The shorter life of 6 months leads to 31 February 2027, which runs over into 3 March.
    expect(next('2026-08-31T05:00:00.000Z', 'camisa', 'botas')).toBe('2027-03-03T05:00:00.000Z');
    // February 2028 has 29 days, so the same sum ends on 2 March. The radio's life of 0 months is
    // left out; as the shortest it would make the set due at once.
    expect(next('2027-08-31T05:00:00.000Z', 'botas', 'radio')).toBe('2028-03-02T05:00:00.000Z');
    // No date comes from an item without a useful life, from one missing in the list, or from an
    // unreadable delivery date.
    expect([next('2026-08-31T05:00:00.000Z', 'radio', 'nada'), next('ayer', 'botas')]).toEqual([null, null]);
  });

  it('never falls due once given back', () => {
    // The same past date serves all three, so only `tipo` decides; a record without one counts as
    // a delivery.
    const proxima_entrega = inDays(-1);
    expect(dotVencida({ tipo: 'entrega', proxima_entrega }, now)).toBe(true);
    expect(dotVencida({ proxima_entrega }, now)).toBe(true);
    expect(dotVencida({ tipo: 'devolucion', proxima_entrega }, now)).toBe(false);
  });

  it('tells what was given in one line', () => {
    expect(dotItemTexto({ nombre: 'Camisa', cantidad: 3, talla: 'M', estado: 'usado' })).toBe('Camisa ×3 · talla M · usado');
    // One piece and the state "nuevo" go unmentioned, and a missing name becomes "Elemento".
    expect(dotItemTexto({ cantidad: 1, estado: 'nuevo' })).toBe('Elemento');
  });
});

it('takes the latest exam, and of one day the one further down', () => {
  const examen = (_id: string, fecha_examen: string) => ({ _id, fecha_examen });
  // The undated exam stands last, where it would win if it weren't filtered out.
  const exams = [examen('a', '2026-03-10'), examen('b', '2026-06-02'), examen('c', '2026-06-02'), examen('d', '')];
  expect([saludVigente(exams)?._id, saludVigente([examen('d', '')])]).toEqual(['c', null]);
  expect([saludTipoLabel('control_de_peso'), saludTipoLabel(null), saludResultado(undefined).label]).toEqual([
    'Control de Peso',
    'Examen',
    '—',
  ]);
});

// A missing measure counts as 0 and passes; 725 kg, a lost comma in 72.5, is over the limit of
// 300.
it.each([
  [{ peso_kg: 72.5, estatura_cm: 172 }, true],
  [{}, true],
  [{ peso_kg: 725 }, false],
  [{ estatura_cm: -1 }, false],
])('measures of %j: %s', (examen, possible) => {
  expect(medidasPosibles(examen)).toBe(possible);
});

it.each([
  [1.75, 175],
  [2, 200],
  [175, 175],
  [null, null],
])('a height of %s is stored as %s cm', (typed, stored) => {
  expect(conEstaturaEnCm({ estatura_cm: typed }).estatura_cm).toBe(stored);
});

it('counts a year as 365.25 days', () => {
  // The ten years up to the first birthday hold 3,652 days, or 9.9986 years of 365.25, so the
  // result is still 9.
  expect([ageFromBirth('2016-03-10T15:00:00Z', now), ageFromBirth('2014-01-01', now), ageFromBirth('', now)]).toEqual([9, 12, null]);
});

it('finds the kinship of a child by its sex', () => {
  const parentescos = ['hijo', 'hija', 'otro'].map((slug) => ({ _id: slug, nombre: slug, slug }));
  const found = [
    parentescoDeHijo('femenino', parentescos),
    parentescoDeHijo('masculino', parentescos),
    parentescoDeHijo(null, parentescos),
  ];
  expect(found.map((parentesco) => parentesco?.slug)).toEqual(['hija', 'hijo', 'otro']);
  // With "otro" missing from the list, "hijo" is the fallback.
  expect(parentescoDeHijo('otro', parentescos.slice(0, 1))?.slug).toBe('hijo');
});

it('keeps of a reference only what its type has', () => {
  const typed = { empresa: 'Acme', cargo: 'Jefe', parentesco_id: 'p1', anios_conocido: 4, relacion: 'amigo', celular: '3' };
  expect(referenciaDeSuTipo({ ...typed, tipo: 'familiar' })).toEqual({
    tipo: 'familiar',
    parentesco_id: 'p1',
    relacion: 'amigo',
    celular: '3',
  });
  // The keys are compared because `toEqual` ignores those that hold undefined; here the fields
  // must really be gone.
  expect(Object.keys(referenciaDeSuTipo({ ...typed, tipo: 'comercial' }))).toEqual(['empresa', 'cargo', 'relacion', 'celular', 'tipo']);
});

it('lists the supporting files of a study once, and sums up a request', () => {
  expect([studyArchivos({ archivos: ['a'], anexo_url: 'a' }), studyArchivos({ archivos: ['a'], anexo_url: 'b' })]).toEqual([
    ['a'],
    ['a', 'b'],
  ]);
  const status = (...states: ('pending' | 'approved' | 'rejected')[]) => estadoSolicitud(states.map((state) => ({ status: state })));
  expect([status('approved', 'approved'), status('pending', 'rejected'), status()]).toEqual(['approved', 'partial', 'pending']);
});
