/*
 * Checks small pure functions with tables of inputs.
 */
import { colorDeMargen, esTurnoCorto, itemNuevo, tieneRotacion } from './cotizacion';
import { avance } from './estrategia';
import { prospectosDe } from './prospecto';

// 2 of 3 is 66.7 and comes out as 67; 5 of 4 stops at 100, and a goal of 0 or null gives 0.
it.each([
  [1, 8, 13],
  [2, 3, 67],
  [5, 4, 100],
  [5, 0, 0],
  [null, 4, 0],
  [5, null, 0],
])('%s of a goal of %s is %s %%', (logro, meta, percent) => {
  expect(avance(logro, meta)).toBe(percent);
});

// 5 and 9.9 get no colour class, so the pattern finds nothing in them.
it('colours margins below 5 % and from 10 % on', () => {
  expect([4.9, 5, 9.9, 10].map((margen) => /red|green/.exec(colorDeMargen(margen))?.[0])).toEqual(['red', undefined, undefined, 'green']);
});

it('asks for the rotation of 24-hour posts of every day alone', () => {
  expect([{}, { horas: '24' }, { horas: '12' }, { dias: 'LV' }].map((more) => tieneRotacion({ ...itemNuevo(), ...more }))).toEqual([
    ...[true, true, false, false],
  ]);
});

// A decimal comma must read like a point, and 24 itself is no longer short.
it('asks for the hour at which a short shift begins, however its hours are typed', () => {
  expect([8, '7,5', '7.5', '24', 24, '24,0'].map((horas) => esTurnoCorto({ horas }))).toEqual([true, true, true, false, false, false]);
});

it('counts the prospects that a deletion takes along', () => {
  expect([1, 7, 0, undefined, 'x'].map(prospectosDe)).toEqual([
    ...['su único prospecto', 'sus 7 prospectos', 'sus prospectos', 'sus prospectos', 'sus prospectos'],
  ]);
});
