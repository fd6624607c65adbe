/*
 * Carries the requests of the commercial strategy tabs, from a typed call to an observable that
 * the caller subscribes to. The requests are arrow functions held in fields, so a tab can hand one
 * over bare, as in `load: this.api.metas`, and `this` still works. Reads that feed a form or a
 * calculation fill the gaps of the answer here, so the tabs find an object or a list where the
 * server may send none. Most writes pass their body on as it is.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type {
  Campana,
  MargenCotizaciones,
  Metas,
  MetasMes,
  ParametrosComerciales,
  PlantillaCosteo,
  PreviaReajuste,
  Reajuste,
  RespuestaParametros,
} from './estrategia';

/** "2026-03" → { anio: 2026, mes: 3 } */
const partesDe = (periodo: string): { anio: number; mes: number } => {
  // Number drops the leading zero, so "03" becomes 3. The defaults stand in only for a part that
  // is absent: "2026" gives mes 0, while a part that is not numeric gives NaN.
  const [anio = 0, mes = 0] = periodo.split('-').map(Number);
  return { anio, mes };
};

/** A month for which nobody has set a goal may come without them. */
type MetasRecibidas = Omit<MetasMes, 'meta'> & { meta?: Metas | null };
/**
 * Null and missing goals both become an empty object. The spread comes first, so that the filled
 * meta replaces the received one.
 */
const conMeta = (mes: MetasRecibidas): MetasMes => ({ ...mes, meta: mes.meta ?? {} });

export interface ReajusteDeshecho {
  devueltos?: number;
  sin_tocar?: number;
}

/**
 * Here the template is no longer optional: parametros() puts four empty lists where the answer has
 * none.
 */
type ParametrosLeidos = RespuestaParametros & { plantilla: PlantillaCosteo };

/** Goals, campaigns, margins and rates. */
@Injectable({ providedIn: 'root' })
export class EstrategiaService {
  private readonly api = inject(ApiService);

  metas = (periodo: string): Observable<MetasMes> =>
    this.api.getRaw<MetasRecibidas>('/comercial/metas', partesDe(periodo)).pipe(map(conMeta));
  /** The month as it is by now, when the answer brings it along. */
  guardarMetas = (periodo: string, metas: Metas): Observable<MetasMes | null> =>
    this.api
      .put<MetasRecibidas>('/comercial/metas', { ...metas, ...partesDe(periodo) })
      .pipe(map((mes) => (mes.meta ? conMeta(mes) : null)));

  campanas = (): Observable<{ items?: Campana[] }> => this.api.get('/comercial/campanas');
  crearCampana = (body: Partial<Campana>): Observable<unknown> => this.api.post('/comercial/campanas', body);
  guardarCampana = (id: string, body: Partial<Campana>): Observable<unknown> => this.api.put(apiPath`/comercial/campanas/${id}`, body);

  /**
   * Gives totals and items a value even when the answer leaves them out, so MargenTab can read
   * both without a check.
   */
  margen = (query: Query): Observable<MargenCotizaciones> =>
    this.api.getRaw('/comercial/margen', query).pipe(map(completedBy<MargenCotizaciones>({ totales: {}, items: [] })));

  reajustes = (): Observable<{ items?: Reajuste[] }> => this.api.get('/comercial/reajustes');
  previa = (porcentaje: string, redondeo: number): Observable<PreviaReajuste> =>
    this.api.getRaw('/comercial/reajuste/previa', { porcentaje, redondeo }).pipe(map(completedBy<PreviaReajuste>({ items: [] })));
  /**
   * If the answer carries no count, the number of ids sent takes its place: three ids in the body
   * give conceptos 3.
   */
  aplicar = (body: { porcentaje: number; redondeo: number; conceptos: string[]; nota: string }): Observable<{ conceptos: number }> =>
    this.api.post('/comercial/reajuste', body).pipe(map(completedBy<{ conceptos: number }>({ conceptos: body.conceptos.length })));
  deshacer = (id: string): Observable<ReajusteDeshecho> => this.api.post(apiPath`/comercial/reajustes/${id}/deshacer`, {});

  /** Before anybody has made it, the template is empty. */
  parametros = (): Observable<ParametrosLeidos> =>
    this.api.get('/comercial/parametros').pipe(
      map(
        completedBy<ParametrosLeidos>({
          parametros: {},
          plantilla: { dotacion: [], gastos: [], variables: [], supervisores: [] },
        }),
      ),
    );
  guardarParametros = (body: ParametrosComerciales): Observable<unknown> => this.api.put('/comercial/parametros', body);
  guardarPlantilla = (body: PlantillaCosteo): Observable<unknown> => this.api.put('/comercial/plantilla-costeo', body);
}
