/*
 * Holds the requests for sendings and their settings, and fills the gaps in answers so that pages
 * can read them without checks. The methods are arrow functions in fields, so they can be handed
 * over by name, as with this.firma.config or this.firma.crear, and still find api.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { CodigoPresencial, ConfigFirma, DocumentoFirma, ResultadoEnvioFirma, SolicitudFirma } from './solicitud-firma';

export interface ListaFirma {
  items?: SolicitudFirma[];
  /**
   * Any figure may be absent; the page then shows a dash.
   */
  kpis?: { pendientes?: number; vencidas?: number; firmadas_mes?: number };
  /** The kinds of documents, key by key. */
  tipos?: Record<string, string>;
}

export interface NuevoEnvio {
  employee_id: string;
  documentos: Pick<DocumentoFirma, 'tipo' | 'nombre' | 'url'>[];
  /** Empty: the address in the worker's file. */
  correo?: string;
  enviar_correo: boolean;
}

/**
 * Even an answer of null becomes a whole result, with an empty enlace by which the page knows that
 * the link didn't arrive.
 */
const enviado = completedBy<ResultadoEnvioFirma>({ enlace: '', codigo: '', correo_enviado: false, correo: '', avisos: [] });

@Injectable({ providedIn: 'root' })
export class FirmaService {
  private readonly api = inject(ApiService);

  listar = (query: Query): Observable<ListaFirma> =>
    this.api.getRaw('/firma', query).pipe(map(completedBy<ListaFirma>({ items: [{ documentos: [] }] })));
  crear = (envio: NuevoEnvio): Observable<ResultadoEnvioFirma> => this.api.post('/firma', envio).pipe(map(enviado));
  reenviar = (id: string): Observable<ResultadoEnvioFirma> => this.api.post(apiPath`/firma/${id}/reenviar`, {}).pipe(map(enviado));
  anular = (id: string): Observable<unknown> => this.api.post(apiPath`/firma/${id}/anular`, {});
  presencial = (id: string): Observable<CodigoPresencial> => this.api.post(apiPath`/firma/${id}/codigo-presencial`, {});

  /**
   * The settings come along with the answer about document kinds but are written to an address of
   * their own. Null or absent settings become an empty object.
   */
  config = (): Observable<ConfigFirma> =>
    this.api.getRaw<{ config?: ConfigFirma | null }>('/firma/tipos').pipe(map(({ config }) => config ?? {}));
  /**
   * Sends the whole object, so the caller has to pass on the keys it doesn't know as well.
   */
  guardarConfig = (config: ConfigFirma): Observable<unknown> => this.api.put('/firma/config', config);
}
