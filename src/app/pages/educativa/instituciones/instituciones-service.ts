/*
 * Gathers the requests about schools, their figures and their campuses, and evens out the answers
 * so that callers needn't check for missing lists or numbers. The members are arrow functions held
 * in fields, so pages and dialogs can hand them over bare, as in `load: this.servicio.sedes`,
 * without losing `this`. Nothing is cached here: each call builds a new request.
 */
import { inject, Injectable } from '@angular/core';
import type { Ciudad } from '@company/catalogos';
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { listToEnd } from '@core/lists/every-page';
import type { Ref } from '@core/names/references';
import { map, Observable } from 'rxjs';

/** What the answer leaves out is none. */
const SIN_CIFRAS = {
  instituciones: 0,
  activas: 0,
  sedes_vinculadas: 0,
  matricula_total: 0,
  convenios_vigentes: 0,
  sedes_educativas_sin_vincular: 0,
};

/** A business unit, as far as a school is concerned with it. */
export interface Sede {
  _id: string;
  nombre: string;
  ciudad_id?: Ref<Ciudad>;
  direccion?: string | null;
  tipo?: string | null;
}

/**
 * Each count can be missing; `resumen` in the campus dialog reads a missing one as 0.
 */
export interface SedesGuardadas {
  total?: number;
  vinculadas?: number;
  desvinculadas?: number;
}

const BASE = '/instituciones-educativas';

@Injectable({ providedIn: 'root' })
export class InstitucionesService {
  private readonly api = inject(ApiService);

  /**
   * The query is spread last, so a caller's own `limit` would replace the 500.
   */
  list = (query: Query): Observable<{ items?: InstitucionEducativa[] }> => this.api.list(BASE, { limit: 500, ...query });
  /**
   * The answer is laid over the zeros: `{ instituciones: 1 }` gives 1 school and 0 for the other
   * figures, and an answer without `kpis` gives zeros only.
   */
  kpis = (): Observable<typeof SIN_CIFRAS> =>
    this.api.get<{ kpis?: Partial<typeof SIN_CIFRAS> }>(`${BASE}/kpis`).pipe(map(({ kpis }) => ({ ...SIN_CIFRAS, ...kpis })));
  /** A single one has no address of its own. */
  todas = (): Observable<{ items?: InstitucionEducativa[] }> => listToEnd(this.api, BASE, { limit: 500 });
  create = (body: object): Observable<unknown> => this.api.post(BASE, body);
  update = (id: string, body: object): Observable<unknown> => this.api.put(apiPath`/instituciones-educativas/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/instituciones-educativas/${id}`);

  /**
   * An answer without `items` becomes an empty list, which the dialog takes as read, unlike a
   * request that failed.
   */
  sedes = (id: string): Observable<Sede[]> =>
    this.api.get<{ items?: Sede[] }>(apiPath`/instituciones-educativas/${id}/sedes`).pipe(map(({ items }) => items ?? []));
  disponibles = (todas: boolean): Observable<Sede[]> =>
    this.api.list<{ items?: Sede[] }>(`${BASE}/sedes-disponibles`, { todas: todas ? '1' : null }).pipe(map(({ items }) => items ?? []));
  /**
   * `un_ids` is the whole set the school shall have afterwards, not just the changes: a campus
   * that is missing from it is to be unlinked.
   */
  guardarSedes = (id: string, body: { un_ids: string[] }): Observable<SedesGuardadas> =>
    this.api.put(apiPath`/instituciones-educativas/${id}/sedes`, body);
}
