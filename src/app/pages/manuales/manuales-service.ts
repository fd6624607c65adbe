/*
 * Sends the requests for manuals. The members are arrow functions, so `ManualesPage` can hand
 * `create`, `update` and `remove` to its form without losing `this`.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { errorStatus } from '@core/api/http-errors';
import { recordIn } from '@core/forms/save-whole';
import { catchError, Observable, throwError } from 'rxjs';
import type { Manual } from './manual';

@Injectable({ providedIn: 'root' })
export class ManualesService {
  private readonly api = inject(ApiService);

  /**
   * The query is spread last, so a limit given by the caller replaces the 200.
   */
  list = (query: Query = {}): Observable<ListAnswer<Manual>> => this.api.list('/manuales', { limit: 200, ...query });
  /**
   * Picks one manual out of a list. If it isn't there and a title is known, a search by that title
   * follows; other errors, or a 404 without a title, are passed on unchanged.
   */
  get = (id: string, titulo = ''): Observable<Manual> =>
    this.list().pipe(
      recordIn(id),
      // An older one isn't among the newest two hundred.
      catchError((error: unknown) =>
        errorStatus(error) === 404 && titulo ? this.list({ search: titulo }).pipe(recordIn(id)) : throwError(() => error),
      ),
    );
  create = (body: Partial<Manual>): Observable<unknown> => this.api.post('/manuales', body);
  update = (id: string, body: Partial<Manual>): Observable<unknown> => this.api.put(apiPath`/manuales/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/manuales/${id}`);
}
