import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { CodigoQr, ResultadoDecodificacionQr } from './codigo-qr';

/** The one client of the codes that guards scan. What is in a code only the backend reads. */
@Injectable({ providedIn: 'root' })
export class QrService {
  private readonly api = inject(ApiService);

  /** The oldest codes don't say that they are of the first version. */
  list = (query: Query = {}): Observable<ListAnswer<CodigoQr>> =>
    this.api.list('/qr', query).pipe(map(completedBy<ListAnswer<CodigoQr>>({ items: [{ version: 1 }] })));
  get = (id: string): Observable<ItemAnswer<CodigoQr>> => this.api.get(apiPath`/qr/${id}`).pipe(withItem());
  generate = (body: { un_id: string; tipo: 'un' | 'punto'; nombre_ronda?: string }): Observable<ItemAnswer<CodigoQr>> =>
    this.api.post('/qr/generate', body).pipe(map(completedBy<ItemAnswer<CodigoQr>>({ item: { ...body, version: 2, cipher_text: '' } })));
  decode = (cipher_text: string): Observable<ResultadoDecodificacionQr> =>
    this.api
      .post('/qr/decode', { cipher_text })
      .pipe(map(completedBy<ResultadoDecodificacionQr>({ version: 1, registered: false, payload: {} })));
  disable = (id: string): Observable<unknown> => this.api.post(apiPath`/qr/${id}/disable`, {});
}
