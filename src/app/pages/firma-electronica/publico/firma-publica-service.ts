/*
 * Speaks to the public signing addresses through HttpClient itself, with the link's token as the
 * only proof of who is asking. A signer's requests follow one another: sesion, leido for the
 * documents, pedirCodigo, firmar. validar stands apart and takes no token, only the code that
 * somebody wants to check.
 */
import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { completedBy } from '@core/api/completed-by';
import { errorStatus } from '@core/api/http-errors';
import { settings } from '@settings';
import { catchError, map, Observable, of, throwError } from 'rxjs';
import type { SesionFirma, ValidacionFirma } from './sesion-firma';

/** The requests of the pages that workers and outsiders open, without a session. The link's token never stands in an address. */
@Injectable({ providedIn: 'root' })
export class FirmaPublicaService {
  private readonly http = inject(HttpClient);
  private readonly base = `${settings.apiBase}/public/firma`;

  /**
   * The employee and the documents are filled in when absent, so the page can go through the
   * documents without a check.
   */
  sesion = (token: string): Observable<SesionFirma> =>
    this.http.get(`${this.base}/sesion`, conToken(token)).pipe(map(completedBy<SesionFirma>({ empleado: {}, documentos: [] })));
  leido = (token: string, id: string): Observable<unknown> => this.http.post(this.base + apiPath`/leido/${id}`, {}, conToken(token));
  pedirCodigo = (token: string): Observable<unknown> => this.http.post(`${this.base}/codigo`, {}, conToken(token));
  /**
   * acepta has the type true and not boolean, so a call that passes false doesn't compile.
   */
  firmar = (token: string, body: { firma: string; codigo: string; acepta: true }): Observable<unknown> =>
    this.http.post(`${this.base}/firmar`, body, conToken(token));

  /** A code that doesn't exist is an answer, too. */
  validar = (codigo: string): Observable<ValidacionFirma> =>
    this.http
      .get<ValidacionFirma>(this.base + apiPath`/validar/${codigo}`)
      .pipe(catchError((error: unknown) => (errorStatus(error) === 404 ? of({ valido: false }) : throwError(() => error))));
}

/**
 * May stand below the class because it is read only when a request is made, long after the module
 * has loaded.
 */
const conToken = (token: string): { headers: HttpHeaders } => ({ headers: new HttpHeaders({ 'X-Firma-Token': token }) });
