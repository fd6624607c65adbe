import { computed, DestroyRef, inject, signal, Signal } from '@angular/core';
import { ListAnswer, Query, queryParams } from '@core/api/api-service';
import { Observable } from 'rxjs';
import { askAsTold, Asking, latest } from './latest';
import { faceOf } from './list-face';
import { FilteredList, Sorting, tablePlace, withRow } from './list-view';

type RowOf<Answer extends { items?: unknown[] }> = NonNullable<Answer['items']>[number];

export interface PagedListOptions<Answer, Filters extends object> extends Asking<Query> {
  load: (query: Query) => Observable<Answer>;
  /** The filters at start; "Limpiar filtros" goes back to them. */
  filters?: Filters;
  /** How the filters travel, where names or values differ from the filters' own. */
  query?: (filters: Filters) => Query;
  size?: number;
  sort?: Sorting;
  /** By what a row is known, where it isn't `_id`. */
  key?: string;
  /** When `of` changes, search and filters stay, and so do the rows until the next ones are here: for a period, not for a record. */
  keep?: boolean;
  /** Number of the first page; most of the backend counts from 1. */
  firstPage?: 0 | 1;
  /** Name of the search parameter. */
  searchAs?: string;
  /** The search waits for Enter or "Buscar"; whatever else asks takes the text as it stands. */
  searchOn?: 'typing' | 'enter';
  /** Wait after the last key, in ms. */
  searchDelay?: number;
  onError?: (error: unknown) => void;
}

export interface PagedList<Answer extends { items?: unknown[] }, Filters extends object> extends FilteredList<RowOf<Answer>, Filters> {
  /** The whole answer, for the figures that some lists carry. */
  readonly answer: Signal<Answer | undefined>;
  /** What is in force, without page and limit: what an export of "what I see" sends. */
  readonly criteria: Signal<Query>;
}

/**
 * A list of which the backend gives one page at a time:
 *
 *   lista = pagedList({
 *     filters: { estado: null as string | null },
 *     load: (query) => this.api.list<ListAnswer<Empleado>>('/employees', query),
 *   });
 *
 * The same parameters are asked for once; `reload`, `retry` and a search pressed again always ask.
 */
export function pagedList<Answer extends Partial<ListAnswer<unknown>>, Filters extends object = object>(
  options: PagedListOptions<Answer, Filters>,
): PagedList<Answer, Filters> {
  const start = options.filters ?? ({} as Filters);
  const travelling = options.query ?? ((filters: Filters) => filters as Query);

  const place = tablePlace(options.size ?? 20, options.sort ?? null);
  const filters = signal(start);
  const search = signal('');
  const applied = signal('');
  /** Nothing is asked while there is none, such as before the first period. */
  const owner = signal<Query | null>(options.of ? null : {});

  const criteria = computed<Query>(() => ({
    ...owner(),
    ...travelling(filters()),
    [options.searchAs ?? 'search']: applied(),
    sort: place.sort()?.field,
    order: place.sort()?.order,
  }));

  const loader = latest<Answer, Query>({
    load: options.load,
    wait: true,
    keep: true,
    onAnswer: (answer: Answer | null) => {
      if (answer?.items?.length || !place.page()) return;
      // The last row of the last page has gone: show the last page that has some.
      place.page.update((page) => Math.min(page - 1, Math.max(0, Math.ceil((answer?.total ?? 0) / place.size()) - 1)));
      if (answer?.total) ask();
    },
    onError: (error) => options.onError?.(error),
  });

  let asked = '';
  let pause: ReturnType<typeof setTimeout> | undefined;
  /** Whether there was something else to ask than last time. */
  const ask = (): boolean => {
    clearTimeout(pause);
    // What was typed meanwhile goes along, and a new search begins on page 1.
    if (search().trim() !== applied()) {
      applied.set(search().trim());
      place.page.set(0);
    }
    const query = { page: place.page() + (options.firstPage ?? 1), limit: place.size(), ...criteria() };
    const key = JSON.stringify(queryParams(query));
    if (key === asked || !owner()) return false;
    asked = key;
    loader.ask(query);
    return true;
  };

  const belongTo = (next: Query | null): void => {
    if (owner() && !options.keep) {
      filters.set(start);
      search.set('');
    }
    if (!next || !options.keep) loader.clear();
    place.page.set(0);
    owner.set(next);
    asked = '';
    ask();
  };
  askAsTold<Query>(
    options,
    (query?: Query) => {
      if (query) belongTo(query);
      else ask();
    },
    () => {
      belongTo(null);
    },
  );
  inject(DestroyRef).onDestroy(() => {
    clearTimeout(pause);
  });

  const searchNow = (text = search()): void => {
    search.set(text);
    place.page.set(0);
    if (ask() || loader.busy()) return;
    if (loader.state() === 'failed') loader.retry();
    else loader.reload();
  };

  const filtered = computed(() => applied() !== '' || paramsOf(travelling(filters())) !== paramsOf(travelling(start)));
  const key = options.key ?? '_id';

  return {
    rows: computed(() => loader.value()?.items ?? []),
    total: computed(() => countOf(loader.value())),
    answer: loader.value,
    face: computed(() => faceOf(loader.state(), loader.value()?.items?.length ?? 0, filtered())),
    busy: loader.busy,
    error: loader.error,
    first: computed(() => place.page() * place.size()),
    size: place.size,
    sort: place.sort,
    search,
    filters,
    filtered,
    criteria,
    key,
    put: (row) => {
      loader.change((answer) => ({ ...answer, items: withRow(answer.items ?? [], row, key) }));
    },
    type: (text) => {
      search.set(text);
      clearTimeout(pause);
      if (options.searchOn === 'enter') return;
      pause = setTimeout(() => {
        place.page.set(0);
        ask();
      }, options.searchDelay ?? 350);
    },
    searchNow,
    filter: (changes, how = {}) => {
      filters.update((now) => ({ ...now, ...changes }));
      if (!how.keepPage) place.page.set(0);
      ask();
    },
    clearFilters: () => {
      filters.set(start);
      place.page.set(0);
      search.set('');
      ask();
    },
    table: (event) => {
      place.follow(event);
      ask();
    },
    reload: () => {
      if (!ask()) loader.reload();
    },
    retry: () => {
      if (!ask()) loader.retry();
    },
  };
}

/** Some routes write the total as a text, or leave it out when all rows are there. */
const countOf = (answer: { total?: number | string; items?: unknown[] } | null | undefined): number =>
  Number(answer?.total ?? answer?.items?.length ?? 0);

const paramsOf = (query: Query): string => JSON.stringify(queryParams(query));
