/*
 * Frames the control room: it offers the tabs that the user's rights allow, keeps the board fresh
 * and fetches the code of the two large dialogs apart from the page. `CentralEscoltas` is provided
 * here, so the tabs and dialogs below share one instance that lives as long as the page. Its
 * signals say which tab and which dialog are open.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { Button } from 'primeng/button';
import { CentralEscoltas, Pestana } from './central-escoltas';
import { ConfigTab } from './config-tab';
import { DetalleDialog } from './detalle/detalle-dialog';
import { ExternosTab } from './externos/externos-tab';
import { LiquidacionesTab } from './liquidaciones-tab';
import { EnlacesDialog } from './orden/enlaces-dialog';
import { OrdenDialog } from './orden/orden-dialog';
import { RutasTab } from './rutas-tab';
import { ServiciosTab } from './servicios-tab';
import { TableroTab } from './tablero-tab';

/** Cargo on the road, seen from the control room. */
@Component({
  selector: 'mv-escoltas',
  imports: [
    ...[Button, ConfigTab, DetalleDialog, EnlacesDialog, ExternosTab, LiquidacionesTab, OrdenDialog, PageHeader],
    ...[RutasTab, ServiciosTab, TableroTab, ViewTabs],
  ],
  templateUrl: './escoltas-page.html',
  providers: [CentralEscoltas],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EscoltasPage {
  protected readonly central = inject(CentralEscoltas);

  /**
   * The count is that of the alarms, 0 until the board has been read. Without the right, an empty
   * array is spread and the tab doesn't exist.
   */
  protected readonly tabs = computed((): ViewTab<Pestana>[] => [
    { key: 'tablero', label: 'En curso', count: this.central.tablero.value()?.alarmas?.length ?? 0 },
    { key: 'servicios', label: 'Servicios' },
    { key: 'rutas', label: 'Rutas guardadas' },
    { key: 'externos', label: 'Escoltas por ocasión' },
    ...(this.central.puedeLiquidar ? [{ key: 'liquidaciones', label: 'Liquidaciones' } as const] : []),
    ...(this.central.puedeConfig ? [{ key: 'config', label: 'Configuración' } as const] : []),
  ]);

  protected readonly ordenParte = fetchedPart({
    load: () => import('./orden/orden-dialog'),
    when: this.central.ordenVisible,
    // If the code can't be fetched, the signal has to go back to false: left at true with no
    // dialog, it would also hold up the polling of the board below.
    failed: () => {
      this.central.ordenVisible.set(false);
    },
    ahead: true,
  });
  protected readonly detalleParte = fetchedPart({
    load: () => import('./detalle/detalle-dialog'),
    when: this.central.detalleVisible,
    // Set back so that the next opening is a change from false to true again and is noticed.
    failed: () => {
      this.central.detalleVisible.set(false);
    },
    ahead: true,
  });

  constructor() {
    // Reads the board every 30 seconds, but only on its own tab and not while the order form is
    // open.
    pollWhileShown(
      30,
      () => {
        this.central.cargarTablero(true);
      },
      () => this.central.tab() === 'tablero' && !this.central.ordenVisible(),
    );
  }
}
