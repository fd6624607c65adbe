import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { ArmamentoBadgeService } from '@core/badges/armamento-badge-service';
import { operation } from '@core/forms/operation';
import { fetchedPart } from '@core/fetched-part';
import { latest } from '@core/lists/latest';
import { reloadOn } from '@core/live/reload-on';
import { AuthService } from '@core/session/auth-service';
import { FigureCard } from '@shared/page/figure-card';
import { PageHeader } from '@shared/page/page-header';
import { Button } from 'primeng/button';
import { TabsModule } from 'primeng/tabs';
import type { Arma } from './arma';
import { ArmamentoFormDialog } from './arma-form/armamento-form-dialog';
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
  imports: [ArmamentoFormDialog, AsignacionesTab, Button, FigureCard, InventarioTab, MantenimientoTab, PageHeader, TabsModule],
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
  private readonly inventario = viewChild(InventarioTab);
  private readonly asignaciones = viewChild(AsignacionesTab);
  private readonly mantenimiento = viewChild(MantenimientoTab);

  protected readonly kpis = latest({ load: this.armamento.kpis });
  protected readonly exporting = operation();

  protected readonly armaOpen = signal(false);
  protected readonly arma = signal<Arma | null>(null);
  protected readonly armaForm = fetchedPart({
    load: () => import('./arma-form/armamento-form-dialog'),
    when: this.armaOpen,
    failed: () => {
      this.armaOpen.set(false);
    },
    ahead: true,
  });

  constructor() {
    reloadOn(ACTAS_Y_ARMAS, () => {
      this.inventario()?.changed();
      this.asignaciones()?.changed();
      this.recount();
    });
    reloadOn(['armas:vencimiento_changed'], () => {
      this.recount();
    });
    reloadOn(['armas:mantenimiento_changed'], () => {
      this.mantenimiento()?.changed();
      this.badges.refresh();
    });
  }

  protected onTabChange(tab: Pestana): void {
    this.activeTab.set(tab);
    this.opened.update((opened) => new Set([...opened, tab]));
  }

  protected openArma(arma: Arma | null): void {
    this.arma.set(arma);
    this.armaOpen.set(true);
  }

  /** A weapon was stored or retired here. */
  protected onArmaSaved(): void {
    this.recount();
    this.inventario()?.changed();
    this.mantenimiento()?.changed();
  }

  private recount(): void {
    this.kpis.reload();
    this.badges.refresh();
  }
}
