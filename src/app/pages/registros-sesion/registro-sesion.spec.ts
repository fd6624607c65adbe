/*
 * Pins the wording of durations at the edges of minutes and hours, and which addresses come out as
 * text and which as an empty string, null included.
 */
import { duracion, origen } from './registro-sesion';

it.each([
  [0, '0 s'],
  [59, '59 s'],
  [60, '1 min'],
  [3600, '1 h'],
  [3660, '1 h 1 min'],
  [7199, '1 h 59 min'],
  [7200, '2 h'],
])('%i seconds are %s', (segundos, text) => {
  expect(duracion(segundos)).toBe(text);
});

it('shows only addresses that say something', () => {
  const addresses = ['::FFFF:10.0.0.5', ' 190.25.1.8 ', '::ffff:127.0.0.1', '::1', '0.0.0.0', 'localhost', '', null];
  expect(addresses.map(origen)).toEqual(['10.0.0.5', '190.25.1.8', '', '', '', '', '', '']);
});
