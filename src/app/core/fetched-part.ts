import { DestroyRef, effect, ErrorHandler, inject, Signal, signal } from '@angular/core';

export interface FetchedPart {
  /** The file that holds the part: `() => import('./arma-form-dialog')`. */
  load: () => Promise<unknown>;
  /** Somebody asks for it. */
  when: () => unknown;
  /** Takes back what asked for it, so that the next press tries again. */
  failed: () => void;
  /** Fetches it as soon as the page has nothing else to do. */
  ahead?: boolean;
}

/**
 * Whether a part of a screen that comes later is there: `@defer (when formulario())`. `@defer` alone asks only once:
 * what a moment without network kept away would be missing until the whole page is loaded anew.
 */
export function fetchedPart({ load, when, failed, ahead }: FetchedPart): Signal<boolean> {
  const errors = inject(ErrorHandler);
  const there = signal(false);
  if (ahead) inject(DestroyRef).onDestroy(whenIdle(() => void load().catch(() => undefined)));
  effect(() => {
    if (!when()) return;
    load().then(
      () => {
        there.set(true);
      },
      (error: unknown) => {
        failed();
        errors.handleError(error);
      },
    );
  });
  return there.asReadonly();
}

/** Not every browser tells when it is idle, whatever the types say. What this returns calls it off. */
export function whenIdle(run: () => void): () => void {
  if ('requestIdleCallback' in window) {
    const waiting = requestIdleCallback(run);
    return () => {
      cancelIdleCallback(waiting);
    };
  }
  const waiting = setTimeout(run, 1000);
  return () => {
    clearTimeout(waiting);
  };
}
