import { DestroyRef, inject } from '@angular/core';

/** Runs something every few seconds while the screen is there and, if given, while a condition holds. */
export function pollWhileShown(seconds: number, run: () => void, when: () => boolean = () => true): void {
  const timer = setInterval(() => {
    if (when()) run();
  }, seconds * 1000);
  inject(DestroyRef).onDestroy(() => {
    clearInterval(timer);
  });
}
