import { ListAnswer } from '@core/api/api-service';
import { firstValueFrom, Observable } from 'rxjs';

export interface EveryPageOptions {
  size?: number;
  /** Stop after so many rows. */
  cap?: number;
  firstPage?: 0 | 1;
}

/**
 * Reads a list to its end, one page after another: what exports need.
 *
 *   const todos = await everyPage((page) => this.employees.list({ ...this.lista.criteria(), ...page }));
 */
export async function everyPage<Row>(
  load: (page: { page: number; limit: number }) => Observable<Partial<ListAnswer<Row>> | null>,
  { size = 200, cap = Infinity, firstPage = 1 }: EveryPageOptions = {},
): Promise<Row[]> {
  const rows: Row[] = [];
  for (let page: number = firstPage; rows.length < cap; page++) {
    const answer = await firstValueFrom(load({ page, limit: size }));
    const items = answer?.items ?? [];
    rows.push(...items);
    if (items.length < size || rows.length >= (answer?.total ?? Infinity)) break;
  }
  return rows.slice(0, cap);
}
