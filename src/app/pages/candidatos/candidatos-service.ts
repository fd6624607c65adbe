/*
 * Sends each operation on candidates as a request under `/candidatos` through `ApiService` and
 * hands the observable back. Nothing is subscribed, cached or caught here, so callers subscribe,
 * handle errors and load again after a change. Ids enter the paths through the `apiPath` tag.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { Candidato, DatosBasicos, Migrado } from './candidato';

/**
 * For commands whose answer isn't described: `unknown` makes the compiler refuse its fields until
 * they are checked.
 */
type Done = Observable<unknown>;

export interface VinculadoAnswer {
  /**
   * May be missing; `consolidado` adds up its values to tell how many records were moved.
   */
  migrado?: Migrado;
  employee?: { nombres?: string; apellidos?: string };
}

/** The hiring data: only what was chosen is sent. */
export interface DatosDeContratacion {
  fecha_ingreso: string;
  cargo_id?: string;
  contrato_tipo?: string;
  salario?: number;
  centro_costo_ciudad?: string;
  eps?: string;
  arl?: string;
  pension?: string;
  cesantias?: string;
  caja_compensacion?: string;
}

/** The one client of the candidates. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class CandidatosService {
  private readonly api = inject(ApiService);

  list = (query: Query = {}): Observable<ListAnswer<Candidato>> => this.api.list('/candidatos', query);
  /**
   * The answer keeps its wrapper, and the detail dialog takes `item` out of it.
   */
  get = (id: string): Observable<ItemAnswer<Candidato>> => this.api.get(apiPath`/candidatos/${id}`).pipe(withItem());
  create = (body: DatosBasicos): Done => this.api.post('/candidatos', body);
  /**
   * Partial, so a caller can send just the fields that change.
   */
  updateBasic = (id: string, body: Partial<DatosBasicos>): Done => this.api.patch(apiPath`/candidatos/${id}/datos-basicos`, body);
  reenviarCorreo = (id: string): Done => this.api.post(apiPath`/candidatos/${id}/reenviar-correo`, {});
  reabrir = (id: string): Done => this.api.patch(apiPath`/candidatos/${id}/reabrir`, {});
  aprobar = (id: string, body: DatosDeContratacion): Observable<{ employee_id: string }> =>
    this.api.patch(apiPath`/candidatos/${id}/aprobar`, body).pipe(map(completedBy<{ employee_id: string }>({ employee_id: '' })));
  rechazar = (id: string, motivo: string): Done => this.api.patch(apiPath`/candidatos/${id}/rechazar`, { motivo });
  /**
   * Typed, unlike most commands here, because `consolidado` words the success message from this
   * answer.
   */
  vincularEmpleado = (id: string): Observable<VinculadoAnswer> => this.api.patch(apiPath`/candidatos/${id}/vincular-empleado`, {});
  delete = (id: string): Done => this.api.delete(apiPath`/candidatos/${id}`);
}
