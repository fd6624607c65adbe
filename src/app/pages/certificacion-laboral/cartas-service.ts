/*
 * Carries the requests for employment letters and for the signer in whose name they go out.
 * Letters are listed, generated and fetched as PDF; the signer is read into the shape the form
 * edits and written back from it. Nothing is kept here between calls: whether a signer is created
 * or changed depends only on the `_id` in the form that is passed in.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer } from '@core/api/api-service';
import { listToEnd } from '@core/lists/every-page';
import { map, Observable } from 'rxjs';
import type { CartaLaboral, SolicitudCarta } from './carta-laboral';
import { cuerpoFirma, FirmaCarta, firmaActiva, firmaEditable, FormFirma } from './firma-carta';

@Injectable({ providedIn: 'root' })
export class CartasService {
  private readonly api = inject(ApiService);
  private readonly http = inject(HttpClient);

  list = (): Observable<{ items?: CartaLaboral[] }> => listToEnd(this.api, '/cartas', { limit: 1000 });
  generate = (body: SolicitudCarta): Observable<Partial<ItemAnswer<CartaLaboral>> & { codigo?: string }> =>
    this.api.post('/cartas/generate', body);
  /** Read where it is stored, which is outside the API. */
  pdf = (url: string): Observable<Blob> => this.http.get(url, { responseType: 'blob' });

  /**
   * With no signer stored this still answers, with an empty form that has no `_id`, so the next
   * save creates one.
   */
  firma = (): Observable<FormFirma> =>
    this.api.list<{ items?: FirmaCarta[] }>('/firmas', { limit: 10 }).pipe(map(({ items = [] }) => firmaEditable(firmaActiva(items))));
  /** As it is stored now, where the answer says so. */
  guardarFirma(firma: FormFirma): Observable<FirmaCarta | undefined> {
    const body = cuerpoFirma(firma);
    const answer = firma._id
      ? this.api.put<Partial<ItemAnswer<FirmaCarta>>>(apiPath`/firmas/${firma._id}`, body)
      : this.api.post<Partial<ItemAnswer<FirmaCarta>>>('/firmas', body);
    // Undefined when the answer carries no item; the caller must then keep what it has.
    return answer.pipe(map((saved) => saved.item));
  }
}
