/*
 * Carries the requests for calling imported companies: the call list, the outcome of each call,
 * and the bases those companies come from. Most members only pass a path and a body on to the API.
 * The exception is `actual`, which finds the present state of one company by searching through the
 * views of `lista`.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { concat, first, map, merge, mergeMap, Observable } from 'rxjs';
import type { Mapa } from './mapa';
import { BaseProspectos, CifrasLlamadas, Comercial, Filas, Prospecto, Vista, vistaDe, VISTAS, VistaPreviaBase } from './prospecto';

export interface ListaLlamadas {
  items?: Prospecto[];
  total?: number;
  kpis?: CifrasLlamadas;
  estados?: Mapa;
  resultados?: Mapa;
  /** Whether the person sees everybody's prospects. */
  ver_todo?: boolean;
}

export interface BasesLeidas {
  items?: BaseProspectos[];
  canales?: Mapa;
}

export interface Importacion {
  filas: Filas;
  /**
   * Plain numbers only, unlike `Mapeo`, which allows null: fields without a column have to be left
   * out before importing.
   */
  mapeo: Readonly<Record<string, number>>;
  nombre: string;
  canal: string;
  asignar: readonly string[];
  filename: string;
}

export interface BaseImportada {
  nuevos?: number;
  repetidos?: number;
}

/** Imported lists of companies, and the calls to them. */
@Injectable({ providedIn: 'root' })
export class ProspectosService {
  private readonly api = inject(ApiService);

  lista = (query: Query): Observable<ListaLlamadas> =>
    this.api.getRaw('/comercial/prospectos', query).pipe(map(completedBy<ListaLlamadas>({ items: [{ intentos: 0 }] })));
  /** A company as it stands by now. It has no address of its own: it is looked for where it was, else in the other views. */
  actual = (prospecto: Prospecto): Observable<Prospecto> => {
    const { _id, base_id, empresa, estado } = prospecto;
    // Searches the first page of one view, narrowed by company name and base, and emits the
    // company with the same `_id`. Without a match it completes without emitting.
    const en = (vista: Vista): Observable<Prospecto> =>
      this.lista({ pagina: 0, estado: vista, q: empresa, base_id }).pipe(
        mergeMap(({ items = [] }) => items.filter((uno) => uno._id === _id)),
      );
    const suya = vistaDe(estado);
    const otras = (Object.keys(VISTAS) as Vista[]).filter((vista) => vista !== suya);
    // The other views are asked only if its own has no match, and then all at once. A company in
    // state "volver" is sought in "programadas" first and then in the seven others. The first
    // match ends the search; with none at all, the company passed in comes back unchanged.
    return concat(en(suya), merge(...otras.map(en))).pipe(first(null, prospecto));
  };
  llamada = (id: string, body: { resultado: string; nota: string; volver_fecha: string }): Observable<{ oportunidad_id?: string }> =>
    this.api.post(apiPath`/comercial/prospectos/${id}/llamada`, body);

  bases = (): Observable<BasesLeidas> => this.api.getRaw('/comercial/bases');
  comerciales = (): Observable<{ items?: Comercial[] }> => this.api.get('/comercial/comerciales');
  previsualizar = (filas: Filas, mapeo?: Readonly<Record<string, number>>): Observable<VistaPreviaBase> =>
    this.api
      .post('/comercial/bases/previsualizar', { filas, mapeo })
      .pipe(map(completedBy<VistaPreviaBase>({ titulos: [], mapeo: {}, campos: [], muestra: [] })));
  importar = (body: Importacion): Observable<BaseImportada> => this.api.post('/comercial/bases', body);
  /**
   * Shares its address with `activar`; each sends just the fields that it changes.
   */
  repartir = (id: string, asignar: readonly string[], solo_sin_asignar: boolean): Observable<{ reasignados?: number }> =>
    this.api.put(apiPath`/comercial/bases/${id}`, { asignar, solo_sin_asignar });
  activar = (id: string, activa: boolean): Observable<unknown> => this.api.put(apiPath`/comercial/bases/${id}`, { activa });
  borrar = (id: string): Observable<unknown> => this.api.delete(apiPath`/comercial/bases/${id}`);
}
