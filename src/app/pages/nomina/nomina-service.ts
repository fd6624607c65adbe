/*
 * Makes the requests of the payroll pages: the runs, their payslips, the import and the receipts.
 * Lists and the import's answer pass through completedBy with default counts and empty lines,
 * which the pages then count on. The methods are arrow functions held in fields, so a page can
 * hand over get or removeRegistro bare without losing this.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer } from '@core/api/api-service';
import { withItem } from '@core/api/with-item';
import { completedBy } from '@core/api/completed-by';
import { recordIn } from '@core/forms/save-whole';
import { map, Observable } from 'rxjs';
import type { LoteNomina, RegistroNomina } from './desprendible';
import type { LoteLeido, RegistroLeido } from './nomina-excel';

/**
 * Without vinculados the upload dialog reports only how many payslips were stored.
 */
export interface NominaImportada {
  total: number;
  vinculados?: number;
}

@Injectable({ providedIn: 'root' })
export class NominaService {
  private readonly api = inject(ApiService);

  list = (): Observable<{ items: LoteNomina[] }> =>
    this.api.list('/payroll').pipe(map(completedBy<{ items: LoteNomina[] }>({ items: [{ total_registros: 0, vinculados: 0 }] })));
  get = (id: string): Observable<LoteNomina> =>
    this.api.get(apiPath`/payroll/${id}`).pipe(
      withItem<ItemAnswer<LoteNomina>>(),
      map(({ item }) => item),
    );
  /**
   * When the answer gives no total, the number of payslips sent stands in for it.
   */
  import = (
    batch: LoteLeido & Pick<LoteNomina, 'sede_centro_costo_id' | 'sede_label'>,
    registros: readonly RegistroLeido[],
  ): Observable<NominaImportada> =>
    this.api.post('/payroll/import', { batch, registros }).pipe(map(completedBy<NominaImportada>({ total: registros.length })));
  remove = (id: string): Observable<unknown> => this.api.delete(apiPath`/payroll/${id}`);

  registros = (id: string): Observable<{ items: RegistroNomina[] }> =>
    this.api
      .list(apiPath`/payroll/${id}/registros`)
      .pipe(map(completedBy<{ items: RegistroNomina[] }>({ items: [{ devengados: [], deducciones: [] }] })));
  /**
   * Loads all payslips of the run and takes out the one with this id, which is why the run has to
   * be known.
   */
  registro = (lote: string, id: string): Observable<RegistroNomina> => this.registros(lote).pipe(recordIn(id));
  recibo = (id: string, cedula: string): Observable<Blob> => this.api.download(apiPath`/payroll/${id}/recibo`, { cedula });
  /**
   * The payslip's own _id is enough here; the run isn't part of the path.
   */
  updateRegistro = (id: string, body: Partial<RegistroNomina>): Observable<unknown> =>
    this.api.put(apiPath`/payroll/registros/${id}`, body);
  removeRegistro = (id: string): Observable<unknown> => this.api.delete(apiPath`/payroll/registros/${id}`);
}
