/*
 * Reads and changes the records under `/incapacidades` through the shared ApiService: a queried
 * list, the figures, one record, and two POSTs that attach a file or mark a record as pending. It
 * keeps no state of its own; callers get an Observable.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import type { Archivo } from '@core/files/stored-file';
import { map, Observable } from 'rxjs';
import type { Incapacidad, IncapacidadesKpis } from './incapacidad';

@Injectable({ providedIn: 'root' })
export class IncapacidadesService {
  private readonly api = inject(ApiService);

  readonly list = (query: Query): Observable<Partial<ListAnswer<Incapacidad>>> => this.api.list('/incapacidades', query);
  readonly kpis = (): Observable<IncapacidadesKpis> => this.api.getRaw('/incapacidades/kpis');

  get(id: string): Observable<Incapacidad> {
    // The record arrives wrapped in `item`, and callers get it bare.
    return this.api.get(apiPath`/incapacidades/${id}`).pipe(
      withItem<ItemAnswer<Incapacidad>>(),
      map(({ item }) => item),
    );
  }

  agregarSoporte(id: string, { url, nombre, mime }: Archivo): Observable<unknown> {
    // Just these three fields travel, whatever else the Archivo carries.
    return this.api.post(apiPath`/incapacidades/${id}/soporte`, { url, nombre, mime });
  }

  marcarPendiente(id: string): Observable<unknown> {
    return this.api.post(apiPath`/incapacidades/${id}/marcar-pendiente`, {});
  }
}
