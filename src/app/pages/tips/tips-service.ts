/*
 * Reads and writes tips through the API. Reading a single tip means fetching a list and picking
 * the tip out by its identifier, with a second list searched by title if the first one answers
 * 404.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { errorStatus } from '@core/api/http-errors';
import { recordIn } from '@core/forms/save-whole';
import { catchError, Observable, throwError } from 'rxjs';
import type { Tip } from './tip';

@Injectable({ providedIn: 'root' })
export class TipsService {
  private readonly api = inject(ApiService);

  /**
   * The query is spread last, so a limit given by the caller wins over 200.
   */
  list = (query: Query = {}): Observable<Partial<ListAnswer<Tip>>> => this.api.list('/tips', { limit: 200, ...query });
  /** Out of the list: a tip has no address of its own. */
  get = (id: string, titulo = ''): Observable<Tip> =>
    this.list().pipe(
      recordIn(id),
      // An older one isn't among the newest two hundred.
      catchError((error: unknown) =>
        errorStatus(error) === 404 && titulo ? this.list({ search: titulo }).pipe(recordIn(id)) : throwError(() => error),
      ),
    );
  /**
   * These are arrow fields because TipsPage hands them on without calling them; a plain method
   * would lose its this.
   */
  create = (body: Partial<Tip>): Observable<unknown> => this.api.post('/tips', body);
  /**
   * The identifier goes into the path and is taken out of the body.
   */
  update = (id: string, { _id, ...body }: Partial<Tip>): Observable<unknown> => this.api.put(apiPath`/tips/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/tips/${id}`);
}
