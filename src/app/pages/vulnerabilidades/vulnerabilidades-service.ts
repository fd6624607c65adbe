/*
 * Gathers the HTTP calls for vulnerability analyses, all under `/vulnerabilidades`. They are arrow
 * functions held in fields so that they keep `this` when handed over bare, as the page does with
 * `load: this.api.list`; ordinary methods would lose `api` there.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer } from '@core/api/api-service';
import { map, Observable } from 'rxjs';
import type { AnalisisVulnerabilidad, ArchivoAnalisis, DatosAnalisis, KpisVulnerabilidades } from './analisis';

/**
 * `item` may be absent, so whoever reads it has to check first.
 */
type Cambiado = Partial<ItemAnswer<AnalisisVulnerabilidad>>;

@Injectable({ providedIn: 'root' })
export class VulnerabilidadesService {
  private readonly api = inject(ApiService);

  list = (): Observable<ListAnswer<AnalisisVulnerabilidad>> => this.api.list('/vulnerabilidades', { limit: 100 });
  /**
   * An answer without `kpis` is passed on as null, not undefined.
   */
  kpis = (): Observable<KpisVulnerabilidades | null> =>
    this.api.getRaw<{ kpis?: KpisVulnerabilidades }>('/vulnerabilidades/kpis').pipe(map(({ kpis }) => kpis ?? null));
  get = (id: string): Observable<Cambiado | null> => this.api.get(apiPath`/vulnerabilidades/${id}`);
  create = (body: DatosAnalisis): Observable<unknown> => this.api.post('/vulnerabilidades', body);
  update = (id: string, body: DatosAnalisis): Observable<unknown> => this.api.put(apiPath`/vulnerabilidades/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/vulnerabilidades/${id}`);

  adjuntar = (id: string, soporte: ArchivoAnalisis): Observable<Cambiado> =>
    this.api.post(apiPath`/vulnerabilidades/${id}/soportes`, soporte);
  /**
   * Names the support by its position, so the index must come from the current list.
   */
  quitarSoporte = (id: string, index: number): Observable<Cambiado> => this.api.delete(apiPath`/vulnerabilidades/${id}/soportes/${index}`);
}
