import { effect, Signal, untracked } from '@angular/core';
import { Latest } from '@core/lists/latest';

/** Reads something at each visit of a tab. What the visit before has read stays until then, and when it fails. */
export function onVisit<Answer>(visita: Signal<number>, loader: Latest<void, Answer>): void {
  effect(() => {
    visita();
    untracked(() => {
      if (loader.value() === undefined) loader.ask();
      else loader.reload();
    });
  });
}
