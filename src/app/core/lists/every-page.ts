import { ListAnswer } from '@core/api/api-service';
import { firstValueFrom, Observable } from 'rxjs';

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
export async function everyPage<Row>(load: Load<Row>, options: EveryPageOptions = {}): Promise<Row[]> {
  const { rows, changed } = await readThrough(load, options);
  return changed ? (await readThrough(load, options)).rows : rows;
}

async function readThrough<Row>(
  load: Load<Row>,
  { size = 200, cap = Infinity, firstPage = 1 }: EveryPageOptions,
): Promise<{ rows: Row[]; changed: boolean }> {
  const rows: Row[] = [];
  const known = new Set<string>();
  let total: number | undefined;
  let changed = false;
  for (let page: number = firstPage; rows.length < cap; page++) {
    const answer = await firstValueFrom(load({ page, limit: size }));
    const items = answer?.items ?? [];
    const before = total;
    total = answer?.total ?? total;
    changed ||= before !== undefined && total !== before;
    const fresh = items.filter((row) => !known.has(nameOf(row)));
    // A backend that knows no pages gives the same one for ever.
    if (!fresh.length) break;
    changed ||= fresh.length < items.length;
    rows.push(...fresh);
    for (const row of fresh) known.add(nameOf(row));
    if (items.length < size || rows.length >= (total ?? Infinity)) break;
  }
  return { rows: rows.slice(0, cap), changed };
}

/** What tells a row from others: all that it says, where it has no name. */
function nameOf(row: unknown): string {
  const id = (row as { _id?: unknown } | null)?._id;
  return typeof id === 'string' ? id : JSON.stringify(row);
}
