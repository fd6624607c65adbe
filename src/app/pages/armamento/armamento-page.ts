/*
 * Shows the weapons page with its tabs and keeps the lists, the figures and the badges in step
 * with what changes. Live events and the page's handlers end in the same few methods, which tell
 * the tabs that their lists are out of date and then ask for new counts where those are affected.
 * The tabs are reached through view queries, so one that has not been made yet is simply passed
 * over. Switching tabs only adds to the set of opened ones; nothing is taken out of it again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { ArmamentoBadgeService } from '@core/badges/armamento-badge-service';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { reloadOn } from '@core/live/reload-on';
import { AuthService } from '@core/session/auth-service';
import { FigureCard } from '@shared/page/figure-card';
import { NoLeido } from '@shared/page/no-leido';
import { PageHeader } from '@shared/page/page-header';
import { Button } from 'primeng/button';
import { TabsModule } from 'primeng/tabs';
import { ActaDialogos } from './acta-dialogos';
import { ArmaDialogos } from './arma-dialogos';
import { ArmamentoCatalogos } from './armamento-catalogos';
import { ArmamentoService } from './armamento-service';
import { AsignacionesTab } from './asignaciones-tab';
import { InventarioTab } from './inventario-tab';
import { MantenimientoTab } from './mantenimiento-tab';

type Pestana = 'inventario' | 'asignaciones' | 'mantenimiento';

const ACTAS_Y_ARMAS = [
  'armamento:firma_completada',
  'armamento:asignacion_creada',
  'armamento:asignacion_actualizada',
  'armamento:arma_actualizada',
];

/** The weapons: inventory, actas and maintenance. */
@Component({
  selector: 'mv-armamento',
  imports: [
    ActaDialogos,
    ArmaDialogos,
    AsignacionesTab,
    Button,
    FigureCard,
    InventarioTab,
    MantenimientoTab,
    NoLeido,
    PageHeader,
    TabsModule,
  ],
  templateUrl: './armamento-page.html',
  providers: [ArmamentoCatalogos],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArmamentoPage {
  private readonly armamento = inject(ArmamentoService);
  private readonly badges = inject(ArmamentoBadgeService);
  private readonly auth = inject(AuthService);

  protected readonly canCreate = computed(() => this.auth.hasPermission('armamento.create'));
  protected readonly canAsignar = computed(() => this.auth.hasPermission('armamento.asignar'));

  protected readonly activeTab = signal<Pestana>('inventario');
  /** A tab is made when it is first shown. */
  protected readonly opened = signal<ReadonlySet<Pestana>>(new Set(['inventario']));
  /**
   * Undefined until the tab has been rendered, which is why each call on these three goes through
   * "?.".
   */
  private readonly inventario = viewChild(InventarioTab);
  private readonly asignaciones = viewChild(AsignacionesTab);
  private readonly mantenimiento = viewChild(MantenimientoTab);

  protected readonly kpis = latest({ load: this.armamento.kpis });
  protected readonly exporting = operation();

  constructor() {
    reloadOn(ACTAS_Y_ARMAS, () => {
      this.changed();
    });
    // This event touches the counts alone, so no tab is told to read its list again.
    reloadOn(['armas:vencimiento_changed'], () => {
      this.recount();
    });
    reloadOn(['armas:mantenimiento_changed'], () => {
      this.onMantenimiento();
    });
  }

  protected onTabChange(tab: Pestana): void {
    this.activeTab.set(tab);
    // A new set is built because a signal compares by identity: adding to the old one would notify
    // nobody. From {inventario}, opening "asignaciones" gives {inventario, asignaciones}; going
    // back to "inventario" leaves the same two.
    this.opened.update((opened) => new Set([...opened, tab]));
  }

  /** A weapon or an acta changed, here or elsewhere: each list is read again as soon as it is shown. */
  protected changed(): void {
    this.inventario()?.changed();
    this.asignaciones()?.changed();
    // It proposes where a weapon is.
    this.mantenimiento()?.changed();
    this.recount();
  }

  /**
   * Narrower than changed(): the other two lists and the page's figures are left as they are.
   */
  protected onMantenimiento(): void {
    this.mantenimiento()?.changed();
    this.badges.refresh();
  }

  private recount(): void {
    this.kpis.reload();
    this.badges.refresh();
  }
}
