/*
 * Gives the tender pages their HTTP calls: each member turns its arguments into one request
 * through ApiService and returns the Observable for the caller to subscribe to. Ids and keys are
 * put into paths through apiPath, while filters and changes travel as query or body. Some reads
 * hand completedBy empty lists or an empty object to complete the answer with. The service keeps
 * no tender data, so callers have to load again after a write to see its effect.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { withItem } from '@core/api/with-item';
import { map, Observable } from 'rxjs';
import type { CarpetaLicitacion, DetalleLicitacion, Licitacion, PaginaLicitaciones, Proponentes, ResumenLicitaciones } from './licitacion';
import type { FichaCompetidor, FichaEntidad, ResumenMercado } from './mercado';
import type { ConfigBusqueda, CuerpoPerfil, EstadoBusqueda, PerfilBusqueda, PruebaConexion, TipoBusqueda } from './perfil-busqueda';

/** A tender written down by hand: amounts as they were typed. */
export type LicitacionNueva = Partial<Omit<Licitacion, 'precio_base'>> & { precio_base?: string };

/** A change of the company's work on a tender, by its name. */
export type AccionLicitacion =
  | { accion: 'estado'; estado: string; motivo: string; valor_oferta: string }
  | { accion: 'datos'; responsable: string; prioridad: string; empresa_oferente: string }
  | { accion: 'nota'; nota: string }
  | { accion: 'tarea_add'; titulo: string }
  | { accion: 'tarea_toggle' | 'tarea_del'; tarea_id: string }
  | { accion: 'carpeta'; carpeta_id: string; quitar: boolean };

/** What the platform brought for one tender. */
export interface ProcesoActualizado {
  /**
   * All three fields are optional, so a reader has to reckon with undefined as well as with false
   * or 0.
   */
  encontrado?: boolean;
  cambio?: boolean;
  documentos_nuevos?: number;
}

/**
 * One instance serves the whole app. The operations are arrow properties, so they keep their this
 * when handed over bare, as the market page does with competidor and the profiles dialog with
 * crearPerfil; as ordinary methods they would lose it there.
 */
@Injectable({ providedIn: 'root' })
export class LicitacionesService {
  private readonly api = inject(ApiService);

  pagina = (query: Query): Observable<PaginaLicitaciones> => this.api.getRaw('/licitaciones', query);
  resumen = (): Observable<ResumenLicitaciones> =>
    this.api.get('/licitaciones/resumen').pipe(map(completedBy<ResumenLicitaciones>({ modalidades: [] })));
  crear = (body: LicitacionNueva): Observable<unknown> => this.api.post('/licitaciones', body);
  /**
   * One address serves both directions: oculta true hides the tender, false brings it back.
   */
  marcar = (id: string, oculta: boolean): Observable<unknown> => this.api.post(apiPath`/licitaciones/${id}/marcar`, { oculta });
  leerTodas = (): Observable<unknown> => this.api.post('/licitaciones/leer-todas', {});

  carpetas = (): Observable<{ items: CarpetaLicitacion[] }> =>
    this.api.get('/licitaciones/carpetas').pipe(map(completedBy<{ items: CarpetaLicitacion[] }>({ items: [] })));
  crearCarpeta = (nombre: string): Observable<unknown> => this.api.post('/licitaciones/carpetas', { nombre });
  borrarCarpeta = (id: string): Observable<unknown> => this.api.delete(apiPath`/licitaciones/carpetas/${id}`);

  /**
   * The empty tareas and carpetas stand beside the licitacion item in the answer, not inside it.
   * The id sits at the same path level as fixed names such as resumen and carpetas, so it may not
   * equal one of these.
   */
  detalle = (id: string): Observable<DetalleLicitacion> =>
    this.api
      .get(apiPath`/licitaciones/${id}`)
      .pipe(withItem('licitacion'), map(completedBy<DetalleLicitacion>({ tareas: [], carpetas: [] })));
  /**
   * The accion field tells the changes apart, and the union type ties each name to its own fields:
   * { accion: 'nota', nota: 'x' } compiles, the same name with a titulo does not.
   */
  cambiar = (id: string, accion: AccionLicitacion): Observable<unknown> => this.api.put(apiPath`/licitaciones/${id}`, accion);
  seguir = (id: string): Observable<unknown> => this.api.post(apiPath`/licitaciones/${id}/seguir`, {});
  actualizar = (id: string): Observable<ProcesoActualizado> => this.api.post(apiPath`/licitaciones/${id}/actualizar`, {});
  proponentes = (id: string): Observable<Proponentes> => this.api.get(apiPath`/licitaciones/${id}/proponentes`);

  perfiles = (): Observable<{ items?: PerfilBusqueda[] }> => this.api.get('/licitaciones/perfiles');
  crearPerfil = (body: CuerpoPerfil): Observable<unknown> => this.api.post('/licitaciones/perfiles', body);
  /**
   * Takes the id first and the body second; the profiles dialog passes it on as it is for the
   * update of a new profile, so the order of the arguments matters there.
   */
  guardarPerfil = (id: string, body: CuerpoPerfil): Observable<unknown> => this.api.put(apiPath`/licitaciones/perfiles/${id}`, body);
  borrarPerfil = (id: string): Observable<unknown> => this.api.delete(apiPath`/licitaciones/perfiles/${id}`);
  probarPerfil = (id: string): Observable<{ ultimos_30_dias?: number; abiertas?: number }> =>
    this.api.get(apiPath`/licitaciones/perfiles/${id}/probar`);

  /**
   * Reads from the address that guardarBusqueda writes to. The empty config lets a form read its
   * fields before anything has been stored.
   */
  busqueda = (): Observable<EstadoBusqueda> => this.api.get('/licitaciones/config').pipe(map(completedBy<EstadoBusqueda>({ config: {} })));
  guardarBusqueda = (body: ConfigBusqueda): Observable<unknown> => this.api.put('/licitaciones/config', body);
  sincronizar = (tipo: TipoBusqueda): Observable<unknown> => this.api.post('/licitaciones/sincronizar', { tipo });
  conexion = (): Observable<PruebaConexion> => this.api.get('/licitaciones/conexion');

  /**
   * A null departamento stands for the whole country. The three lists are the ones that the market
   * page shows as tables.
   */
  mercado = (departamento: string | null): Observable<ResumenMercado> =>
    this.api
      .getRaw('/licitaciones/mercado', { departamento })
      .pipe(map(completedBy<ResumenMercado>({ por_vencer: [], competidores: [], entidades: [] })));
  competidor = (clave: string): Observable<FichaCompetidor> => this.api.get(apiPath`/licitaciones/competidor/${clave}`);
  entidad = (clave: string): Observable<FichaEntidad> => this.api.get(apiPath`/licitaciones/entidad/${clave}`);
}
