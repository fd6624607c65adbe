/*
 * Gathers the calls to the backend about organisations, their people and their units, which all
 * lie under `/domus-admin/companies`. A method builds the path and the body and hands back an
 * observable; messages, retries and reloading are left to the callers. People and units are
 * addressed through their organisation, so those calls take its identifier first.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { map, Observable } from 'rxjs';
import type { FilaPersona } from './cargas/archivo';
import type { Modo } from './cargas/plan';
import type { ResultadoPersonas, ResultadoUnidades } from './cargas/resultado';
import type { DomusEmpresa } from './empresa-domus';
import type { DomusUsuario, FormaPersona } from './persona-domus';
import type { DomusCupos, DomusOficina } from './unidad-domus';

/**
 * The values double as the last part of the path in `actividad`, so they must be spelled as the
 * backend spells them.
 */
export type TabActividad = 'visits' | 'packages' | 'reservations' | 'announcements' | 'emergencies';

/**
 * Partial, because an answer may come without its rows; callers have to allow for that.
 */
type List<Row> = Observable<Partial<ListAnswer<Row>>>;

/**
 * The new record may be the answer itself or lie in `item`. The dialog takes `item` first, and the
 * answer itself only if it has an `_id`.
 */
interface EmpresaCreada extends DomusEmpresa {
  item?: DomusEmpresa;
  /** Whether the administrator was written to, and where. */
  email_sent?: boolean;
  email_to?: string;
}

/**
 * The identifier may come under either name, so whoever reads it has to look at both.
 */
interface UnidadCreada {
  _id?: string;
  id?: string;
}

/** So many as the largest complex has; shorter lists would hide people from whoever looks for them. */
const ALL = { limit: 5000 };

/** Why a record was refused, where the backend says so inside of `details`. */
export function razonDe(error: unknown): string {
  // Each step bears null or undefined. `{ error: { details: { detail: 'x' } } }` gives "x"; an
  // error without a body, `details: null` or a `detail` that is no string gives the empty string.
  const { details } = ((error as { error?: unknown } | null)?.error ?? {}) as { details?: { detail?: unknown } | null };
  return typeof details?.detail === 'string' ? details.detail : '';
}

@Injectable({ providedIn: 'root' })
export class DomusService {
  private readonly api = inject(ApiService);

  empresas = (query: Query = {}): List<DomusEmpresa> => this.api.list('/domus-admin/companies', query);
  crearEmpresa = (body: object): Observable<Partial<EmpresaCreada>> => this.api.post('/domus-admin/companies', body);
  /**
   * Takes whatever fields it is given: the page sends just `activa`, the dialog the whole set of
   * general data.
   */
  actualizarEmpresa = (id: string, body: object): Observable<unknown> => this.api.put(apiPath`/domus-admin/companies/${id}`, body);
  desactivarEmpresa = (id: string): Observable<unknown> => this.api.delete(apiPath`/domus-admin/companies/${id}`);
  /**
   * An answer without an `item` becomes null, so callers have one value to test for unknown
   * quotas.
   */
  cupos = (id: string): Observable<DomusCupos | null> =>
    this.api.get<Partial<ItemAnswer<DomusCupos>>>(apiPath`/domus-admin/companies/${id}/cupos`).pipe(map(({ item }) => item ?? null));
  /**
   * `Row` is the caller's word for what the tab holds; nothing checks it at run time. At most 300
   * rows are asked for.
   */
  actividad = <Row>(id: string, tab: TabActividad): List<Row> =>
    this.api.list(apiPath`/domus-admin/companies/${id}/${tab}`, { limit: 300 });

  personas = (id: string): List<DomusUsuario> => this.api.list(apiPath`/domus-admin/companies/${id}/users`, ALL);
  crearPersona = (id: string, body: FormaPersona): Observable<{ email_sent?: boolean }> =>
    this.api.post(apiPath`/domus-admin/companies/${id}/users`, body);
  actualizarPersona = (id: string, uid: string, body: object): Observable<unknown> =>
    this.api.put(apiPath`/domus-admin/companies/${id}/users/${uid}`, body);
  eliminarPersona = (id: string, uid: string): Observable<unknown> => this.api.delete(apiPath`/domus-admin/companies/${id}/users/${uid}`);
  /**
   * The answer is left as unknown, so a caller cannot count on it to say whether the password was
   * sent.
   */
  nuevaClave = (id: string, uid: string): Observable<unknown> =>
    this.api.post(apiPath`/domus-admin/companies/${id}/users/${uid}/reset-password`, {});
  /**
   * One request for several people; either count may be absent from the answer.
   */
  enviarBienvenida = (id: string, user_ids: readonly string[]): Observable<{ enviados?: number; fallidos?: number }> =>
    this.api.post(apiPath`/domus-admin/companies/${id}/users/enviar-bienvenida`, { user_ids });
  importarPersonas = (id: string, body: { items: FilaPersona[]; role?: string; modo: Modo }): Observable<ResultadoPersonas> =>
    this.api.post(apiPath`/domus-admin/companies/${id}/users/bulk-import`, body);

  /**
   * Asks with the high limit because this list also serves to tell which units exist already: one
   * left out would pass for new.
   */
  unidades = (id: string): List<DomusOficina> => this.api.list(apiPath`/domus-admin/companies/${id}/offices`, ALL);
  crearUnidad = (id: string, body: object): Observable<{ item?: UnidadCreada }> =>
    this.api.post(apiPath`/domus-admin/companies/${id}/offices`, body);
  actualizarUnidad = (id: string, oid: string, body: object): Observable<unknown> =>
    this.api.put(apiPath`/domus-admin/companies/${id}/offices/${oid}`, body);
  eliminarUnidad = (id: string, oid: string): Observable<unknown> => this.api.delete(apiPath`/domus-admin/companies/${id}/offices/${oid}`);
  /**
   * Units go as bare names with one kind for the whole load, which may be null.
   */
  subirUnidades = (id: string, body: { items: string[]; tipo: string | null; modo: Modo }): Observable<ResultadoUnidades> =>
    this.api.post(apiPath`/domus-admin/companies/${id}/offices/bulk`, body);
}
