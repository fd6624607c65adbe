import { DestroyRef, inject, Injectable, Signal, untracked } from '@angular/core';

/** What a screen reads, as far as its failure goes. */
export interface Reading {
  /** What the last request failed with, until the next answer. */
  readonly error: Signal<unknown>;
  readonly retry: () => void;
}

/**
 * All that couldn't be read and is still wanted. A short outage hits everything that a page asks for, also what it has
 * no place to speak of, such as the choices of a field: one "Reintentar" reads it all, and
 * so do "Recargar", "Buscar" and the live connection when it comes back.
 */
@Injectable({ providedIn: 'root' })
export class FailedReads {
  private readonly reads = new Set<() => void>();

  /** For as long as the screen is there, what this returns is told whether the last reading failed. */
  follow(again: () => void): (failed: boolean) => void {
    let gone = false;
    inject(DestroyRef).onDestroy(() => {
      gone = true;
      this.reads.delete(again);
    });
    return (failed) => {
      if (failed && !gone) this.reads.add(again);
      else this.reads.delete(again);
    };
  }

  readAgain(): void {
    const reads = [...this.reads];
    this.reads.clear();
    untracked(() => {
      for (const again of reads) again();
    });
  }
}
