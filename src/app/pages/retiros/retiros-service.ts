/*
 * Makes the requests for terminations and turns their answers into the shapes that the page and
 * RetiroAbierto work with. Answers that come in more than one form are evened out here, so callers
 * see one. The methods are arrow functions held in fields: they keep their this when handed over
 * bare, as the page does with motivos and crear.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { withItem } from '@core/api/with-item';
import { Opcion } from '@core/names/words';
import type { ResultadoEnvioFirma } from '@pages/firma-electronica/solicitud-firma';
import { map, Observable } from 'rxjs';
import { ConfigDocumentosRetiro, cuerpoDeRetiro, motivosDe, Retiro, RetiroForm } from './retiro';

/**
 * Each figure may be absent from an answer, so readers must allow for undefined.
 */
export interface CifrasRetiros {
  en_proceso?: number;
  sin_pago?: number;
  cerrados_mes?: number;
}

export interface NuevoRetiro {
  employee_id: string | null;
  motivo: string;
  fecha_retiro: string | null;
  fecha_notificacion: string | null;
  hechos: string;
}

/**
 * These values go into requests as they stand, in the path of the PDF and in the list for
 * signature; renaming one changes what is asked for.
 */
export type DocumentoRetiro = 'carta' | 'paz-y-salvo';
export type SoporteRetiro = 'renuncia' | 'pago';

@Injectable({ providedIn: 'root' })
export class RetirosService {
  private readonly api = inject(ApiService);

  motivos = (): Observable<Opcion[]> => this.api.getRaw('/retiros/motivos').pipe(map(motivosDe));
  /**
   * The figures come under kpis or bare: { kpis: { sin_pago: 0 } } and { sin_pago: 0 } give the
   * same result.
   */
  cifras = (): Observable<CifrasRetiros> =>
    this.api.getRaw<{ kpis?: CifrasRetiros } & CifrasRetiros>('/retiros/kpis').pipe(map((answer) => answer.kpis ?? answer));
  listar = (query: Query): Observable<Partial<ListAnswer<Retiro>>> => this.api.getRaw('/retiros', query);
  /** Its identifier, when the answer names one. */
  crear = (retiro: NuevoRetiro): Observable<string | undefined> =>
    this.api.post<{ item?: Retiro; _id?: string }>('/retiros', retiro).pipe(map((answer) => answer.item?._id ?? answer._id));

  leer = (id: string): Observable<Retiro> =>
    this.api.getRaw(apiPath`/retiros/${id}`).pipe(
      withItem<ItemAnswer<Retiro>>(),
      map(({ item }) => item),
    );
  /**
   * Sends the whole form, not just what changed, so the caller must bring in a colleague's changes
   * first. cuerpoDeRetiro rounds the payment: 10.5 goes out as 11.
   */
  guardar = (id: string, form: RetiroForm): Observable<unknown> => this.api.put(apiPath`/retiros/${id}`, cuerpoDeRetiro(form));
  cartaSugerida = (id: string): Observable<string> =>
    this.api.getRaw<{ texto?: string }>(apiPath`/retiros/${id}/carta-sugerida`).pipe(map(({ texto }) => texto ?? ''));
  pdf = (id: string, documento: DocumentoRetiro): Observable<Blob> => this.api.download(apiPath`/retiros/${id}/pdf/${documento}`);
  aFirma = (id: string, documento: DocumentoRetiro): Observable<Partial<ResultadoEnvioFirma>> =>
    this.api
      .post(apiPath`/retiros/${id}/firma`, { documentos: [documento] })
      .pipe(map(completedBy<Partial<ResultadoEnvioFirma>>({ avisos: [] })));
  /**
   * Attaches a file by its address, so the upload must have ended before.
   */
  soporte = (id: string, tipo: SoporteRetiro, url: string): Observable<unknown> =>
    this.api.post(apiPath`/retiros/${id}/soporte`, { tipo, url });
  /**
   * With forzar false the backend can refuse over pending clearance items; true closes all the
   * same.
   */
  cerrar = (id: string, forzar: boolean): Observable<unknown> => this.api.post(apiPath`/retiros/${id}/cerrar`, { forzar });
  anular = (id: string, motivo: string): Observable<unknown> => this.api.post(apiPath`/retiros/${id}/anular`, { motivo });

  config = (): Observable<ConfigDocumentosRetiro> =>
    this.api.getRaw<{ config?: ConfigDocumentosRetiro | null }>('/retiros/documentos/config').pipe(map(({ config }) => config ?? {}));
  guardarConfig = (config: ConfigDocumentosRetiro): Observable<unknown> => this.api.put('/retiros/documentos/config', config);
}
