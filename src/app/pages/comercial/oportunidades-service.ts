/*
 * Gathers the requests about opportunities and the shapes of their answers, and keeps no state
 * between calls. Creating and saving leave the stage out; moving, losing and winning each post it
 * or imply it through their own address. When the answer to `crear` gets lost, `buscarNueva`
 * searches the funnel by company name and compares with what was sent, ignoring blank contacts, so
 * `contactos: [{}]` is compared as an empty list.
 */
import { inject, Injectable } from '@angular/core';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { asSent } from '@core/forms/created-once';
import { same } from '@core/forms/same';
import { capitalizeUnitName } from '@core/names/capitalize';
import { Opcion } from '@core/names/words';
import { map, Observable } from 'rxjs';
import type { Cotizacion } from './cotizacion';
import type { Campana } from './estrategia';
import type { Mapa } from './mapa';
import {
  Actividad,
  CatalogosComerciales,
  Ganada,
  Oportunidad,
  OportunidadForm,
  PERDIDA,
  Perdida,
  ResumenEmbudo,
  SeguimientoComercial,
  TarjetaEmbudo,
} from './oportunidad';

/**
 * The word maps arrive together with the record, so opening an existing opportunity needs no
 * separate request for the catalogues.
 */
export interface OportunidadLeida extends CatalogosComerciales {
  oportunidad: Oportunidad;
  actividades?: Actividad[];
}

export interface AgendaLeida {
  items: Actividad[];
  tipos?: Mapa;
}

export interface EmbudoLeido {
  items?: TarjetaEmbudo[];
  etapas?: Mapa;
  canales?: Mapa;
}

export type ResumenCotizacion = Pick<Cotizacion, '_id' | 'numero' | 'subtotal' | 'fecha' | 'estado' | 'modalidad' | 'enviada_a'>;

/** The client that billing got of a won opportunity. */
export interface ClienteCreado {
  cliente?: string;
  mensual?: number;
}

type Unidades = Pick<UnidadNegocio, '_id' | 'nombre'>[];

/** The funnel, its opportunities and what is done with them. */
@Injectable({ providedIn: 'root' })
export class OportunidadesService {
  private readonly api = inject(ApiService);

  embudo = (query: Query): Observable<EmbudoLeido> =>
    this.api.getRaw('/comercial/oportunidades', query).pipe(map(completedBy<EmbudoLeido>({ items: [{ vencidas: 0 }] })));
  resumen = (query: Query): Observable<ResumenEmbudo> => this.api.getRaw('/comercial/resumen', query);
  agenda = (query: Query): Observable<AgendaLeida> =>
    this.api.getRaw('/comercial/agenda', query).pipe(map(completedBy<AgendaLeida>({ items: [] })));
  seguimiento = (query: Query): Observable<SeguimientoComercial> =>
    this.api.getRaw('/comercial/seguimiento', query).pipe(map(completedBy<SeguimientoComercial>({ items: [] })));

  catalogos = (): Observable<CatalogosComerciales> => this.api.get('/comercial/catalogos');
  leer = (id: string): Observable<OportunidadLeida> => this.api.get(apiPath`/comercial/oportunidades/${id}`).pipe(withItem('oportunidad'));
  cotizaciones = (id: string): Observable<{ items?: ResumenCotizacion[] }> =>
    this.api.get(apiPath`/comercial/oportunidades/${id}/cotizaciones`);
  campanas = (): Observable<{ items?: Campana[] }> => this.api.get('/comercial/campanas');
  /**
   * Accepts a bare array, `items` or `data`, in that order, and takes an answer with none of them
   * as an empty list. For example, `{ data: [{ _id: 'u1', nombre }] }` becomes one option with the
   * value u1. At most 2000 units are asked for.
   */
  unidades = (): Observable<Opcion[]> =>
    this.api
      .getRaw<{ items?: Unidades; data?: Unidades } | Unidades>('/unidades-negocio', { limit: 2000, sort: 'nombre', order: 'asc' })
      .pipe(
        map((answer) => (Array.isArray(answer) ? answer : (answer.items ?? answer.data ?? []))),
        map((unidades) => unidades.map(({ _id, nombre }) => ({ value: _id, label: capitalizeUnitName(nombre) }))),
      );

  /** The stage never travels with a save: it has requests of its own. */
  crear = ({ etapa: _, ...body }: OportunidadForm): Observable<{ id?: string }> => this.api.post('/comercial/oportunidades', body);
  /** The one that was stored of what was sent, though the answer got lost. */
  buscarNueva = ({ contactos, ...sent }: OportunidadForm): Observable<string | null> =>
    this.embudo({ q: sent.empresa }).pipe(asSent({ ...sent, contactos: contactos.filter((uno) => !same(uno, {})) }));
  guardar = (id: string, { etapa: _, ...body }: OportunidadForm): Observable<unknown> =>
    this.api.put(apiPath`/comercial/oportunidades/${id}`, body);
  borrar = (id: string): Observable<unknown> => this.api.delete(apiPath`/comercial/oportunidades/${id}`);
  tomar = (id: string): Observable<unknown> => this.api.post(apiPath`/comercial/oportunidades/${id}/tomar`, {});
  /**
   * The id in the answer is that of the new attempt: reactivating o1 may answer o2, and the caller
   * has to go on with that one.
   */
  reactivar = (id: string): Observable<{ id?: string }> => this.api.post(apiPath`/comercial/oportunidades/${id}/reactivar`, {});
  /**
   * In JSON an undefined day drops out of the body, whereas null is sent as such, so callers must
   * not swap one for the other.
   */
  mover = (id: string, etapa: string, recibe_ofertas_desde: string | null | undefined): Observable<unknown> =>
    this.api.post(apiPath`/comercial/oportunidades/${id}/etapa`, { etapa, recibe_ofertas_desde });
  /**
   * Uses the same address as `mover`, with the stage fixed and the reasons for the loss beside it.
   */
  perder = (id: string, perdida: Perdida): Observable<unknown> =>
    this.api.post(apiPath`/comercial/oportunidades/${id}/etapa`, { etapa: PERDIDA, ...perdida });
  ganar = (id: string, ganada: Ganada): Observable<unknown> => this.api.post(apiPath`/comercial/oportunidades/${id}/ganar`, ganada);
  /**
   * Takes the same body as `ganar`, but its address also creates the client in billing and the
   * answer describes him.
   */
  ganarCliente = (id: string, ganada: Ganada): Observable<ClienteCreado> =>
    this.api.post(apiPath`/comercial/oportunidades/${id}/ganar-cliente`, ganada);

  /**
   * The opportunity is named in the body, as `oportunidad_id`, and not in the path.
   */
  actividad = (body: object): Observable<unknown> => this.api.post('/comercial/actividades', body);
}
