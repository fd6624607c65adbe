/*
 * Turns the library's operations into requests under /documentacion and gives back observables.
 * The operations are arrow functions held in fields, which keeps `this` bound when the pages hand
 * them over bare, as in `load: this.documentos.list`; as ordinary methods they would lose `api`.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { map, Observable } from 'rxjs';
import type { CategoriaDocumento, DatosDocumento, DocumentoPublicado } from './documento';

@Injectable({ providedIn: 'root' })
export class DocumentacionService {
  private readonly api = inject(ApiService);

  list = (categoria: CategoriaDocumento): Observable<ListAnswer<DocumentoPublicado>> => this.api.list('/documentacion', { categoria });
  /**
   * The server wraps the document as { item }; callers get the document itself, after `withItem`
   * has handled the answer.
   */
  get = (id: string): Observable<DocumentoPublicado> =>
    this.api.get(apiPath`/documentacion/${id}`).pipe(
      withItem<ItemAnswer<DocumentoPublicado>>(),
      map(({ item }) => item),
    );
  create = (body: DatosDocumento): Observable<unknown> => this.api.post('/documentacion', body);
  update = (id: string, body: DatosDocumento): Observable<unknown> => this.api.put(apiPath`/documentacion/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/documentacion/${id}`);
}
