/*
 * Loads everything the home screen shows with one request and passes the answer through tableroOf,
 * so that the template finds a list, if only an empty one, where the answer left one out. Live
 * events and the user's retry both work on the same `tablero`. Clicks on a recent case leave the
 * page for a list, with the id of the record in the query string.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ApiService } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { reloadOn } from '@core/live/reload-on';
import { FailedPanel } from '@shared/page/failed-panel';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { map } from 'rxjs';
import { ActividadChart } from './actividad-chart';
import { CasosRecientes } from './casos-recientes';
import { Cifras } from './cifras';
import { DashboardPlaceholder } from './dashboard-placeholder';
import { ListaReciente } from './lista-reciente';
import { Saludo } from './saludo';
import { sosName, sosSev, TableroLeido, tableroOf, unidadDe } from './tablero';

/** The least time between the starts of two loads. */
const RECARGA_CADA_MS = 5000;

/** The home screen: the company at a glance, kept up to date by itself. */
@Component({
  selector: 'mv-dashboard',
  imports: [
    ActividadChart,
    CasosRecientes,
    Cifras,
    DashboardPlaceholder,
    FailedPanel,
    FechaPipe,
    ListaReciente,
    Saludo,
    StateTag,
    UnNombrePipe,
  ],
  templateUrl: './dashboard-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardPage {
  private readonly api = inject(ApiService);
  private readonly router = inject(Router);

  protected readonly tablero = latest({ load: () => this.api.get<Partial<TableroLeido> | null>('/dashboard/master').pipe(map(tableroOf)) });

  /**
   * The template reaches plain functions of a module only as members of the class.
   */
  protected readonly sosName = sosName;
  protected readonly sosSev = sosSev;
  protected readonly unidadDe = unidadDe;
  /**
   * Classes by position: index 0 gets the first, and an index above 2 finds none.
   */
  protected readonly medallas = ['bg-oro text-marca', 'bg-slate-300 text-slate-800', 'bg-amber-700 text-white'];

  private readonly recargas = reloadOn(['actividad:cambio', 'sos:new', 'sos:closed'], () => this.tablero.reload(), {
    every: RECARGA_CADA_MS,
    whenShown: true,
    onlyWhenBack: true,
  });

  /**
   * Tells `recargas` of a load that it did not start itself, so that the gap of RECARGA_CADA_MS
   * counts from this attempt as well.
   */
  protected reintentar(): void {
    this.recargas.started();
    this.tablero.retry();
  }

  protected openIncidencia(id: string): void {
    this.open('/incidencias', id);
  }

  protected openNovedad(id: string): void {
    this.open('/novedades', id);
  }

  /**
   * The leading slash of `page` makes the path absolute: '/novedades' with id 'a1' leads to
   * /novedades?open=a1.
   */
  private open(page: string, id: string): void {
    void this.router.navigate([page], { queryParams: { open: id } });
  }
}
