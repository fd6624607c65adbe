import { computed, signal, Signal } from '@angular/core';
import { alphabetically } from '@core/names/alphabet';
import { latest, LatestOptions, Told } from './latest';
import { faceOf } from './list-face';
import { FilteredList, Sorting, tablePlace } from './list-view';
import { foldForMatch } from './word-filter';

type SortValue = string | number | boolean | Date | null | undefined;

export interface WholeListOptions<Row, Filters extends object, Question> extends Omit<
  LatestOptions<Question, { items?: Row[] }>,
  'onAnswer'
> {
  /** Rows of a page; left out, all stand on one. */
  size?: number;
  filters?: Filters;
  /** Whether a row passes the filters. */
  matches?: (row: Row, filters: Filters) => boolean;
  /** The texts of a row in which the search looks, without regard to accents and capitals. */
  search?: (row: Row) => readonly unknown[];
  /** What the table's columns sort by. */
  sortBy?: Readonly<Record<string, (row: Row) => SortValue>>;
  sort?: Sorting;
}

export interface WholeList<Row, Filters extends object, Question> extends FilteredList<Row, Filters> {
  /** Every row that came. */
  readonly all: Signal<Row[]>;
  /** What search and filters leave, on all pages, in the order in which it came. */
  readonly found: Signal<Row[]>;
  readonly ask: (question: Question) => void;
  readonly clear: () => void;
}

/**
 * A list that comes in one answer and is searched, filtered, sorted and paged on the screen:
 *
 *   lista = wholeList({
 *     load: () => this.api.list<ListAnswer<Politica>>('/politicas', { limit: 200 }),
 *     search: (politica) => [politica.titulo, politica.codigo],
 *     size: 20,
 *   });
 */
export function wholeList<Row, Filters extends object = object, Question = void>(
  options: WholeListOptions<Row, Filters, Question> & Told<Question>,
): WholeList<Row, Filters, Question> {
  const loader = latest(options);
  const start = options.filters ?? ({} as Filters);
  const place = tablePlace(options.size ?? Infinity, options.sort ?? null);
  const filters = signal(start);
  const search = signal('');

  const all = computed(() => loader.value()?.items ?? []);
  const texts = computed(() => {
    const { search: textsOf } = options;
    return textsOf ? all().map((row) => foldForMatch(textsOf(row).join(' '))) : [];
  });
  const found = computed(() => {
    const query = foldForMatch(search());
    const { matches } = options;
    return all().filter((row, index) => (!query || texts()[index]?.includes(query)) && (!matches || matches(row, filters())));
  });
  const sorted = computed(() => inOrder(found(), place.sort(), options.sortBy));
  // A page beyond the end shows the last one.
  const page = computed(() => Math.max(0, Math.min(place.page(), Math.ceil(found().length / place.size()) - 1)));
  const first = computed(() => (page() ? page() * place.size() : 0));

  const find = (text = search()): void => {
    search.set(text);
    place.page.set(0);
  };

  return {
    all,
    found,
    rows: computed(() => sorted().slice(first(), first() + place.size())),
    total: computed(() => found().length),
    face: computed(() => faceOf(loader.state(), found().length)),
    busy: loader.busy,
    first,
    size: place.size,
    sort: place.sort,
    search,
    filters,
    filtered: computed(() => search().trim() !== '' || JSON.stringify(filters()) !== JSON.stringify(start)),
    type: find,
    searchNow: find,
    filter: (changes, how = {}) => {
      filters.update((now) => ({ ...now, ...changes }));
      if (!how.keepPage) place.page.set(0);
    },
    clearFilters: () => {
      filters.set(start);
      find('');
    },
    table: place.follow,
    ask: loader.ask,
    reload: loader.reload,
    retry: loader.retry,
    clear: loader.clear,
  };
}

/** A sorted copy; rows without a value come last in either direction. */
function inOrder<Row>(rows: Row[], sort: Sorting | null, sortBy: WholeListOptions<Row, object, void>['sortBy']): Row[] {
  const valueOf = sort && sortBy?.[sort.field];
  if (!valueOf) return rows;
  const direction = sort.order === 'desc' ? -1 : 1;
  return rows
    .map((row) => ({ row, value: valueOf(row) ?? '' }))
    .sort((a, b) => {
      if (a.value === '' || b.value === '') return Number(a.value === '') - Number(b.value === '');
      if (typeof a.value === 'string' && typeof b.value === 'string') return direction * alphabetically(a.value, b.value);
      return direction * (Number(a.value) - Number(b.value));
    })
    .map(({ row }) => row);
}
