/*
 * Gathers the HTTP calls of the planner and gives their answers types; it keeps no data, so
 * whoever calls has to load again after a change. Vacations, their history and the cut-off share
 * one base path, and birthdays have their own.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { map, Observable } from 'rxjs';
import type { Cumpleanos } from './cumpleanos/cumpleanos';
import type { SaldoVacaciones } from './vacaciones/saldo-vacaciones';
import type { Vacacion } from './vacaciones/vacacion';

/**
 * `items` may be missing, so readers fall back to an empty list.
 */
interface Items<Item> {
  items?: Item[];
}

/** Days of rest, or days paid in money. */
export interface VacacionNueva {
  employee_id: string;
  tipo: Vacacion['tipo'];
  /** Noon of the first day, or of the day of the payment. */
  fecha_inicio: string;
  /**
   * Goes with days of rest. A payment has no last day and sends `dias` instead, with
   * `valor_pagado` if an amount was given.
   */
  fecha_fin?: string;
  dias?: number;
  valor_pagado?: number;
  justificacion: string;
  adjunto_url: string;
  adjunto_nombre: string;
}

export interface PeriodoArchivo {
  fecha_inicio: string;
  fecha_fin: string;
  dias: number;
  nota: string;
}

/** Without day and balance there is no cut-off any more. */
export interface CorteNuevo {
  /** YYYY-MM-DD */
  fecha: string | null;
  saldo: number | null;
  nota: string;
}

@Injectable({ providedIn: 'root' })
export class FechasService {
  private readonly api = inject(ApiService);

  readonly saldos = (): Observable<Items<SaldoVacaciones>> =>
    this.api.getRaw('/fechas/vacaciones').pipe(map(completedBy<{ items: SaldoVacaciones[] }>({ items: [{ dias_disponibles: 0 }] })));
  /**
   * An arrow function in a field, so that it can be handed over bare, as in `load:
   * this.fechas.cumpleanos`, and still find `this.api`.
   */
  readonly cumpleanos = (): Observable<Items<Cumpleanos>> => this.api.getRaw('/fechas/cumpleanos');

  historial(employee_id: string): Observable<Items<Vacacion>> {
    return this.api.getRaw(apiPath`/fechas/vacaciones/${employee_id}/historial`);
  }

  /** `solicitudes_cerradas`: what the person had asked for was approved with these days. */
  registrar(vacacion: VacacionNueva): Observable<{ solicitudes_cerradas?: boolean }> {
    return this.api.post('/fechas/vacaciones', vacacion);
  }

  anular(id: string): Observable<unknown> {
    return this.api.delete(apiPath`/fechas/vacaciones/item/${id}`);
  }

  guardarCorte(employee_id: string, corte: CorteNuevo): Observable<unknown> {
    return this.api.put(apiPath`/fechas/vacaciones/${employee_id}/corte`, corte);
  }

  /**
   * One request for all the periods of one person. Both parts of the answer may be missing, and
   * `omitidos` may also be null.
   */
  cargarHistorial(employee_id: string, periodos: readonly PeriodoArchivo[]): Observable<{ creados?: number; omitidos?: unknown[] | null }> {
    return this.api.post('/fechas/vacaciones/lote', { employee_id, periodos });
  }
}
