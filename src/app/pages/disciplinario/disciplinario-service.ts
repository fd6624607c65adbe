/*
 * Turns what the disciplinary screens need into requests under /disciplinario. The service keeps
 * no state of its own: each call returns the observable of its request, and whoever subscribes
 * holds the result. Whole processes pass through completa, so that readers find lists and objects
 * where the backend sent none. The calls that change a stage or a piece of evidence return a
 * partial view instead, which is empty when the answer brought no process. Rules and document
 * settings have calls of their own.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import type { ResultadoEnvioFirma } from '@pages/firma-electronica/solicitud-firma';
import { map, Observable } from 'rxjs';
import type { ConfigDisciplinario, NormaEditada, NormaRit } from './norma-rit';
import type {
  CierreProceso,
  DocumentoProceso,
  EtapaProceso,
  EtapasProceso,
  FilaProceso,
  PruebaProceso,
  VistaProceso,
} from './proceso-disciplinario';

export interface ListaProcesos {
  items?: FilaProceso[];
  kpis?: { abiertos?: number; diligencias_semana?: number; por_cerrar?: number; sanciones_anio?: number };
}

export interface ProcesoNuevo {
  employee_id: string | null;
  fecha_hechos?: string | null;
  fecha_conocimiento?: string | null;
  hechos: string;
}

export interface CatalogoRit {
  items?: NormaRit[];
  tipos?: Record<string, string>;
}

/**
 * Defaults for what readers go into without a check: the summons section reads vista.docs.citacion
 * and vista.plazos.dias_descargos straight from the view, which would throw if docs or plazos were
 * missing.
 */
const completa = completedBy<VistaProceso>({
  proceso: { hechos: '', faltas: [], pruebas: [], historial: [] },
  empleado: {},
  pasos: [],
  plazos: {},
  faltas_info: [],
  docs: {},
  resultados: {},
});

/** The process as a save has left it, where its answer brings it along. */
const siVino = (vista: Partial<VistaProceso>): Partial<VistaProceso> => (vista.proceso ? completa(vista) : {});

@Injectable({ providedIn: 'root' })
export class DisciplinarioService {
  private readonly api = inject(ApiService);

  /**
   * The calls are arrow functions held in fields, so `this` stays bound when one is handed over by
   * itself, as NormasDialog does with config.
   */
  listar = (query: Query): Observable<ListaProcesos> => this.api.getRaw('/disciplinario', query);
  /** Its identifier, when the answer names one. */
  crear = (proceso: ProcesoNuevo): Observable<string | undefined> =>
    this.api.post<{ id?: string }>('/disciplinario', proceso).pipe(map((answer) => answer.id));
  /**
   * withItem has to come before completa: completa supplies a default proceso, after which an
   * answer without one could no longer be told from a real one.
   */
  leer = (id: string): Observable<VistaProceso> => this.api.getRaw(apiPath`/disciplinario/${id}`).pipe(withItem('proceso'), map(completa));
  /** One stage, whole. */
  guardar = <Etapa extends EtapaProceso>(id: string, etapa: Etapa, datos: EtapasProceso[Etapa]): Observable<Partial<VistaProceso>> =>
    this.api.put<Partial<VistaProceso>>(apiPath`/disciplinario/${id}`, { [etapa]: datos }).pipe(map(siVino));
  agregarPrueba = (id: string, prueba: Pick<PruebaProceso, 'nombre' | 'url' | 'aportada_por'>): Observable<Partial<VistaProceso>> =>
    this.api.post<Partial<VistaProceso>>(apiPath`/disciplinario/${id}/pruebas`, prueba).pipe(map(siVino));
  /**
   * Posts to the same path as agregarPrueba. Only the body tells the two apart: { quitar } here,
   * the new evidence there.
   */
  quitarPrueba = (id: string, quitar: string): Observable<Partial<VistaProceso>> =>
    this.api.post<Partial<VistaProceso>>(apiPath`/disciplinario/${id}/pruebas`, { quitar }).pipe(map(siVino));
  /**
   * Nothing is promised about the answer, so unlike guardar this gives the caller no view to take
   * over.
   */
  recibida = (id: string): Observable<unknown> => this.api.post(apiPath`/disciplinario/${id}/citacion/recibida`, {});
  aFirma = (id: string, documento: DocumentoProceso): Observable<Partial<ResultadoEnvioFirma>> =>
    this.api
      .post(apiPath`/disciplinario/${id}/firma/${documento}`, {})
      .pipe(map(completedBy<Partial<ResultadoEnvioFirma>>({ avisos: [] })));
  pdf = (id: string, documento: DocumentoProceso): Observable<Blob> => this.api.download(apiPath`/disciplinario/${id}/pdf/${documento}`);
  /**
   * All fields of the answer are optional; efectoDelCierre turns their combination into the
   * sentence for the user.
   */
  cerrar = (id: string): Observable<CierreProceso> => this.api.post(apiPath`/disciplinario/${id}/cerrar`, {});
  anular = (id: string, motivo: string): Observable<unknown> => this.api.post(apiPath`/disciplinario/${id}/anular`, { motivo });

  /**
   * Rules are not narrowed down here. normasImputables picks by activo the ones that can be
   * charged.
   */
  normas = (): Observable<CatalogoRit> => this.api.getRaw('/disciplinario/rit', { todas: 'true' });
  /** With an identifier it changes that rule, without one it makes a new one. */
  guardarNorma = (norma: NormaEditada): Observable<unknown> => this.api.post('/disciplinario/rit', norma);
  /**
   * A missing or null config becomes {}, which is a valid ConfigDisciplinario because all its
   * fields are optional.
   */
  config = (): Observable<ConfigDisciplinario> =>
    this.api.getRaw<{ config?: ConfigDisciplinario | null }>('/disciplinario/config').pipe(map(({ config }) => config ?? {}));
  guardarConfig = (config: ConfigDisciplinario): Observable<unknown> => this.api.put('/disciplinario/config', config);
}
