import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import type { Archivo } from '@core/files/stored-file';
import { map, Observable } from 'rxjs';
import type { Incapacidad, IncapacidadesKpis } from './incapacidad';

@Injectable({ providedIn: 'root' })
export class IncapacidadesService {
  private readonly api = inject(ApiService);

  readonly list = (query: Query): Observable<Partial<ListAnswer<Incapacidad>>> => this.api.list('/incapacidades', query);
  readonly kpis = (): Observable<IncapacidadesKpis> => this.api.getRaw('/incapacidades/kpis');

  get(id: string): Observable<Incapacidad> {
    return this.api
      .get<Incapacidad & Partial<ItemAnswer<Incapacidad>>>(apiPath`/incapacidades/${id}`)
      .pipe(map((answer) => answer.item ?? answer));
  }

  agregarSoporte(id: string, { url, nombre, mime }: Archivo): Observable<unknown> {
    return this.api.post(apiPath`/incapacidades/${id}/soporte`, { url, nombre, mime });
  }

  marcarPendiente(id: string): Observable<unknown> {
    return this.api.post(apiPath`/incapacidades/${id}/marcar-pendiente`, {});
  }
}
