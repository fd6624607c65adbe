/*
 * Turns each operation on absences into one request under `/ausencias`: listing, counting,
 * reading, writing, adding remarks and deciding. Nothing is kept here between calls, and bodies go
 * out just as the caller built them, so days must already stand at noon and unwanted empties must
 * already be dropped. Refreshing a list after a change is left to the caller too.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { Observable } from 'rxjs';
import type { AdjuntoAusencia, Ausencia } from './ausencia';
import type { CuerpoAusencia } from './campos-ausencia';

/** Noon of the first and of the last day. */
export interface FechasVacaciones {
  fecha_inicio: string;
  fecha_fin: string;
}

export type AusenciaNueva = CuerpoAusencia & { employee_id: string; adjuntos: readonly AdjuntoAusencia[] };

@Injectable({ providedIn: 'root' })
export class AusenciasService {
  private readonly api = inject(ApiService);

  list(query: Query = {}): Observable<{ items?: Ausencia[] }> {
    return this.api.list('/ausencias', query);
  }

  /** How many requests from the portal wait. */
  solicitudesCount(): Observable<{ count?: number }> {
    return this.api.getRaw('/ausencias/solicitudes-count');
  }

  get(id: string): Observable<ItemAnswer<Ausencia>> {
    return this.api.get(apiPath`/ausencias/${id}`).pipe(withItem());
  }

  create(body: AusenciaNueva): Observable<unknown> {
    return this.api.post('/ausencias', body);
  }

  /**
   * The body type has no `employee_id` and no `adjuntos`: those are given on creation, and later
   * attachments travel with `addObservacion`.
   */
  update(id: string, body: CuerpoAusencia): Observable<unknown> {
    return this.api.put(apiPath`/ausencias/${id}`, body);
  }

  addObservacion(id: string, body: { texto?: string; adjuntos: readonly AdjuntoAusencia[] }): Observable<unknown> {
    return this.api.post(apiPath`/ausencias/${id}/observaciones`, body);
  }

  /** `enlazada`: the planner held the vacations already, and nothing is deducted again. */
  aprobar(id: string, fechas?: FechasVacaciones): Observable<{ enlazada?: boolean }> {
    // Without dates an empty object is posted, so the request has a JSON body either way.
    return this.api.post(apiPath`/ausencias/${id}/aprobar`, fechas ?? {});
  }

  rechazar(id: string, motivo: string): Observable<unknown> {
    return this.api.post(apiPath`/ausencias/${id}/rechazar`, { motivo });
  }

  anular(id: string, motivo: string): Observable<unknown> {
    return this.api.post(apiPath`/ausencias/${id}/anular`, { motivo });
  }
}
