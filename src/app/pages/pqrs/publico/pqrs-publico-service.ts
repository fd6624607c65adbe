/*
 * Gathers the HTTP calls behind the public PQRS pages: the choices for the form, the filing
 * itself, the lookup by number and document, and the survey. They share one base path under
 * `public/pqrs`. Each method returns an HttpClient observable, so nothing is sent until somebody
 * subscribes, and every further subscription sends the request again.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { completedBy } from '@core/api/completed-by';
import { settings } from '@settings';
import { map, Observable } from 'rxjs';
import type { Pqrs, PqrsOpciones } from '../pqrs';

/** What an outsider learns of a PQRS: `tipo` comes as its label. */
export type PqrsConsultada = Pick<Pqrs, 'radicado' | 'estado' | 'estado_label' | 'created_at' | 'vence' | 'respuesta'> & { tipo?: string };

export interface EncuestaPqrs {
  radicado?: string;
  tipo?: string;
  vence?: string | null;
  ya_respondida?: boolean;
}

/** The requests of the pages that anyone opens, without a session. */
@Injectable({ providedIn: 'root' })
export class PqrsPublicoService {
  private readonly http = inject(HttpClient);
  private readonly base = `${settings.apiBase}/public/pqrs`;

  /**
   * An arrow function in a field keeps its `this`, which lets the filing page hand over `load:
   * this.pqrs.opciones` unbound.
   */
  opciones = (): Observable<PqrsOpciones> =>
    this.http.get(`${this.base}/opciones`).pipe(map(completedBy<PqrsOpciones>({ tipos: [], relaciones: [], centros: [] })));
  radicar = (body: object): Observable<{ radicado?: unknown; mensaje?: unknown } | null> => this.http.post<object>(this.base, body);
  consultar = (body: { radicado: string; documento: string }): Observable<{ item?: PqrsConsultada } | null> =>
    this.http.post<{ item?: PqrsConsultada }>(`${this.base}/consulta`, body);
  encuesta = (token: string): Observable<EncuestaPqrs | null> => this.http.get<EncuestaPqrs>(this.base + apiPath`/encuesta/${token}`);
  /**
   * Posts to the same path that `encuesta` reads: the token alone says which survey is answered.
   */
  calificar = (token: string, body: { calificacion: number; comentario: string }): Observable<{ mensaje?: unknown } | null> =>
    this.http.post<object>(this.base + apiPath`/encuesta/${token}`, body);
}
