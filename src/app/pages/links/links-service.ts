/*
 * Sends the requests for the links. The methods are arrow functions in fields, so the page can
 * hand them over bare, as in `load: this.links.list`, without losing `this`.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { recordIn } from '@core/forms/save-whole';
import { Observable } from 'rxjs';
import type { LinkInterno } from './link-interno';

@Injectable({ providedIn: 'root' })
export class LinksService {
  private readonly api = inject(ApiService);

  list = (): Observable<ListAnswer<LinkInterno>> => this.api.list('/internal-links');
  /**
   * Reads the whole list and picks the one with this id from it.
   */
  get = (id: string): Observable<LinkInterno> => this.list().pipe(recordIn(id));
  create = (body: Partial<LinkInterno>): Observable<unknown> => this.api.post('/internal-links', body);
  update = (id: string, body: Partial<LinkInterno>): Observable<unknown> => this.api.put(apiPath`/internal-links/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/internal-links/${id}`);
}
