/*
 * Fires the browser's print events on the window and compares what `firstRows` and `rowWindow`
 * draw before, during and after. Both follow one signal shared by the module, so `afterprint` has
 * to come to put it back.
 */
import { ApplicationRef, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstRows } from './first-rows';
import { rowWindow } from './row-window';
import { wholeOnPaper } from './whole-on-paper';

it('prints a long list to its end, and draws it as far as one had scrolled afterwards', () => {
  const all = signal(Array.from({ length: 300 }, (_, row) => row));
  const list = firstRows(all, 100);
  const ventana = rowWindow(all, { height: 50, drawn: 40 });
  ventana.follow({ target: { scrollTop: 100 * 50 } as Element } as unknown as Event);
  const drawn = (): unknown[] => [
    list.rows().length,
    list.more(),
    ventana.rows()[0],
    ventana.rows().length,
    ventana.above(),
    ventana.below(),
  ];
  const before = drawn();
  // Scrolled to row 100: floor(100 / 8) * 8 - 8 = 88.
  expect(before.slice(0, 4)).toEqual([100, true, 88, 40]);
  wholeOnPaper(document, TestBed.inject(ApplicationRef));
  window.dispatchEvent(new Event('beforeprint'));
  expect(drawn()).toEqual([300, false, 0, 300, 0, 0]);
  window.dispatchEvent(new Event('afterprint'));
  // Printing doesn't touch the stored scroll position, so row 88 comes first again.
  expect(drawn()).toEqual(before);
});
