import { Observable } from 'rxjs';

/**
 * Asks for the figures of a counter and hands the answer on; null when the user may not ask or nothing
 * came, so that the counters fall to 0. Nobody is told: the menu just shows no number.
 */
export function readCounters<Answer>(allowed: boolean, request: Observable<Answer>, show: (answer: Answer | null) => void): void {
  if (!allowed) {
    show(null);
    return;
  }
  request.subscribe({
    next: show,
    error: () => {
      show(null);
    },
  });
}

/** A figure as the backend sent it, or 0. */
export const figure = (value: unknown): number => Number(value) || 0;
