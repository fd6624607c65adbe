import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input, output, signal, Signal } from '@angular/core';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { FilteredList } from '@core/lists/list-view';
import { byCharacter, WholeList, wholeList, WholeListOptions } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { counted, groupedNumber } from '@core/names/words';
import { DatePreset, DateRangeFilter, DateRangeValue } from '@shared/controls/date-range-filter';
import { tap } from 'rxjs';
import { EmptyPanel } from './empty-panel';
import { FilterBar } from './filter-bar';
import { ResultsBar } from './results-bar';

/**
 * How a period and its place travel. A business unit says more than its cost centre. To be called for each request: most
 * periods end at its moment.
 */
export function periodQuery({ from, to, untilNow, un_id, centro_costo_id }: DateRangeValue, name = 'fecha'): Query {
  return {
    [`${name}_from`]: from?.toISOString(),
    [`${name}_to`]: (untilNow ? new Date() : to)?.toISOString(),
    ...(un_id ? { un_id } : { centro_costo_id }),
  };
}

export interface PeriodRowsOptions<Row, Filters extends object> extends Pick<
  WholeListOptions<Row, Filters, DateRangeValue>,
  'filters' | 'matches' | 'search' | 'sortBy' | 'sort' | 'size' | 'onError'
> {
  path: string;
  /** What the period is sent with, where that isn't `page` 1 and `limit` 10000. */
  query?: (range: DateRangeValue) => Query;
  /** Asks for what else belongs to the rows that came. */
  onLoaded?: (range: DateRangeValue) => void;
}

export interface PeriodRows<Row, Filters extends object> extends WholeList<Row, Filters, DateRangeValue> {
  /** How many rows the period holds; `all` has no more than came in one answer. */
  readonly inPeriod: Signal<number>;
}

/**
 * The rows of a period, all at once: searched, filtered, sorted and paged on the screen. Texts count as they
 * are written, accents included.
 */
export function periodRows<Row, Filters extends object = object>(options: PeriodRowsOptions<Row, Filters>): PeriodRows<Row, Filters> {
  const api = inject(ApiService);
  const inPeriod = signal(0);
  const { path, query = (range: DateRangeValue) => ({ page: 1, limit: 10_000, ...periodQuery(range) }), onLoaded, ...list } = options;
  return {
    ...wholeList<Row, Filters, DateRangeValue>({
      size: 50,
      searchBy: matchesPlainly,
      searchDelay: 250,
      compare: byCharacter,
      ...list,
      wait: true,
      load: (range) =>
        api.list<Partial<ListAnswer<Row>>>(path, query(range)).pipe(
          tap(({ total, items }: Partial<ListAnswer<Row>>) => {
            inPeriod.set(total ?? items?.length ?? 0);
            onLoaded?.(range);
          }),
        ),
    }),
    inPeriod,
  };
}

/**
 * A list that waits for a period. Until one was chosen it says so; then come search and filters (`filtro`), a word
 * on the rows (`aviso`), what was found, and the table. What is marked `siempre` stands first in any case.
 *
 *   <mv-period-list [list]="lista" idle="Las rondas se cargan según el período elegido." search="Buscar…" (apply)="lista.ask($event)">
 *     <mv-filter-select filtro [list]="lista" by="estado" … />
 *     <mv-export-button exportar … />
 *     <mv-list-table empty="Sin rondas"> … </mv-list-table>
 *   </mv-period-list>
 */
@Component({
  selector: 'mv-period-list',
  imports: [DateRangeFilter, EmptyPanel, FilterBar, ResultsBar],
  template: `
    <mv-date-range-filter
      class="mb-5 block"
      [defaultPreset]="preset()"
      [showCentroCostoFilter]="!sinCentro()"
      (apply)="apply.emit($event)"
    />
    <section class="card">
      <ng-content select="[siempre]" />
      @if (list().face() === 'idle') {
        <mv-empty-panel icon="pi-calendar" text="Selecciona un rango de fechas" [help]="idle()" />
      } @else {
        @if (search()) {
          <mv-filter-bar [list]="list()" [search]="search()" [reload]="reload()"><ng-content select="[filtro]" /></mv-filter-bar>
        }
        <ng-content select="[aviso]" />
        @if (!resultsWithRows() || list().face() === 'rows') {
          <mv-results-bar [list]="list()" [text]="found()" [tag]="tag()" [clear]="clear()"
            ><ng-content select="[exportar]"
          /></mv-results-bar>
        }
        @if (beyond(); as text) {
          <p role="status" class="bg-amber-50 px-4 py-2 text-sm text-amber-900 dark:bg-amber-400/10 dark:text-amber-200">{{ text }}</p>
        }
        <ng-content />
      }
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeriodList {
  readonly list = input.required<FilteredList & Partial<Pick<PeriodRows<unknown, object>, 'all' | 'inPeriod'>>>();
  readonly preset = input<DatePreset>('7d');
  /** The cost centre can't be chosen here. */
  readonly sinCentro = input(false, { transform: booleanAttribute });
  /** What else the person reads before the first period. */
  readonly idle = input.required<string>();
  /** Hint in the search box; without one there is none. */
  readonly search = input('');
  /** Name of the button that reads the period again; without one there is none. */
  readonly reload = input('');
  readonly one = input('resultado');
  readonly many = input('resultados');
  /** Beside the count while a search or a filter is in force, and the way back from it. Without the way back, neither. */
  readonly tag = input('con filtros aplicados');
  readonly clear = input('Limpiar');
  /** The bar of results belongs to the table, and goes with it. */
  readonly resultsWithRows = input(false, { transform: booleanAttribute });
  readonly apply = output<DateRangeValue>();

  protected readonly found = computed(() => {
    const { total, all } = this.list();
    const text = counted(total(), this.one(), this.many());
    return all && all().length !== total() ? `${text} de ${groupedNumber(all().length)} cargadas` : text;
  });
  protected readonly beyond = computed(() => {
    const { all, inPeriod } = this.list();
    if (!all || !inPeriod || inPeriod() <= all().length || !all().length) return '';
    return `El período tiene ${groupedNumber(inPeriod())} registros y solo se cargaron ${groupedNumber(all().length)}. Elige uno más corto para verlos todos.`;
  });
}
