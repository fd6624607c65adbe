/*
 * Follows one list of 25 rows, drawn in steps of 10, through scrolling, a reload, a filter and
 * another order.
 */
import { signal } from '@angular/core';
import { firstRows } from './first-rows';

it('draws as many rows as somebody has come to, through reloads, and begins anew with another order or after a filter', () => {
  const all = signal(Array.from({ length: 25 }, (_, row) => row));
  const order = signal('nombre');
  const list = firstRows(all, 10, order);
  const shown = (): [number, boolean] => [list.rows().length, list.more()];
  expect(shown()).toEqual([10, true]);
  list.drawOn();
  all.update((rows) => [-1, ...rows]);
  expect([shown(), list.rows()[0]]).toEqual([[20, true], -1]);
  list.drawOn();
  expect(shown()).toEqual([26, false]);

  const whole = all();
  all.set([3]);
  // This look is needed: signals are computed when read, and it is here that the 30 drawn rows
  // fall back to 10. Without it the full list would return with its old count.
  expect(shown()).toEqual([1, false]);
  all.set(whole);
  expect(shown()).toEqual([10, true]);

  list.drawOn();
  order.set('cargo');
  expect(shown()).toEqual([10, true]);
});
