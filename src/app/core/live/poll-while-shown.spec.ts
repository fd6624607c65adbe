/*
 * Lets fake time pass over a poll of 60 s, with its condition on and off, then destroys the
 * injector.
 */
import { TestBed } from '@angular/core/testing';
import { pollWhileShown } from './poll-while-shown';

it('runs while the screen is there and its condition holds', () => {
  vi.useFakeTimers();
  const run = vi.fn();
  let enCurso = true;
  TestBed.runInInjectionContext(() => pollWhileShown(60, run, () => enCurso));
  vi.advanceTimersByTime(125_000);
  expect(run).toHaveBeenCalledTimes(2);
  enCurso = false;
  vi.advanceTimersByTime(60_000);
  enCurso = true;
  // The condition holds again, so it is the cleared interval that keeps `run` from being called.
  TestBed.resetTestingModule();
  vi.advanceTimersByTime(600_000);
  expect(run).toHaveBeenCalledTimes(2);
});
