/*
 * Checks the functions that turn records of employees, contracts and history into what is shown.
 * The cases dwell on fallbacks: references that came as bare identifiers, words outside the
 * tables, empty lists and missing dates.
 */
import {
  contratoPrincipal,
  ContratoEmpleado,
  fichaLaboral,
  nombresDeUnidades,
  terminaAntesDeEmpezar,
  unidadesDe,
} from './contrato-empleado';
import { cargoLabel, docTipoLabel, estadoCivilLabel } from './empleado';
import { historialOrdenado } from './historial-empleado';

it('shows job title, document type and marital status, also those outside the tables', () => {
  const guarda = { _id: 'c1', nombre: 'GUARDA DE SEGURIDAD' };
  expect(cargoLabel({ cargo_id: guarda, cargo_texto: 'portero' })).toBe('Guarda de Seguridad');
  // A bare identifier has no name to show, so the typed title steps in; without that the label is
  // empty.
  expect(cargoLabel({ cargo_id: 'c1', cargo_texto: 'jefe de turno' })).toBe('Jefe de Turno');
  expect(cargoLabel({ cargo_id: 'c1' })).toBe('');
  // "pep" isn't in the table and comes out in capitals.
  expect([docTipoLabel('cc'), docTipoLabel('cc', 'label'), docTipoLabel('pep'), docTipoLabel(null)]).toEqual(['C.C.', 'CC', 'PEP', '']);
  expect([estadoCivilLabel('union_libre'), estadoCivilLabel('separado_de_hecho')]).toEqual(['Unión Libre', 'Separado de Hecho']);
});

describe('contracts', () => {
  // Without an end date the reason is null as well, as in a current contract.
  const contrato = (_id: string, fecha_ingreso: string, fecha_retiro: string | null = null): ContratoEmpleado => ({
    _id,
    fecha_ingreso,
    fecha_retiro,
    cargo_texto: `cargo ${_id}`,
    motivo_retiro: fecha_retiro && 'RENUNCIA',
  });
  const first = contrato('a', '2015-02-01T05:00:00.000Z', '2019-01-31T05:00:00.000Z');
  const second = contrato('b', '2020-06-01T05:00:00.000Z', '2022-06-01T05:00:00.000Z');
  // Begins before the second contract does, so picking it shows that being open outweighs a later
  // start.
  const open = contrato('c', '2019-03-01T05:00:00.000Z');

  it('the latest open one speaks for the person, else the latest of all', () => {
    expect(contratoPrincipal([first, open, second])?._id).toBe('c');
    expect(contratoPrincipal([first, second])?._id).toBe('b');
    expect(fichaLaboral([first, open])).toMatchObject({ cargo_texto: 'cargo c', estado: 'activo', fecha_terminacion: null });
    expect(fichaLaboral([second, first])).toMatchObject({
      cargo_texto: 'cargo b',
      estado: 'inactivo',
      fecha_terminacion: second.fecha_retiro,
      fecha_terminacion_motivo: 'RENUNCIA',
    });
    expect(fichaLaboral([])).toMatchObject({ estado: 'inactivo', cargo_id: null, fecha_ingreso: null });
  });

  it('may end on the day on which they began, not before', () => {
    const ended = (fecha_retiro: string): boolean => terminaAntesDeEmpezar({ fecha_ingreso: '2026-01-05T14:00:00.000Z', fecha_retiro });
    // With days counted at UTC-5, 05:00Z is midnight of the 5th, the day of the start, while
    // 04:00Z is still 23:00 on the 4th and so too early.
    expect(['2026-01-05T05:00:00.000Z', '2026-01-05', '2026-01-05T04:00:00.000Z'].map(ended)).toEqual([false, false, true]);
  });

  it('the single unit counts when the list is empty', () => {
    expect([unidadesDe({ un_ids: ['u1', 'u2'], un_id: 'u3' }), unidadesDe({ un_ids: [], un_id: 'u3' }), unidadesDe({})]).toEqual([
      ['u1', 'u2'],
      ['u3'],
      [],
    ]);
  });

  // In the first case "b" has no name and is left out, and the single field stays silent because
  // the list gave "A". In the second the list names nobody, so the single field speaks. In the
  // third neither came whole.
  it.each([
    [{ un_ids: [{ _id: 'a', nombre: 'A' }, 'b'], un_id: { _id: 'c', nombre: 'C' } }, ['A']],
    [{ un_ids: ['c'], un_id: { _id: 'c', nombre: 'C' } }, ['C']],
    [{ un_ids: ['c'], un_id: 'c' }, []],
  ])('name the sites that came whole: %j', (contrato, names) => {
    // The cast is needed because the cases hold only the two fields that the function reads.
    expect(nombresDeUnidades(contrato as ContratoEmpleado)).toEqual(names);
  });
});

it('lists history newest first', () => {
  // The entry without a date stands in the middle, so its last place in the result comes from the
  // sorting.
  const entries = ['2026-01-02', undefined, '2026-05-05'].map((fecha) => ({ titulo: fecha ?? 'sin fecha', contenido: '', fecha }));
  expect(historialOrdenado(entries).map(({ titulo }) => titulo)).toEqual(['2026-05-05', '2026-01-02', 'sin fecha']);
});
