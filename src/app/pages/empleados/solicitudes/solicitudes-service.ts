import { inject, Injectable } from '@angular/core';
import type { Ciudad } from '@company/catalogos';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { listToEnd } from '@core/lists/every-page';
import { catchError, defer, map, Observable, of, switchMap, tap } from 'rxjs';
import type { CampoSolicitud, SolicitudActualizacion } from '../solicitud-actualizacion';

type Answer = Partial<ListAnswer<SolicitudActualizacion>>;
/** As it comes: one request without its fields doesn't take away the others. */
type Sent = Partial<ListAnswer<Omit<SolicitudActualizacion, 'fields'> & { fields?: CampoSolicitud[] | null }>> | null;

const isCity = ({ field }: CampoSolicitud): boolean => field === 'ciudad_id';

/** What employees ask to have changed in their file. The keys of the fields come from outside. */
@Injectable({ providedIn: 'root' })
export class SolicitudesService {
  private readonly api = inject(ApiService);
  /** As they were read last. */
  private ciudades: ReadonlyMap<unknown, Ciudad> = new Map();

  list = (query: Query): Observable<Answer> =>
    this.api.list<Sent>('/employee-update-requests', query).pipe(
      map((sent) => ({ ...sent, items: (sent?.items ?? []).map((solicitud) => ({ ...solicitud, fields: solicitud.fields ?? [] })) })),
      switchMap((answer) => this.withCities(answer)),
    );

  approveField = (id: string, field: string): Observable<unknown> => this.decide(id, field, { action: 'approve' });
  rejectField = (id: string, field: string, reason: string): Observable<unknown> =>
    this.decide(id, field, { action: 'reject', ...(reason && { reason }) });
  approveAll = (id: string): Observable<unknown> => this.api.patch(apiPath`/employee-update-requests/${id}/approve-all`, {});
  rejectAll = (id: string): Observable<unknown> => this.api.patch(apiPath`/employee-update-requests/${id}/reject-all`, {});

  /** A key that can't stand in an address fails like any other refusal. */
  private decide(id: string, field: string, body: object): Observable<unknown> {
    return defer(() => this.api.patch(apiPath`/employee-update-requests/${id}/fields/${field}`, body));
  }

  /** Requests hold the identifier of a city; who decides needs its name. */
  private withCities(answer: Answer & Required<Pick<Answer, 'items'>>): Observable<Answer> {
    const { items } = answer;
    const values = items.flatMap(({ fields }) => fields.filter(isCity).flatMap(({ old_value, new_value }) => [old_value, new_value]));
    const isKnown = (value: unknown): boolean => typeof value !== 'string' || !value || this.ciudades.has(value);
    // One that was created since is read along.
    return (values.every(isKnown) ? of(null) : this.leerCiudades()).pipe(
      map(() => {
        const named = (value: unknown): unknown => this.ciudades.get(value) ?? value;
        const readable = (campo: CampoSolicitud): CampoSolicitud =>
          isCity(campo) ? { ...campo, old_value: named(campo.old_value), new_value: named(campo.new_value) } : campo;
        return { ...answer, items: items.map((solicitud) => ({ ...solicitud, fields: solicitud.fields.map(readable) })) };
      }),
      catchError(() => of(answer)),
    );
  }

  private leerCiudades(): Observable<unknown> {
    return listToEnd<Ciudad>(this.api, '/ciudades', { limit: 2000 }).pipe(
      tap(({ items }) => {
        this.ciudades = new Map(items.map((ciudad) => [ciudad._id, ciudad]));
      }),
    );
  }
}
