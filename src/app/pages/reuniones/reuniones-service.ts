import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { errorStatus } from '@core/api/http-errors';
import { completedBy } from '@core/api/completed-by';
import { instantOf, toIsoDay } from '@core/days/days';
import { recordIn } from '@core/forms/save-whole';
import { catchError, map, Observable, throwError } from 'rxjs';
import { addDays, startOfDay } from './calendario';
import { ALL, Convocado, EstadoReunion, Reunion, ReunionBody } from './reunion';

@Injectable({ providedIn: 'root' })
export class ReunionesService {
  private readonly api = inject(ApiService);

  /** Those that start from the first day on, before the other one. */
  list = (from: Date, to: Date): Observable<Partial<ListAnswer<Reunion>>> =>
    this.api
      .list('/reuniones', { from: from.toISOString(), to: to.toISOString() })
      .pipe(map(completedBy<ListAnswer<Reunion>>({ items: [{ convocados: [] }] })));

  /**
   * A meeting has no address of its own: it stands in the list of its day, unless somebody has moved or deleted it.
   * @param moved The day to which it is being moved: that may have worked, and only the answer got lost.
   */
  stored({ _id, fecha_inicio }: Reunion, moved?: string | null): Observable<Reunion> {
    const day = toIsoDay(instantOf(fecha_inicio));
    const on = (one: string): Observable<Reunion> => this.delDia(one).pipe(recordIn(_id));
    return on(day).pipe(
      catchError((error: unknown) => (errorStatus(error) === 404 && moved && moved !== day ? on(moved) : throwError(() => error))),
    );
  }

  delDia(day: string | null): Observable<Partial<ListAnswer<Reunion>>> {
    const start = startOfDay(instantOf(day && `${day}T12:00`) ?? new Date());
    return this.list(start, addDays(start, 1));
  }

  /** The employees of a cost centre, or of the whole company. */
  convocables = (centro: string): Observable<Convocado[]> => {
    const scope = centro === ALL ? { alcance: 'empresa' } : { alcance: 'centro_costo', centro_costo_id: centro };
    return this.api
      .post<{ convocados?: Convocado[] }>('/reuniones/resolver-convocados', { ...scope, audiencia: 'todos' })
      .pipe(map(({ convocados }) => convocados ?? []));
  };

  create = (body: ReunionBody): Observable<unknown> => this.api.post('/reuniones', body);
  update = (id: string, body: ReunionBody | { estado: EstadoReunion }): Observable<unknown> =>
    this.api.put(apiPath`/reuniones/${id}`, body);
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/reuniones/${id}`);
}
