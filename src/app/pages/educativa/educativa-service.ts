/*
 * Turns calls of the staff screens into requests for reports, cases, key figures and trends, and
 * takes the useful part out of each answer. Single records arrive wrapped in `item`: reads insist
 * on it, while most changes give undefined when the answer leaves it out, and the caller then has
 * to read again. The methods are arrow functions held in properties, so they can be handed over as
 * plain values without losing `this`. Ids go into paths through the `apiPath` tag.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { CasoEducativo } from './caso-educativo';
import type { Agravantes } from './priorizacion';
import type { Prioridad, ReporteEducativo, Reportante, SeguimientoReporte } from './reporte-educativo';
import type { Tendencias } from './tendencias/tendencias';

export interface KpisReportes {
  total: number;
  nuevos: number;
  sin_caso: number;
  ultimos_7_dias: number;
  por_prioridad: Record<Prioridad, number>;
}

/**
 * Six counters under fixed keys, all of them plain numbers.
 */
export type KpisCasos = Record<'total' | 'abiertos' | 'en_atencion' | 'escalados' | 'vencidos' | 'sin_responsable', number>;

/** What staff set of a report; from it follows how urgent it is. */
export interface Clasificacion extends Agravantes {
  /**
   * Null as long as nobody has said what kind of incident it is.
   */
  tipo_hecho_id: string | null;
  /**
   * Taken from the report's own type, so that a new state there is accepted here as well.
   */
  estado: ReporteEducativo['estado'];
}

/** What staff write down for somebody who called or came. */
export interface NuevoReporte extends Agravantes {
  institucion_id: string | null;
  un_id: string | null;
  tipo_hecho_id: string | null;
  canal: string;
  descripcion: string;
  lugar: string;
  fecha_hecho: string | null;
  anonimo: boolean;
  reportante: Reportante;
}

/**
 * Just enough of a report to recognise it in a list of possible duplicates.
 */
export type Similar = Pick<ReporteEducativo, '_id' | 'codigo' | 'prioridad' | 'descripcion'>;

/**
 * For answers known to have an item; `leftOf` is the one for those that may lack it.
 */
const itemOf = <Item>({ item }: ItemAnswer<Item>): Item => item;
/** How a record stands after something was done to it, where the answer says so. */
const leftOf = <Item>({ item }: Partial<ItemAnswer<Item>>): Item | undefined => item;

/** Reports and cases of the partner schools, as staff work on them. */
@Injectable({ providedIn: 'root' })
export class EducativaService {
  private readonly api = inject(ApiService);

  reportes = (query: Query): Observable<{ items?: ReporteEducativo[] }> => this.api.list('/educativa/reportes', query);
  /**
   * The figures lie under `kpis`; if the answer has none, the result is undefined and not a set of
   * zeros.
   */
  kpisReportes = (query: Query): Observable<KpisReportes | undefined> =>
    this.api.getRaw<{ kpis?: KpisReportes }>('/educativa/reportes/kpis', query).pipe(map(({ kpis }) => kpis));
  /**
   * `withItem` comes before `itemOf`, which would otherwise pass a missing item on as if it were a
   * report.
   */
  reporte = (id: string): Observable<ReporteEducativo> =>
    this.api
      .get<ItemAnswer<ReporteEducativo>>(apiPath`/educativa/reportes/${id}`)
      .pipe(withItem<ItemAnswer<ReporteEducativo>>(), map(itemOf));
  /**
   * An answer without `items` counts as no similar reports, so callers can loop without checking.
   */
  similares = (id: string): Observable<Similar[]> =>
    this.api.get<{ items?: Similar[] }>(apiPath`/educativa/reportes/${id}/similares`).pipe(map(({ items }) => items ?? []));
  /**
   * The result has both the code and the tracking key as strings, even where the answer left one
   * out.
   */
  registrar = (reporte: NuevoReporte): Observable<{ codigo: string; clave_seguimiento: string }> =>
    this.api.post('/educativa/reportes', reporte).pipe(map(completedBy({ codigo: '', clave_seguimiento: '' })));
  /**
   * The answer is typed as unknown: whoever needs the resulting priority has to read the report
   * again.
   */
  clasificar = (id: string, clasificacion: Clasificacion): Observable<unknown> =>
    this.api.put(apiPath`/educativa/reportes/${id}`, clasificacion);
  /**
   * Gives back the report's whole list of follow-ups from the answer, not just the new note, or
   * undefined if no report came with it.
   */
  seguir = (id: string, nota: { texto: string; publico: boolean }): Observable<SeguimientoReporte[] | undefined> =>
    this.api
      .post<ItemAnswer<ReporteEducativo>>(apiPath`/educativa/reportes/${id}/seguimiento`, nota)
      .pipe(map((answer) => leftOf(answer)?.seguimiento));
  /**
   * `id` is the report to be marked, `duplicado_de` the one it repeats; swapped, the wrong report
   * would be marked.
   */
  marcarDuplicado = (id: string, duplicado_de: string): Observable<unknown> =>
    this.api.post(apiPath`/educativa/reportes/${id}/duplicado`, { duplicado_de });

  casos = (query: Query): Observable<{ items?: CasoEducativo[] }> => this.api.list('/educativa/casos', query);
  kpisCasos = (query: Query): Observable<KpisCasos | undefined> =>
    this.api.getRaw<{ kpis?: KpisCasos }>('/educativa/casos/kpis', query).pipe(map(({ kpis }) => kpis));
  /**
   * Unlike `reporte`, this keeps the whole answer, because the reports of the case come beside
   * `item` and not inside it.
   */
  caso = (id: string): Observable<{ item: CasoEducativo; reportes?: ReporteEducativo[] }> =>
    this.api.get(apiPath`/educativa/casos/${id}`).pipe(withItem());
  abrirCaso = (caso: { institucion_id: string; reportes_ids: string[]; titulo: string }): Observable<CasoEducativo | undefined> =>
    this.api.post<ItemAnswer<CasoEducativo>>('/educativa/casos', caso).pipe(map(leftOf));
  /**
   * Sends the priority alone, so no other field of the case travels along with a possibly outdated
   * value.
   */
  cambiarPrioridad = (id: string, prioridad: Prioridad): Observable<CasoEducativo | undefined> =>
    this.api.put<ItemAnswer<CasoEducativo>>(apiPath`/educativa/casos/${id}`, { prioridad }).pipe(map(leftOf));
  /** Note, owner, escalation and closing of a case; each answers how it stands then. */
  actuar = (id: string, accion: 'nota' | 'asignar' | 'escalar' | 'cerrar', body: object): Observable<CasoEducativo | undefined> =>
    this.api.post<ItemAnswer<CasoEducativo>>(apiPath`/educativa/casos/${id}/${accion}`, body).pipe(map(leftOf));

  /**
   * The answer is itself the result, with no `item` or `kpis` around it to take off.
   */
  tendencias = (query: Query): Observable<Tendencias> =>
    this.api.getRaw('/educativa/tendencias', query).pipe(map(completedBy<Tendencias>({ series: [{ actual: 0, anterior: 0 }] })));
}
