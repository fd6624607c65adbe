/*
 * Maps what the PQRS pages need onto API requests, one function for a request. Answers pass
 * through as they come, except for the form options, which are given empty lists to fall back on,
 * and a single record, which is taken out of its `item` wrapper.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { withItem } from '@core/api/with-item';
import { map, Observable } from 'rxjs';
import type { Pqrs, PqrsOpciones, PqrsResumen } from './pqrs';

@Injectable({ providedIn: 'root' })
export class PqrsService {
  private readonly api = inject(ApiService);

  /**
   * These are arrow fields, so `this` stays bound when one is handed over uncalled, as in `load:
   * this.pqrs.resumen`.
   */
  list = (query: Query): Observable<Partial<ListAnswer<Pqrs>>> => this.api.getRaw('/pqrs', query);
  resumen = (): Observable<PqrsResumen> => this.api.getRaw('/pqrs/resumen');
  opciones = (): Observable<PqrsOpciones> =>
    this.api.getRaw('/public/pqrs/opciones').pipe(map(completedBy<PqrsOpciones>({ tipos: [], relaciones: [], centros: [] })));
  get = (id: string): Observable<Pqrs> =>
    this.api.getRaw(apiPath`/pqrs/${id}`).pipe(
      withItem<ItemAnswer<Pqrs>>(),
      map(({ item }) => item),
    );
  radicar = (body: object): Observable<{ item?: Partial<Pick<Pqrs, '_id' | 'radicado'>> }> => this.api.post('/pqrs', body);
  guardar = (id: string, body: object): Observable<unknown> => this.api.put(apiPath`/pqrs/${id}`, body);
  enlaceEncuesta = (id: string): Observable<{ url?: unknown; vence?: string | null }> =>
    this.api.post(apiPath`/pqrs/${id}/encuesta-enlace`, {});
}
