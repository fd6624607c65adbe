/*
 * Scrolls a window of 40 rows through 5000 numbers, without a real element, and checks rows and
 * spacers.
 */
import { signal } from '@angular/core';
import { rowWindow } from './row-window';

it('draws what is in view, keeps the height of the rest, and ends with a list that got shorter', () => {
  const all = signal(Array.from({ length: 5000 }, (_, index) => index));
  const ventana = rowWindow(all, { height: 50, drawn: 40 });
  const shown = () => [ventana.above(), ventana.rows()[0], ventana.rows().length, ventana.below()];
  expect(shown()).toEqual([0, 0, 40, 4960 * 50]);
  ventana.follow({ target: { scrollTop: 2000 * 50 } as Element } as unknown as Event);
  // floor(100000 / 50 / 8) * 8 - 8 = 1992, one step above the first row in view.
  expect(shown()).toEqual([1992 * 50, 1992, 40, 2968 * 50]);
  all.set([7, 8, 9]);
  expect(shown()).toEqual([0, 7, 3, 0]);
});
