/*
 * Maps the payroll operations to HTTP calls through ApiService and reshapes some of the answers
 * before they reach the screens. It keeps no month or person of its own, so callers pass the
 * period or id each time. Where screens read into nested parts, the answer goes through
 * completedBy with a skeleton of those parts. The bank file is the one operation that chains two
 * requests: the file first, then the unfiltered month, whose failure still lets the file through.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { recordIn } from '@core/forms/save-whole';
import { catchError, map, Observable, of, switchMap } from 'rxjs';
import type { ConfigLiquidacion } from './config-liquidacion';
import type { Compensacion, CompensacionEmpleado, DescuentoNomina, FormaDescuento, NovedadNomina } from './entradas';
import type { MargenMes } from './margen';
import { DetalleLiquidacion, PeriodoLiquidacion, SIN_CUENTAS } from './periodo-liquidacion';

/**
 * One instance serves the whole application, so state belonging to one page doesn't belong here.
 * The operations are arrow functions held in fields, so they keep their `this` when passed around
 * as plain functions.
 */
@Injectable({ providedIn: 'root' })
export class LiquidacionService {
  private readonly api = inject(ApiService);

  /**
   * The search text is trimmed, and an empty one asks for the month unfiltered, as banco does.
   * periodo is spread in last, so the month that was asked for wins over one in the answer.
   */
  mes = (periodo: string, q: string): Observable<PeriodoLiquidacion> =>
    this.api
      .list(apiPath`/liquidacion/periodos/${periodo}`, { q: q.trim() })
      .pipe(map((answer) => ({ ...completedBy<PeriodoLiquidacion>({ items: [{ dias: {} }] })(answer), periodo })));
  /** How many people, when the answer says so. */
  liquidar = (periodo: string): Observable<number | undefined> =>
    this.api.post<{ personas?: number }>(apiPath`/liquidacion/periodos/${periodo}/liquidar`, {}).pipe(map((answer) => answer.personas));
  /** How many payslips were published, when the answer says so. */
  cerrar = (periodo: string): Observable<number | undefined> =>
    this.api.post<{ publicados?: number }>(apiPath`/liquidacion/periodos/${periodo}/cerrar`, {}).pipe(map((answer) => answer.publicados));
  reabrir = (periodo: string): Observable<unknown> => this.api.post(apiPath`/liquidacion/periodos/${periodo}/reabrir`, {});
  /** The file, and the whole month as it is paid by it; without the month where only the file could be had. */
  banco = (periodo: string): Observable<{ archivo: Blob; pagado: PeriodoLiquidacion | null }> =>
    this.api.download(apiPath`/liquidacion/periodos/${periodo}/banco`).pipe(
      switchMap((archivo) =>
        this.mes(periodo, '').pipe(
          map((pagado) => ({ archivo, pagado })),
          catchError(() => of({ archivo, pagado: null })),
        ),
      ),
    );
  /**
   * The record arrives wrapped in `item` and is unwrapped before it is completed. The detail
   * dialog reads dias, empresa and provisiones without null checks, so a group left out here would
   * throw there.
   */
  persona = (periodo: string, employeeId: string): Observable<DetalleLiquidacion> =>
    this.api
      .get<ItemAnswer<DetalleLiquidacion>>(apiPath`/liquidacion/periodos/${periodo}/${employeeId}`)
      .pipe(map(({ item }) => completedBy<DetalleLiquidacion>(SIN_CUENTAS)(item)));
  recibo = (periodo: string, employeeId: string): Observable<Blob> =>
    this.api.download(apiPath`/liquidacion/periodos/${periodo}/${employeeId}/pdf`);

  /**
   * items may be absent, so readers have to cope with an answer without a list.
   */
  novedades = (periodo: string): Observable<{ items?: NovedadNomina[] }> => this.api.list('/liquidacion/novedades', { periodo });
  crearNovedad = (novedad: Partial<NovedadNomina>): Observable<unknown> => this.api.post('/liquidacion/novedades', novedad);
  borrarNovedad = (id: string): Observable<unknown> => this.api.delete(apiPath`/liquidacion/novedades/${id}`);

  /**
   * Takes no month: unlike novedades, this list isn't narrowed by period.
   */
  descuentos = (): Observable<{ items?: DescuentoNomina[] }> => this.api.list('/liquidacion/descuentos');
  /**
   * Reads the whole list and picks the one record out of it, so each call costs a full list
   * request.
   */
  descuento = (id: string): Observable<DescuentoNomina> => this.descuentos().pipe(recordIn(id));
  crearDescuento = (descuento: FormaDescuento): Observable<unknown> => this.api.post('/liquidacion/descuentos', descuento);
  guardarDescuento = (id: string, descuento: FormaDescuento): Observable<unknown> =>
    this.api.put(apiPath`/liquidacion/descuentos/${id}`, descuento);
  borrarDescuento = (id: string): Observable<unknown> => this.api.delete(apiPath`/liquidacion/descuentos/${id}`);

  /**
   * The skeleton names empleado so that readers can go into it without checking for it first.
   */
  comp = (employeeId: string): Observable<CompensacionEmpleado> =>
    this.api.get(apiPath`/liquidacion/comp/${employeeId}`).pipe(map(completedBy<CompensacionEmpleado>({ empleado: {} })));
  guardarComp = (employeeId: string, comp: Compensacion): Observable<unknown> =>
    this.api.put(apiPath`/liquidacion/comp/${employeeId}`, comp);

  /**
   * The margin tab reads totales.ingreso and its siblings directly, so totales has to be an object
   * even when the answer lacks it.
   */
  margen = (periodo: string): Observable<MargenMes> =>
    this.api.getRaw('/liquidacion/margen', { periodo }).pipe(map(completedBy<MargenMes>({ totales: {}, items: [] })));

  /**
   * Completed while still in its wrapper, because the skeleton describes the wrapper too; only
   * then is the inner config taken out.
   */
  config = (): Observable<ConfigLiquidacion> =>
    this.api.get('/liquidacion/config').pipe(
      map(completedBy<{ config: ConfigLiquidacion }>({ config: { arl: {} } })),
      map(({ config }) => config),
    );
  /**
   * Sends the bare configuration, without the `config` wrapper that the reading comes in.
   */
  guardarConfig = (config: ConfigLiquidacion): Observable<unknown> => this.api.put('/liquidacion/config', config);
}
