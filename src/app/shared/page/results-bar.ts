import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { isCounted } from '@core/lists/list-face';
import { FilteredList } from '@core/lists/list-view';
import { counted } from '@core/names/words';

/**
 * How many rows a list found, the way back from its filters and, in its content, what can be done with them all.
 *
 *   <mv-results-bar [list]="lista" one="empleado" many="empleados">…</mv-results-bar>
 */
@Component({
  selector: 'mv-results-bar',
  template: `
    @if (shown()) {
      <span role="status" class="tabular rounded-full px-2.5 py-0.5 font-medium whitespace-nowrap {{ colours() }}">{{ shown() }}</span>
    }
    @if (list().filtered() && clear()) {
      <span class="whitespace-nowrap">{{ tag() }}</span>
      <button type="button" class="font-medium whitespace-nowrap text-primary hover:underline" (click)="list().clearFilters()">
        {{ clear() }}
      </button>
    }
    <div class="ml-auto flex flex-wrap items-center gap-2"><ng-content /></div>
  `,
  host: {
    class:
      'flex min-h-11 flex-wrap items-center gap-x-3 gap-y-1 border-y border-surface-200 px-4 py-1.5 text-sm text-surface-500 dark:border-surface-800 dark:text-surface-400',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResultsBar {
  readonly list = input.required<Pick<FilteredList, 'total' | 'face' | 'filtered' | 'clearFilters'>>();
  readonly one = input('resultado');
  readonly many = input('resultados');
  /** In place of the number with its noun: "12 resultados de 40 cargadas". */
  readonly text = input('');
  /** Says that not everything is shown. */
  readonly tag = input('con filtros aplicados');
  /** The way back from the filters; without one, nothing is said of them. */
  readonly clear = input('Limpiar filtros');

  /** Nothing before an answer said how many. */
  protected readonly shown = computed(() =>
    isCounted(this.list().face()) ? this.text() || counted(this.list().total(), this.one(), this.many()) : '',
  );
  protected readonly colours = computed(() =>
    this.list().filtered()
      ? 'bg-amber-100 text-amber-900 dark:bg-amber-400/20 dark:text-amber-200'
      : 'bg-surface-100 text-surface-700 dark:bg-surface-800 dark:text-surface-200',
  );
}
