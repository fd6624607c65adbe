import { Signal, signal } from '@angular/core';

/**
 * The openings of a dialog that serves one record after another. What one opening began, a save or an
 * upload, must neither close nor fill the next:
 *
 *   private readonly openings = new Openings();
 *   protected readonly guardar = operation(this.openings);
 *   open(arma: Arma) { this.openings.next(); … }
 */
export class Openings {
  private readonly newest = signal(0);
  readonly current: Signal<number> = this.newest.asReadonly();

  next(): void {
    this.newest.update((opening) => opening + 1);
  }
}
