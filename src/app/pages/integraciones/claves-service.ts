/*
 * Sends the calls for listing, issuing and revoking credentials. Issuing unwraps the answer down
 * to the bare key and yields undefined if there is none, a case the caller has to handle.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { map, Observable } from 'rxjs';
import type { ClaveApi, NuevaClave } from './clave-api';

@Injectable({ providedIn: 'root' })
export class ClavesService {
  private readonly api = inject(ApiService);

  list = (): Observable<ListAnswer<ClaveApi>> => this.api.list('/api-keys');
  /** The whole key comes in this answer, and never again. */
  issue = (body: NuevaClave): Observable<string | undefined> =>
    this.api.post<{ clave?: string }>('/api-keys', body).pipe(map((answer) => answer.clave));
  /**
   * The reason travels in the body, the credential's id in the path.
   */
  revoke = (id: string, motivo: string): Observable<unknown> => this.api.post(apiPath`/api-keys/${id}/revocar`, { motivo });
}
