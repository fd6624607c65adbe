import { effect, Signal, signal, untracked } from '@angular/core';

/**
 * Reloads the list of a tab after a change: at once while it is shown, and else when it is shown again.
 *
 *   readonly changed = whenShown(this.shown, () => this.lista.reload());
 */
export function whenShown(shown: Signal<boolean>, reload: () => void): () => void {
  const stale = signal(false);
  effect(() => {
    if (!shown() || !stale()) return;
    untracked(() => {
      stale.set(false);
      reload();
    });
  });
  return () => {
    stale.set(true);
  };
}
