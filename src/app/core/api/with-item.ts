import { HttpErrorResponse } from '@angular/common/http';
import { mergeMap, Observable, of, OperatorFunction, throwError } from 'rxjs';

type Block = Readonly<Record<string, unknown>>;
const isBlock = (value: unknown): value is Block => typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * One record comes bare from some backends, from others as `item`, or under a name of its own. Here it always comes
 * under that name, beside whatever came with it. An answer without the record is a failed reading: an empty form would
 * pass for the record, and be saved over it.
 *
 *   get = (id: string): Observable<ItemAnswer<Arma>> => this.api.get(apiPath`/armas/${id}`).pipe(withItem());
 *
 * `key` is the field by which the record is known.
 */
export const withItem = <Answer extends object>(name = 'item', key = '_id'): OperatorFunction<unknown, Answer> =>
  mergeMap((answer): Observable<Answer> => {
    const came = isBlock(answer) ? answer : {};
    const record = [came[name], came['item'], came['data'], came].find((one) => isBlock(one) && !!one[key]);
    if (!record) return throwError(() => new HttpErrorResponse({ status: 404 }));
    return of({ ...(record === came ? {} : came), [name]: record } as Answer);
  });
