import { computed, linkedSignal, Signal } from '@angular/core';
import { onPaper } from './whole-on-paper';

/** A long list as far as somebody has scrolled. */
export interface FirstRows<Row> {
  readonly rows: Signal<readonly Row[]>;
  /** Some are left. */
  readonly more: Signal<boolean>;
  readonly drawOn: () => void;
}

/**
 * Draws the first rows of a list without pages, and more of them as somebody scrolls on: thousands at once would hold up the page.
 *
 *   turnos = firstRows(() => this.plan.turnos(), 15);
 *
 *   @for (turno of turnos.rows(); track turno._id) { … }
 *   @if (turnos.more()) { <div (mvNearEnd)="turnos.drawOn()"></div> }
 *
 * @param order Whatever leads back to the top when it changes, such as a sorting.
 */
export function firstRows<Row>(all: () => readonly Row[], step: number, order?: () => unknown): FirstRows<Row> {
  const count = computed(() => all().length);
  const drawn = linkedSignal<{ count: number; order: unknown }, number>({
    source: () => ({ count: count(), order: order?.() }),
    // A reload leaves the rows where somebody reads; what was filtered away comes back from the top.
    computation: (now, before) => (before && now.order === before.source.order ? Math.max(step, Math.min(before.value, now.count)) : step),
  });
  const more = computed(() => count() > drawn() && !onPaper());
  return {
    rows: computed(() => (more() ? all().slice(0, drawn()) : all())),
    more,
    drawOn: () => {
      drawn.update((rows) => rows + step);
    },
  };
}
