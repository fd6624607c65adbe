/*
 * Reads and saves the settings of the educational module: kinds of incident, prioritisation, data
 * policy and the channels of the schools. Each member returns an observable that unwraps the
 * answer where needed, so callers get the settings and not their envelope. The members are arrow
 * functions and keep `this` when handed over detached, as the channels tab does with `canales`.
 */
import { inject, Injectable } from '@angular/core';
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { recordIn } from '@core/forms/save-whole';
import { alphabetically } from '@core/names/alphabet';
import { catchError, forkJoin, map, Observable, of, switchMap } from 'rxjs';
import type { EstadoCanal, PoliticaDatos } from '../canal-educativo';
import type { Agravantes, ConfigPriorizacion, ResultadoPriorizacion } from '../priorizacion';
import type { TipoHecho } from '../tipo-hecho';

export interface Ejemplo {
  config: ConfigPriorizacion;
  tipo_hecho_id: string | null;
  recurrencia: number | null;
  reporte: Agravantes;
}

/** The channels of all schools, and the names of those whose state could not be read. */
export interface Canales {
  canales: (EstadoCanal & { nombre: string })[];
  sinLeer: string[];
}

const TIPOS = '/educativa/tipos-hecho';

@Injectable({ providedIn: 'root' })
export class ConfiguracionService {
  private readonly api = inject(ApiService);

  tipos = (): Observable<{ items: TipoHecho[] }> =>
    this.api.get(TIPOS).pipe(map(completedBy<{ items: TipoHecho[] }>({ items: [{ sla_horas: 0 }] })));
  /**
   * Reads the whole list and picks the one with that id from it; there is no request for a single
   * kind here.
   */
  tipo = (id: string): Observable<TipoHecho> => this.tipos().pipe(recordIn(id));
  crearTipo = (tipo: Partial<TipoHecho>): Observable<unknown> => this.api.post(TIPOS, tipo);
  cambiarTipo = (id: string, tipo: Partial<TipoHecho>): Observable<unknown> => this.api.put(apiPath`/educativa/tipos-hecho/${id}`, tipo);
  borrarTipo = (id: string): Observable<unknown> => this.api.delete(apiPath`/educativa/tipos-hecho/${id}`);

  priorizacion = (): Observable<{ config: ConfigPriorizacion; defaults: ConfigPriorizacion }> => this.api.get('/educativa/priorizacion');
  /**
   * If the answer lacks the configuration, the one that was sent counts as saved.
   * `guardarPolitica` does likewise.
   */
  guardarPriorizacion = (config: ConfigPriorizacion): Observable<ConfigPriorizacion> =>
    this.api.put<{ config?: ConfigPriorizacion }>('/educativa/priorizacion', { config }).pipe(map((answer) => answer.config ?? config));
  simular = (ejemplo: Ejemplo): Observable<ResultadoPriorizacion> =>
    this.api.post<{ resultado: ResultadoPriorizacion }>('/educativa/priorizacion/simular', ejemplo).pipe(map(({ resultado }) => resultado));

  politica = (): Observable<Partial<PoliticaDatos> | null | undefined> =>
    this.api.get<{ politica?: Partial<PoliticaDatos> | null }>('/educativa/politica-datos').pipe(map(({ politica }) => politica));
  guardarPolitica = (politica: PoliticaDatos): Observable<PoliticaDatos> =>
    this.api.put<{ politica?: PoliticaDatos }>('/educativa/politica-datos', politica).pipe(map((answer) => answer.politica ?? politica));

  /**
   * Asks for the active schools and then for the channel of each, all at once. `forkJoin` of an
   * empty array completes without a value, so no schools need `of([])` to give an empty result.
   * With three schools of which one cannot be read, two land in `canales` and the name of the
   * third in `sinLeer`.
   */
  canales = (): Observable<Canales> =>
    this.api.list<{ items?: InstitucionEducativa[] }>('/instituciones-educativas', { activo: true }).pipe(
      switchMap(({ items }) => (items?.length ? forkJoin(items.map(this.canalDe)) : of([]))),
      map((leidos) => ({
        canales: leidos
          .flatMap(({ nombre, canal }) => (canal ? [{ ...canal, nombre: canal.nombre ?? nombre }] : []))
          .sort((one, other) => alphabetically(one.nombre, other.nombre)),
        sinLeer: leidos.filter(({ canal }) => !canal).map(({ nombre }) => nombre),
      })),
    );

  /**
   * Catches its own error, because a single failure would make `forkJoin` fail and hide the
   * channels of all other schools. The null marks the school as not read.
   */
  private readonly canalDe = ({ _id, nombre }: InstitucionEducativa): Observable<{ nombre: string; canal: EstadoCanal | null }> =>
    this.api.get<EstadoCanal>(apiPath`/educativa/canal/${_id}`).pipe(
      map((canal) => ({ nombre, canal })),
      catchError(() => of({ nombre, canal: null })),
    );
}
