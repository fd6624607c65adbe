import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { Estado } from '@core/names/words';

const COLOURS: Readonly<Record<Estado['severity'], string>> = {
  success: 'bg-green-100 text-green-800 dark:bg-green-400/15 dark:text-green-300',
  info: 'bg-sky-100 text-sky-800 dark:bg-sky-400/15 dark:text-sky-300',
  warn: 'bg-amber-100 text-amber-900 dark:bg-amber-400/15 dark:text-amber-200',
  danger: 'bg-red-100 text-red-800 dark:bg-red-400/15 dark:text-red-300',
  secondary: 'bg-surface-100 text-surface-600 dark:bg-surface-800 dark:text-surface-300',
  contrast: 'bg-surface-900 text-surface-0 dark:bg-surface-0 dark:text-surface-900',
};

/** The state of a record, wherever it is shown, after a mark if its content is one. Light enough for every row of a long table. */
@Component({
  selector: 'mv-state-tag',
  template: `<span class="inline-block rounded-md px-2 py-0.5 text-xs font-semibold whitespace-nowrap {{ colours() }}"
    ><ng-content />{{ estado().label }}</span
  >`,
  // No higher than its label, so that it stands in the middle of a row of other things.
  host: { class: 'inline-flex align-middle' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StateTag {
  readonly estado = input.required<Estado>();
  protected readonly colours = computed(() => COLOURS[this.estado().severity]);
}
