/*
 * Checks how approved absences are cut to the days asked for and how their days are counted, with
 * hand-made records of one person in a Collection.
 */
import { Collection } from '../core/collection';
import { ausenciasEntre, AusenciaGuardada, diasDe } from './ausencias';

const ausencia = (tipo: AusenciaGuardada['tipo'], fecha_inicio: string, fecha_fin: string, more = {}): AusenciaGuardada => ({
  _id: fecha_inicio + tipo,
  employee_id: 'ana',
  estado: 'aprobada',
  tipo,
  fecha_inicio,
  fecha_fin,
  ...more,
});

it('a month gets its own days of an absence that goes on into the next, and nothing that was not approved', () => {
  const ausencias = new Collection([
    // The evening of 14 April in Colombia.
    ausencia('permiso', '2025-04-15T01:00:00.000Z', '2025-04-15T01:00:00.000Z'),
    ausencia('incapacidad', '2025-04-29T17:00:00.000Z', '2025-05-03T17:00:00.000Z'),
    ausencia('licencia', '2025-04-02T17:00:00.000Z', '2025-04-03T17:00:00.000Z', { estado: 'pendiente' }),
    { ...ausencia('vacaciones', '', ''), fecha_inicio: null, fecha_fin: null },
  ]);
  const en = (desde: string, hasta: string): string[] =>
    ausenciasEntre({ ausencias }, desde, hasta).map((uno) => [uno.ausencia.tipo, uno.desde, uno.hasta, uno.dias].join(' '));
  // The five days of sick leave are split at the end of the month: 29 and 30 April here, 1 to 3
  // May below.
  expect(en('2025-04-01', '2025-04-30')).toEqual(['permiso 2025-04-14 2025-04-14 1', 'incapacidad 2025-04-29 2025-04-30 2']);
  expect(en('2025-05-01', '2025-05-31')).toEqual(['incapacidad 2025-05-01 2025-05-03 3']);
});

// From Monday 14 to Saturday 19 April 2025, Holy Thursday and Good Friday drop out, which leaves 4
// business days, Saturday included. In the third case the typed 15 wins over the dates.
it.each([
  ['vacaciones', '2025-04-14', '2025-04-19', {}, 4],
  ['incapacidad', '2025-04-14', '2025-04-19', {}, 6],
  ['vacaciones', '2019-12-01', '2019-12-15', { dias: 15 }, 15],
] as const)('%s from %s to %s %o: %i days', (tipo, desde, hasta, more, dias) => {
  expect(diasDe(ausencia(tipo, `${desde}T17:00:00.000Z`, `${hasta}T17:00:00.000Z`, more))).toBe(dias);
});
