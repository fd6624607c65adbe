/*
 * Compares answers with a template that supplies what is missing, null or of the wrong shape.
 * Fields that the template doesn't name are kept.
 */
import { completedBy } from './completed-by';

interface Resumen {
  total: number;
  casos: { abiertos: number; tipos: string[] };
  filas: { nombre?: string; dias: number[] }[];
}

const NADA = { total: 0, casos: { abiertos: 0, tipos: [] }, filas: [] };

it.each([
  [null, NADA],
  [[], NADA],
  [
    { total: null, casos: { abiertos: 2, tipos: {} }, filas: null, otro: 'x' },
    { ...NADA, casos: { abiertos: 2, tipos: [] }, otro: 'x' },
  ],
  [
    { total: '3', filas: [{ nombre: 'Ana' }, { dias: [1] }] },
    { ...NADA, total: 3, filas: [{ nombre: 'Ana', dias: [] }, { dias: [1] }] },
  ],
])('%j is completed', (answer, whole) => {
  // The single row in `filas` is a pattern for the rows that come, not a default: without rows the
  // list stays empty.
  expect(completedBy<Resumen>({ total: 0, casos: { abiertos: 0, tipos: [] }, filas: [{ dias: [] }] })(answer)).toEqual(whole);
});
