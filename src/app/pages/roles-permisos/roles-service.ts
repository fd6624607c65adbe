/*
 * Wraps the backend's role and permission endpoints and unpacks their answers into plain lists and
 * items. The methods are arrow functions held in fields, so the page can hand them over unbound,
 * as in `load: this.api.list`, and `this` still holds.
 */
import { inject, Injectable } from '@angular/core';
import type { Permiso, Rol } from '@company/rol';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class RolesService {
  private readonly api = inject(ApiService);

  /**
   * An answer without `items` counts as an empty list.
   */
  list = (): Observable<Rol[]> => this.api.list<Partial<ListAnswer<Rol>>>('/roles', { limit: 200 }).pipe(map(({ items = [] }) => items));
  permisos = (): Observable<Permiso[]> =>
    this.api
      .list('/permissions', { limit: 1000 })
      .pipe(map((answer) => completedBy<ListAnswer<Permiso>>({ items: [{ module: 'otros', action: '' }] })(answer).items));
  get = (id: string): Observable<Rol> =>
    this.api.get(apiPath`/roles/${id}`).pipe(
      withItem<ItemAnswer<Rol>>(),
      map(({ item }) => item),
    );
  create = (body: Partial<Rol>): Observable<unknown> => this.api.post('/roles', body);
  /**
   * The id travels in the path and is taken out of the body: update('7', { _id: '7', name: 'x' })
   * sends only the name.
   */
  update = (id: string, { _id, ...body }: Partial<Rol>): Observable<unknown> => this.api.put(apiPath`/roles/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/roles/${id}`);
}
