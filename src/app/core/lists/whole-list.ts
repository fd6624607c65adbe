import { computed, signal, Signal, untracked } from '@angular/core';
import { alphabetically } from '@core/names/alphabet';
import { Observable } from 'rxjs';
import { Asking, latest, Told } from './latest';
import { faceOf } from './list-face';
import { FilteredList, Sorting, tablePlace, withRow } from './list-view';
import { foldForMatch, matcher } from './word-filter';

type SortValue = string | number | boolean | Date | null | undefined;

/** What is looked for. */
export interface Looking<Filters> {
  search: string;
  /** The same as it stands in the box, blanks included. */
  typed: string;
  filters: Filters;
}

export interface WholeListOptions<Row, Filters extends object, Question, Answer = object> extends Asking<Question> {
  load: (question: Question, looking: Looking<Filters>) => Observable<Answer & { items?: Row[] }>;
  /** Keep page and rows when `of` changes, until the next ones are here. Search and filters stay in any case. */
  keep?: boolean;
  onError?: (error: unknown, question: Question) => void;
  /** Rows of a page; left out, all stand on one. */
  size?: number;
  filters?: Filters;
  /** Whether a row passes the filters. */
  matches?: (row: Row, filters: Filters) => boolean;
  /**
   * The texts of a row in which the search looks. Or the backend looks: then `load` is told what for, and
   * asked again at Enter, "Buscar" and each filter; with a `searchDelay` also after typing.
   */
  search?: ((row: Row) => readonly unknown[]) | 'backend';
  /** How it looks, where it isn't by `matchesWords`: `matchesPlainly`, `matchesAllWords`. */
  searchBy?: (text: string, query: string) => boolean;
  /** Wait after the last key, in ms, where looking through many rows would hold up the typing. */
  searchDelay?: number;
  /** What the table's columns sort by. */
  sortBy?: Readonly<Record<string, (row: Row) => SortValue>>;
  /** How texts are sorted, where it isn't as in a dictionary: `byCharacter`, for which a missing one is the first. */
  compare?: (one: string, other: string) => number;
  sort?: Sorting;
  /** By what a row is known, where it isn't `_id`. */
  key?: string;
}

export interface WholeList<Row, Filters extends object, Question, Answer = object> extends FilteredList<Row, Filters> {
  /** The whole answer, for the figures that some lists carry. */
  readonly answer: Signal<(Answer & { items?: Row[] }) | undefined>;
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
export function wholeList<Row, Filters extends object = object, Question = void, Answer = object>(
  options: WholeListOptions<Row, Filters, Question, Answer> & Told<Question>,
): WholeList<Row, Filters, Question, Answer> {
  const start = options.filters ?? ({} as Filters);
  const place = tablePlace(options.size ?? Infinity, options.sort ?? null);
  const filters = signal(start);
  const search = signal('');
  const { search: textsOf, searchBy, searchDelay, matches, key = '_id' } = options;
  /** The text in force: what the backend was told, or else what stands in the search box, once the pause is over. */
  const applied = signal('');
  let pause: ReturnType<typeof setTimeout> | undefined;

  let shown: Question | undefined;
  const loader = latest<Answer & { items?: Row[] }, Question>({
    ...options,
    keep: options.keep ?? textsOf === 'backend',
    load: (question) =>
      untracked(() => {
        if (textsOf === 'backend') applied.set(search().trim());
        return options.load(question, { search: applied(), typed: search(), filters: filters() });
      }),
    onAnswer: (_, question) => {
      if (question !== shown && !options.keep) place.page.set(0);
      shown = question;
    },
  });

  const all = computed(() => loader.value()?.items ?? []);
  const texts = computed(() => {
    if (typeof textsOf !== 'function') return [];
    const joined = all().map((row) => textsOf(row).join(' '));
    return searchBy ? joined : joined.map(foldForMatch);
  });
  const found = computed(() => {
    const query = applied().trim();
    const hit = searchBy ? (text: string): boolean => searchBy(text, query) : matcher(query);
    return all().filter(
      (row, index) => (!query || textsOf === 'backend' || hit(texts()[index] ?? '')) && (!matches || matches(row, filters())),
    );
  });
  const sorted = computed(() => inOrder(found(), place.sort(), options));
  // A page beyond the end shows the last one.
  const page = computed(() => Math.max(0, Math.min(place.page(), Math.ceil(found().length / place.size()) - 1)));
  const first = computed(() => (page() ? page() * place.size() : 0));
  const filtered = computed(() => applied().trim() !== '' || JSON.stringify(filters()) !== JSON.stringify(start));

  /** What is looked for has changed: the backend is asked, where it is the one that looks. */
  const look = (page = 0): void => {
    clearTimeout(pause);
    place.page.set(page);
    if (textsOf === 'backend') loader.retry();
    else applied.set(search());
  };
  const searchNow = (text = search()): void => {
    search.set(text);
    look();
  };

  return {
    answer: loader.value,
    all,
    found,
    rows: computed(() => sorted().slice(first(), first() + place.size())),
    total: computed(() => found().length),
    face: computed(() => faceOf(loader.state(), found().length, filtered())),
    busy: loader.busy,
    error: loader.error,
    first,
    size: place.size,
    sort: place.sort,
    search,
    filters,
    filtered,
    key,
    put: (row) => {
      loader.change((answer) => ({ ...answer, items: withRow(answer.items ?? [], row, key) }));
    },
    type: (text) => {
      search.set(text);
      clearTimeout(pause);
      if (searchDelay) pause = setTimeout(look, searchDelay);
      else if (textsOf !== 'backend') look();
    },
    searchNow,
    filter: (changes, how = {}) => {
      filters.update((now) => ({ ...now, ...changes }));
      look(how.keepPage ? place.page() : 0);
    },
    clearFilters: () => {
      filters.set(start);
      searchNow('');
    },
    table: place.follow,
    ask: loader.ask,
    reload: () => {
      if (textsOf === 'backend' && search().trim() !== applied()) look();
      else loader.reload();
    },
    retry: loader.retry,
    clear: loader.clear,
  };
}

/** Accented letters come after z, as some reports sort them. */
export const byCharacter = (one: string, other: string): number => (one < other ? -1 : Number(one > other));

/** A sorted copy; in a dictionary's order rows without a value come last in either direction. */
function inOrder<Row>(
  rows: Row[],
  sort: Sorting | null,
  { sortBy, compare = alphabetically }: Pick<WholeListOptions<Row, object, void>, 'sortBy' | 'compare'>,
): Row[] {
  const valueOf = sort && sortBy?.[sort.field];
  if (!valueOf) return rows;
  const direction = sort.order === 'desc' ? -1 : 1;
  return rows
    .map((row) => ({ row, value: valueOf(row) ?? '' }))
    .sort((a, b) => {
      if (compare !== byCharacter && (a.value === '' || b.value === '')) return Number(a.value === '') - Number(b.value === '');
      if (typeof a.value === 'string' && typeof b.value === 'string') return direction * compare(a.value, b.value);
      return direction * (Number(a.value) - Number(b.value));
    })
    .map(({ row }) => row);
}
