/*
 * Counts the reloads that each step sets off, carrying the tab's state from one step to the next,
 * so the order of the steps matters.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { whenShown } from './when-shown';

it('reloads once: at once while the tab is shown, and after any number of changes when it is shown again', () => {
  const shown = signal(true);
  const reload = vi.fn();
  const changed = TestBed.runInInjectionContext(() => whenShown(shown, reload));
  const reloadsAfter = (step: () => void): number => {
    reload.mockClear();
    step();
    // The effect runs in the tick, not when a signal is set.
    TestBed.tick();
    return reload.mock.calls.length;
  };
  expect(reloadsAfter(() => undefined)).toBe(0);
  expect(reloadsAfter(changed)).toBe(1);
  expect(reloadsAfter(() => shown.set(false))).toBe(0);
  const twice = (): void => {
    changed();
    changed();
  };
  expect(reloadsAfter(twice)).toBe(0);
  expect(reloadsAfter(() => shown.set(true))).toBe(1);
});
