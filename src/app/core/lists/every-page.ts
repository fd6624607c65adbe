import type { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { defer, firstValueFrom, map, Observable, of, switchMap } from 'rxjs';

export interface EveryPageOptions {
  size?: number;
  /** Stop after so many rows. */
  cap?: number;
  firstPage?: 0 | 1;
}

type Load<Row> = (page: { page: number; limit: number }) => Observable<Partial<ListAnswer<Row>> | null>;

/**
 * Reads a list to its end, one page after another: what exports need.
 *
 *   const todos = await everyPage((page) => this.employees.list({ ...this.lista.criteria(), ...page }));
 *
 * Whoever is created or deleted meanwhile pushes others from one page to the next, where they are missed or come twice:
 * then it is read once more.
 */
export const everyPage = <Row>(load: Load<Row>, options: EveryPageOptions = {}): Promise<Row[]> => firstValueFrom(allRows(load, options));

/**
 * A list whose figures or choices speak of all of it, also where it has grown beyond its `limit`:
 *
 *   load: () => listToEnd<Carta>(this.api, '/cartas', { limit: 1000 }),
 *
 * Where the backend gives no more although there are, `total` says how many there are.
 */
export function listToEnd<Row>(api: ApiService, path: string, query: Query = {}): Observable<ListAnswer<Row>> {
  let told = 0;
  const load: Load<Row> = ({ page }) =>
    // An answer without a word is a failure, not an empty list.
    api.list<Partial<ListAnswer<Row>>>(path, page > 1 ? { ...query, page } : query).pipe(
      map(({ items = [], total }) => {
        told = total ?? 0;
        return { items, total };
      }),
    );
  const size = Number(query['limit'] ?? Infinity);
  return allRows(load, { size }).pipe(map((items) => ({ items, total: Math.max(items.length, told) })));
}

const allRows = <Row>(load: Load<Row>, options: EveryPageOptions): Observable<Row[]> =>
  defer(() => readThrough(load, options, false)).pipe(
    switchMap((rows) => (rows ? of(rows) : readThrough(load, options, true))),
  ) as Observable<Row[]>;

/** Null as soon as the list has changed on the way, unless it is the last try. */
function readThrough<Row>(
  load: Load<Row>,
  { size = 200, cap = Infinity, firstPage = 1 }: EveryPageOptions,
  last: boolean,
): Observable<Row[] | null> {
  const rows: Row[] = [];
  const known = new Set<string>();
  let total: number | undefined;
  let changed = false;

  /** Whether there may be more. */
  const take = (answer: Partial<ListAnswer<Row>> | null): boolean => {
    const items = answer?.items ?? [];
    const before = total;
    total = answer?.total ?? total;
    changed ||= before !== undefined && total !== before;
    const fresh = known.size ? items.filter((row) => !known.has(nameOf(row))) : items;
    // A backend that knows no pages gives the same one for ever.
    if (!fresh.length) return false;
    changed ||= fresh.length < items.length;
    rows.push(...fresh);
    for (const row of fresh) known.add(nameOf(row));
    if (changed && !last) return false;
    // Some give fewer than they are asked for: where there is a total, it counts.
    return rows.length < cap && (total === undefined ? items.length >= size : rows.length < total);
  };
  const end = (): Observable<Row[] | null> => of(changed && !last ? null : rows.slice(0, cap));
  const from = (page: number): Observable<Row[] | null> =>
    load({ page, limit: size }).pipe(switchMap((answer) => (take(answer) ? from(page + 1) : end())));
  return from(firstPage);
}

/** What tells a row from others: all that it says, where it has no name. */
function nameOf(row: unknown): string {
  const id = (row as { _id?: unknown } | null)?._id;
  return typeof id === 'string' ? id : JSON.stringify(row);
}
