/*
 * Puts the HTTP calls for copies and their validations behind one app-wide service, each returning
 * an Observable. The calls are arrow-function fields, so they keep their `this` when passed on
 * bare: the details hand `get` to `latest`, and the form hands `validar` and `borrarValidacion` to
 * `createdOnce`.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { map, Observable } from 'rxjs';
import type { Backup, KpisBackup, NuevaValidacion, ValidacionBackup } from './copia';

@Injectable({ providedIn: 'root' })
export class BackupsService {
  private readonly api = inject(ApiService);

  /**
   * An answer without `kpis` becomes null, which leaves readers a single empty case.
   */
  kpis = (): Observable<KpisBackup | null> => this.api.getRaw<{ kpis?: KpisBackup }>('/backups/kpis').pipe(map(({ kpis }) => kpis ?? null));
  list = (query: Query): Observable<ListAnswer<Backup>> => this.api.list('/backups', query);
  get = (id: string): Observable<{ item?: Backup; validaciones?: ValidacionBackup[] }> => this.api.getRaw(apiPath`/backups/${id}`);
  validaciones = (query: Query): Observable<ListAnswer<ValidacionBackup>> => this.api.list('/backups/validaciones', query);
  validar = (body: NuevaValidacion): Observable<unknown> => this.api.post('/backups/validaciones', body);
  borrarValidacion = (id: string): Observable<unknown> => this.api.delete(apiPath`/backups/validaciones/${id}`);
}
