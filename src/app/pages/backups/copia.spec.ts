/*
 * Checks the wording helpers at their edges: zero, absent counts, unit boundaries and codes that
 * no table knows.
 */
import { coleccionesDe, dur, estadoBackup, jobLabel, mb, resultadoValidacion, ValidacionBackup } from './copia';

// 119.6 is rounded to 120 before it is split, giving 2m 0s and not 1m 60s.
it.each([
  [0, '—'],
  [59, '59 s'],
  [61, '1m 1s'],
  [119.6, '2m 0s'],
  [3600, '1h 0m'],
  [3725, '1h 2m'],
])('%s seconds read %s', (seconds, text) => {
  expect(dur(seconds)).toBe(text);
});

// The unit is chosen before rounding, so one byte short of a gigabyte still reads in MB.
it.each([
  [0, '0 MB'],
  [1_073_741_823, '1024.0 MB'],
  [1_073_741_824, '1.00 GB'],
])('%s bytes read %s', (bytes, text) => {
  expect(mb(bytes)).toBe(text);
});

// `toString` exists on every plain object, so this fails if the lookup accepts inherited keys.
it('what has an unknown code is called neither sound nor successful', () => {
  expect([jobLabel('nuevo'), estadoBackup('nuevo').label, resultadoValidacion('toString').label]).toEqual(['Manual', 'Error', '—']);
});

it.each([
  [12, 10, '10/12', /^2 colecciones avanzaron/],
  [12, 12, '12/12', /idénticas/],
  [undefined, undefined, '—', /^$/],
])('of %s collections %s are identical: %s', (colecciones_verificadas, colecciones_ok, text, help) => {
  const [shown, why] = coleccionesDe({ colecciones_verificadas, colecciones_ok } as ValidacionBackup);
  expect(shown).toBe(text);
  expect(why).toMatch(help);
});
