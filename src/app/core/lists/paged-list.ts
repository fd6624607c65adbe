import { computed, DestroyRef, inject, signal, Signal } from '@angular/core';
import { ListAnswer, Query, queryParams } from '@core/api/api-service';
import { Observable } from 'rxjs';
import { latest } from './latest';
import { Face, faceOf } from './list-face';

export interface Sorting {
  field: string;
  order: 'asc' | 'desc';
}

/** What a table tells when it is created, paged or sorted. */
export interface TableEvent {
  first?: number | null;
  rows?: number | null;
  sortField?: string | string[] | null;
  sortOrder?: number | null;
}

export interface PagedListOptions<Filters extends Query, Answer> {
  load: (query: Query) => Observable<Answer>;
  /** The filters at start; "Limpiar filtros" goes back to them unless `clear` is called with others. */
  filters?: Filters;
  rows?: number;
  sort?: Sorting;
  /** Number of the first page; most of the backend counts from 1. */
  firstPage?: 0 | 1;
  /** Name of the search parameter. */
  searchAs?: string;
  /** Wait after the last key, in ms. */
  searchDelay?: number;
  onError?: (error: unknown) => void;
}

export interface PagedList<Row, Filters extends Query, Answer> {
  readonly rows: Signal<Row[]>;
  readonly total: Signal<number>;
  /** The whole answer, for the figures that some lists carry. */
  readonly answer: Signal<Answer | undefined>;
  readonly face: Signal<Face>;
  readonly busy: Signal<boolean>;
  /** For the paginator: index of the first row and rows of a page. */
  readonly first: Signal<number>;
  readonly size: Signal<number>;
  readonly sort: Signal<Sorting | null>;
  readonly filters: Signal<Filters>;
  readonly search: Signal<string>;
  /** Some filter or search differs from the start. */
  readonly filtered: Signal<boolean>;
  /** What is asked now without page and limit: what an export of "what I see" sends. */
  readonly criteria: Signal<Query>;
  /** Goes to page 1, unless the page is to be kept. */
  readonly filter: (changes: Partial<Filters>, how?: { keepPage?: boolean }) => void;
  /** Each key of the search box; asks after a pause. */
  readonly type: (text: string) => void;
  /** Enter in the search box. */
  readonly searchNow: (text?: string) => void;
  readonly clearFilters: () => void;
  readonly table: (event: TableEvent) => void;
  /** The same question again, quietly (live events, after a save). */
  readonly reload: () => void;
  readonly retry: () => void;
}

/** A list of which the backend gives one page at a time. It loads by itself when it is created. */
export function pagedList<Row, Filters extends Query = Query, Answer extends ListAnswer<Row> = ListAnswer<Row>>(
  options: PagedListOptions<Filters, Answer>,
): PagedList<Row, Filters, Answer> {
  const firstPage = options.firstPage ?? 1;
  const start = options.filters ?? ({} as Filters);

  const filters = signal(start);
  const search = signal('');
  const page = signal(0);
  const size = signal(options.rows ?? 20);
  const sort = signal<Sorting | null>(options.sort ?? null);

  const criteria = computed<Query>(() => ({
    ...filters(),
    [options.searchAs ?? 'search']: search().trim(),
    sort: sort()?.field,
    order: sort()?.order,
  }));

  const loader = latest<Query, Answer>(options.load, {
    keep: true,
    onAnswer: (answer) => {
      if (answer.items.length || !answer.total || !page()) return;
      // The last row of the last page has gone: show the page before it.
      page.set(Math.min(page() - 1, Math.ceil(answer.total / size()) - 1));
      ask();
    },
    onError: (error) => options.onError?.(error),
  });

  let asked = '';
  let pause: ReturnType<typeof setTimeout> | undefined;
  const ask = (): void => {
    clearTimeout(pause);
    const query = { page: page() + firstPage, limit: size(), ...criteria() };
    const key = JSON.stringify(queryParams(query));
    if (key === asked) return;
    asked = key;
    loader.ask(query);
  };
  inject(DestroyRef).onDestroy(() => {
    clearTimeout(pause);
  });
  ask();

  const searchNow = (text = search()): void => {
    if (text !== search()) search.set(text);
    page.set(0);
    ask();
  };

  return {
    rows: computed(() => loader.value()?.items ?? []),
    total: computed(() => loader.value()?.total ?? 0),
    answer: loader.value,
    face: computed(() => faceOf(loader.state(), loader.value()?.items.length)),
    busy: loader.busy,
    first: computed(() => page() * size()),
    size: size.asReadonly(),
    sort: sort.asReadonly(),
    filters: filters.asReadonly(),
    search: search.asReadonly(),
    filtered: computed(() => search().trim() !== '' || JSON.stringify(queryParams(filters())) !== JSON.stringify(queryParams(start))),
    criteria,
    filter: (changes, how = {}) => {
      filters.update((now) => ({ ...now, ...changes }));
      if (!how.keepPage) page.set(0);
      ask();
    },
    type: (text) => {
      search.set(text);
      clearTimeout(pause);
      pause = setTimeout(searchNow, options.searchDelay ?? 350);
    },
    searchNow,
    clearFilters: () => {
      filters.set(start);
      searchNow('');
    },
    table: (event) => {
      const field = Array.isArray(event.sortField) ? event.sortField[0] : event.sortField;
      size.set(event.rows ?? size());
      page.set(Math.floor((event.first ?? 0) / size()));
      if (field) sort.set({ field, order: event.sortOrder === -1 ? 'desc' : 'asc' });
      ask();
    },
    reload: loader.reload,
    retry: loader.retry,
  };
}
