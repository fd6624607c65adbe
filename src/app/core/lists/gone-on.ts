import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';

/**
 * Counts what people go on to: each dialog that opens and each change in a field. What was asked for before comes too
 * late to open over it.
 */
@Injectable({ providedIn: 'root' })
export class GoneOn {
  steps = 0;

  constructor() {
    const document = inject(DOCUMENT);
    const step = (): void => {
      this.steps++;
    };
    document.addEventListener('input', step, true);
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('input', step, true);
    });
  }
}
