/*
 * Reads and writes offices under one API path, for the page to hand on as plain functions. They
 * are arrow properties, so this stays bound when OficinasPage passes them without calling them; as
 * ordinary methods they would lose the api field.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { map, Observable } from 'rxjs';
import type { Oficina } from './oficina';

@Injectable({ providedIn: 'root' })
export class OficinasService {
  private readonly api = inject(ApiService);

  list = (query: Query = {}): Observable<ListAnswer<Oficina>> => this.api.list('/piezas/oficinas', query);
  /**
   * The answer wraps the record in item, and map takes it out, so callers get the bare office.
   * withItem stands before it in the pipe and sees the whole answer.
   */
  get = (id: string): Observable<Oficina> =>
    this.api.get(apiPath`/piezas/oficinas/${id}`).pipe(
      withItem<ItemAnswer<Oficina>>(),
      map(({ item }) => item),
    );
  create = (body: Partial<Oficina>): Observable<unknown> => this.api.post('/piezas/oficinas', body);
  update = (id: string, body: Partial<Oficina>): Observable<unknown> => this.api.put(apiPath`/piezas/oficinas/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/piezas/oficinas/${id}`);
}
