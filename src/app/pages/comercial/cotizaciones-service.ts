/*
 * Wraps the server calls for commercial quotations: simulating, creating, reading, saving,
 * changing state, sending and downloading. Each method returns an Observable and keeps no result
 * here. Some answers pass through a skeleton of expected parts before callers see them. The shared
 * subject for changes is not fired by these methods, so whoever writes a quotation has to announce
 * it.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { withItem } from '@core/api/with-item';
import { asSent } from '@core/forms/created-once';
import { concatMap, map, mergeMap, Observable, Subject, toArray } from 'rxjs';
import type { Cotizacion, CotizacionForm, EstadoCotizacion, OpcionesCotizacion, SimulacionCotizacion } from './cotizacion';
import type { RespuestaParametros } from './estrategia';
import { OportunidadesService } from './oportunidades-service';

export interface Envio {
  correo?: string;
  mensaje?: string;
}

/**
 * Lists the nested parts that readers use without a guard, such as the expense lists that the
 * costing workbook maps over directly. The supervisors are not among them, so their readers need a
 * default of their own.
 */
const simulacionCompleta = completedBy<SimulacionCotizacion>({
  items: [{ costo: {} }],
  resultado: { resumen: {}, operacionales: [], variables: [] },
});

type CotizacionLeida = OpcionesCotizacion & { cotizacion: Cotizacion };

@Injectable({ providedIn: 'root' })
export class CotizacionesService {
  private readonly api = inject(ApiService);
  /**
   * Supplies the list of an opportunity's quotations for the search of a lost draft. That search
   * keeps those in state "borrador", reads them in full one after another, and gathers them into
   * one array before comparing. With no drafts the array is empty, yet the comparison still runs.
   */
  private readonly oportunidades = inject(OportunidadesService);

  /** A quotation was written, perhaps by a dialog that was closed before the answer came. */
  readonly cambios = new Subject<void>();

  parametros = (): Observable<RespuestaParametros> =>
    this.api.get('/comercial/parametros').pipe(map(completedBy<RespuestaParametros>({ parametros: {} })));
  leer = (id: string): Observable<CotizacionLeida> =>
    this.api
      .get(apiPath`/comercial/cotizaciones/${id}`)
      .pipe(withItem('cotizacion'), map(completedBy<CotizacionLeida>({ cotizacion: { items: [] } })));
  simular = (form: CotizacionForm): Observable<SimulacionCotizacion> =>
    this.api.post('/comercial/cotizaciones/simular', form).pipe(map(simulacionCompleta));
  /**
   * The body is a form plus the opportunity it belongs to, or null for none. The identifier is
   * optional in the answer, so callers must cope without it.
   */
  crear = (body: CotizacionForm & { oportunidad_id: string | null }): Observable<{ id?: string }> =>
    this.api.post('/comercial/cotizaciones', body);
  /** The draft that was stored of what was sent, though the answer got lost. Those known before may say the same on purpose. */
  buscarBorrador = (oportunidadId: string, sent: CotizacionForm, conocidas: readonly object[]): Observable<string | null> =>
    this.oportunidades.cotizaciones(oportunidadId).pipe(
      mergeMap(({ items = [] }) => items.filter(({ estado }) => estado === 'borrador')),
      concatMap(({ _id }) => this.leer(_id)),
      toArray(),
      map((leidas) => ({ items: leidas.map(({ cotizacion }) => cotizacion) })),
      asSent(sent, conocidas),
    );
  /**
   * The server's answer is dropped and the given identifier returned, which gives saving the same
   * result shape as creating.
   */
  guardar = (id: string, body: CotizacionForm): Observable<{ id?: string }> =>
    this.api.put(apiPath`/comercial/cotizaciones/${id}`, body).pipe(map(() => ({ id })));
  estado = (id: string, estado: EstadoCotizacion): Observable<unknown> =>
    this.api.post(apiPath`/comercial/cotizaciones/${id}/estado`, { estado });
  enviar = (id: string, envio: Envio): Observable<{ enviada_a?: string }> =>
    this.api.post(apiPath`/comercial/cotizaciones/${id}/enviar`, envio);
  pdf = (id: string): Observable<Blob> => this.api.download(apiPath`/comercial/cotizaciones/${id}/pdf`);
}
