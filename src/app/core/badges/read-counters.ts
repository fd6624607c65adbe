import { inject } from '@angular/core';
import { FailedReads } from '@core/lists/failed-reads';
import { Observable } from 'rxjs';

/**
 * Reads the figures of a counter, as often as it is asked, and hands each answer on; null when the user may not
 * ask or nothing came, so that the counters fall to 0. Nobody is told: the menu just shows no number. An answer
 * that is overtaken by one to a newer question changes nothing.
 */
export function readCounters<Answer>(show: (answer: Answer | null) => void): (allowed: boolean, request: Observable<Answer>) => void {
  let asked = 0;
  let shown = 0;
  let last = (): void => undefined;
  const hasFailed = inject(FailedReads).follow(() => {
    last();
  });
  const read = (allowed: boolean, request: Observable<Answer>): void => {
    last = () => {
      read(allowed, request);
    };
    hasFailed(false);
    const turn = ++asked;
    const take = (answer: Answer | null): void => {
      if (turn < shown) return;
      shown = turn;
      show(answer);
    };
    if (allowed) {
      request.subscribe({
        next: take,
        error: () => {
          take(null);
          hasFailed(true);
        },
      });
    } else take(null);
  };
  return read;
}

/** A figure as the backend sent it, or 0. */
export const figure = (value: unknown): number => Number(value) || 0;
