import { computed, Signal, signal } from '@angular/core';
import { onPaper } from './whole-on-paper';

/** Which rows of a very long list are drawn: those in view, and some around them. All have the same height. */
export interface RowWindow<Row> {
  /** Index of the first row drawn. */
  readonly first: Signal<number>;
  readonly rows: Signal<readonly Row[]>;
  /** What the rows left out take up, in pixels. */
  readonly above: Signal<number>;
  readonly below: Signal<number>;
  /** What scrolls has moved: `(scroll)="ventana.follow($event)"`. */
  readonly follow: (scroll: Event) => void;
}

/** Rows that come in at once, so that not every pixel draws anew. */
const STEP = 8;

/**
 *   ventana = rowWindow(this.empleados, { height: 52, drawn: 40 });
 *
 * @param drawn More than fit into view, by two steps of eight.
 */
export function rowWindow<Row>(all: () => readonly Row[], { height, drawn }: { height: number; drawn: number }): RowWindow<Row> {
  const at = signal(0);
  // A shorter list ends where it ends, wherever the longer one stood.
  const first = computed(() => (onPaper() ? 0 : Math.max(0, Math.min(at(), all().length - drawn))));
  const rows = computed(() => (onPaper() ? all() : all().slice(first(), first() + drawn)));
  return {
    first,
    rows,
    above: computed(() => first() * height),
    below: computed(() => (all().length - first() - rows().length) * height),
    follow: ({ target }) => {
      const { scrollTop } = target as Element;
      at.set(Math.max(0, Math.floor(scrollTop / height / STEP) * STEP - STEP));
    },
  };
}
