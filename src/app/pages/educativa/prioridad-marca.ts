/*
 * Shows a priority as a coloured badge: the word goes in as an input, picks its classes from a
 * table and is put in capitals by CSS alone, so the value itself stays as stored.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/**
 * `baja` has no entry: it gets the neutral grey of the fallback in `colours`, as does any unknown
 * word.
 */
const COLOURS: Readonly<Record<string, string>> = {
  critica: 'bg-red-600 text-white',
  alta: 'bg-orange-200 text-orange-950 dark:bg-orange-400/25 dark:text-orange-200',
  media: 'bg-yellow-100 text-yellow-900 dark:bg-yellow-400/15 dark:text-yellow-200',
};

/** How urgent a report or a case is: the stored word, in capitals. */
@Component({
  selector: 'mv-prioridad',
  template: `<span
    class="inline-block rounded-md px-2 py-0.5 text-xs font-bold tracking-wide whitespace-nowrap uppercase {{ colours() }}"
    >{{ prioridad() }}</span
  >`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrioridadMarca {
  readonly prioridad = input.required<string>();
  protected readonly colours = computed(
    () => COLOURS[this.prioridad()] ?? 'bg-surface-100 text-surface-600 dark:bg-surface-800 dark:text-surface-300',
  );
}
