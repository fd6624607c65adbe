import { ListAnswer } from '@core/api/api-service';
import { firstValueFrom, Observable } from 'rxjs';

export interface EveryPageOptions {
  size?: number;
  /** Stop after so many rows. */
  cap?: number;
  firstPage?: 0 | 1;
}

/** Reads a list to its end, one page after another: what exports need. */
export async function everyPage<Row>(
  load: (page: { page: number; limit: number }) => Observable<ListAnswer<Row>>,
  { size = 200, cap = Infinity, firstPage = 1 }: EveryPageOptions = {},
): Promise<Row[]> {
  const rows: Row[] = [];
  for (let page = firstPage as number; rows.length < cap; page++) {
    const answer = await firstValueFrom(load({ page, limit: size }));
    rows.push(...answer.items);
    if (answer.items.length < size || rows.length >= answer.total) break;
  }
  return rows.slice(0, cap);
}
