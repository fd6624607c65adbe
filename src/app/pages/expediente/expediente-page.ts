/*
 * Switches between the three tabs of the page and keeps what they need from outside: how often
 * each was opened and which kind of alert is picked. Opening a tab raises its count, and the tabs
 * take a changed count as the sign to read again. The two providers are made for this component,
 * so its tabs and the dialog share one set of requirements and figures and one opened file, which
 * end with the page.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { LIST_PAGE } from '@shared/page/list-page';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { CumplimientoTab } from './cumplimiento-tab';
import { ExpedienteAbierto } from './empleado/expediente-abierto';
import { ExpedienteDialog } from './empleado/expediente-dialog';
import type { TipoAlerta } from './expediente';
import { ExpedienteComun } from './expediente-comun';
import { RequisitosTab } from './requisitos/requisitos-tab';
import { VencimientosTab } from './vencimientos-tab';

type Pestana = 'cumplimiento' | 'alertas' | 'perfiles';

/** What the file of employment of each worker lacks, and what expires soon. */
@Component({
  selector: 'mv-expediente',
  imports: [LIST_PAGE, CumplimientoTab, ExpedienteDialog, RequisitosTab, VencimientosTab, ViewTabs],
  templateUrl: './expediente-page.html',
  providers: [ExpedienteComun, ExpedienteAbierto],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExpedientePage {
  protected readonly comun = inject(ExpedienteComun);

  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    { key: 'cumplimiento', label: 'Cumplimiento' },
    { key: 'alertas', label: 'Vencimientos' },
    { key: 'perfiles', label: 'Requisitos por cargo' },
  ];
  /**
   * The first tab starts open, so its count begins at 1 while the others begin at 0.
   */
  protected readonly tab = signal<Pestana>('cumplimiento');
  /** How often each tab was opened: it keeps its filters, and reads its list anew each time. */
  protected readonly visitas = signal<Readonly<Record<Pestana, number>>>({ cumplimiento: 1, alertas: 0, perfiles: 0 });
  /**
   * Null stands for all kinds.
   */
  protected readonly fAlerta = signal<TipoAlerta | null>(null);

  /**
   * Opening the current tab again raises its count too, and so reads its list anew. The counts are
   * copied into a new object, because a signal tells nobody of a change made inside the same one.
   */
  protected ir(tab: Pestana): void {
    this.tab.set(tab);
    this.visitas.update((visitas) => ({ ...visitas, [tab]: visitas[tab] + 1 }));
  }

  /**
   * Both changes happen in one turn, before the tab reacts, so its list is asked for once and
   * already narrowed to contracts.
   */
  protected verContratos(): void {
    this.fAlerta.set('contrato');
    this.ir('alertas');
  }
}
