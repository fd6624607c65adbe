import { inject, Injectable } from '@angular/core';
import type { ElementoIntendencia, UnidadNegocio } from '@company/unidad-negocio';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import type { Position } from '@core/maps/coordinates';
import { map, Observable, Subject } from 'rxjs';
import type { DashboardUn, EventoFeedUn, EventoHistorialUn, KpisUn, PeriodoUn, TipoActividadUn, TipoEventoUn } from './actividad-un';
import type { CuerpoUn } from './cuerpo-un';
import type { CuerpoEntrada, EntradaRepositorio } from './repositorio/entrada-repositorio';

type Done = Observable<unknown>;
type Unidad = Observable<ItemAnswer<UnidadNegocio>>;
/** What a write answers. Whether it brings the record along or not, it has worked. */
type Escrito<Registro> = Observable<Partial<ItemAnswer<Registro>>>;

/** The one client of the sites and what hangs under them. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class UnService {
  private readonly api = inject(ApiService);

  list = (query: Query = {}): Observable<ListAnswer<UnidadNegocio>> => this.api.list('/un', query);
  kpis = (): Observable<Partial<KpisUn>> => this.api.get('/un/kpis');
  get = (id: string): Unidad => this.api.get(apiPath`/un/${id}`).pipe(withItem());
  create = (body: CuerpoUn): Escrito<UnidadNegocio> => this.api.post('/un', body);
  /** Fields that aren't in the body stay as they are. */
  update = (id: string, body: Partial<CuerpoUn>): Escrito<UnidadNegocio> => this.api.put(apiPath`/un/${id}`, body);
  deshabilitar = (id: string): Escrito<UnidadNegocio> => this.api.delete(apiPath`/un/${id}`);
  reactivar = (id: string): Escrito<UnidadNegocio> => this.api.post(apiPath`/un/${id}/reactivar`, {});
  setGeofence = (id: string, gps_punto: CuerpoUn['gps_punto'], gps_coordenadas: Position[] | null): Done =>
    this.api.post(apiPath`/un/${id}/geofence`, { gps_punto, gps_coordenadas });
  /** Sites around a place, the nearest first. */
  searchNear = (lat: number, lng: number, max = 5000): Observable<ListAnswer<UnidadNegocio>> =>
    this.api.list('/un/search/near', { lat, lng, max });

  history = (id: string, limit = 100, tipo?: TipoEventoUn): Observable<ListAnswer<EventoHistorialUn>> =>
    this.api.list(apiPath`/un/${id}/history`, { limit, tipo });
  feed = (id: string, { limit, tipos }: { limit?: number; tipos?: TipoActividadUn[] } = {}): Observable<ListAnswer<EventoFeedUn>> =>
    this.api.list(apiPath`/un/${id}/feed`, { limit: limit || 60, tipos });
  dashboard = (id: string, periodo: PeriodoUn = '30d'): Observable<DashboardUn> =>
    this.api.get(apiPath`/un/${id}/dashboard?periodo=${periodo}`).pipe(
      map(
        completedBy<DashboardUn>({
          kpis: { incidencias_abiertas: 0, novedades_abiertas: 0 },
          ultimas: { incidencias: [], novedades: [] },
        }),
      ),
    );

  /** A note was stored after its dialog was closed: rows that were read before lack it. */
  readonly anotada = new Subject<void>();
  agregarObservacionIntendencia = (id: string, itemId: string, texto: string): Escrito<ElementoIntendencia> =>
    this.api.post(apiPath`/un/${id}/intendencia/${itemId}/observaciones`, { texto });

  /** The site whose documents have changed: they may be shown twice, in its form and in its file behind it. */
  readonly documentos = new Subject<string>();
  repositorio = (id: string): Observable<ListAnswer<EntradaRepositorio>> => this.api.get(apiPath`/un/${id}/repositorio`);
  crearEntradaRepositorio = (id: string, body: CuerpoEntrada): Done => this.api.post(apiPath`/un/${id}/repositorio`, body);
  actualizarEntradaRepositorio = (id: string, entryId: string, body: CuerpoEntrada): Done =>
    this.api.put(apiPath`/un/${id}/repositorio/${entryId}`, body);
  eliminarEntradaRepositorio = (id: string, entryId: string): Done => this.api.delete(apiPath`/un/${id}/repositorio/${entryId}`);
}
