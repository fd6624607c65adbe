import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import { latest } from '@core/lists/latest';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { Button } from 'primeng/button';
import { CasoOperacionDialog } from './casos/caso-dialog';
import { CasosTab } from './casos/casos-tab';
import { NuevoCasoDialog } from './casos/nuevo-caso-dialog';
import { OperacionService } from './operacion-service';
import { Tablero } from './tablero';

type Pestana = 'casos';

/** The control room's board: cases, figures, coverage of the rounds, and checklists. */
@Component({
  selector: 'mv-operacion',
  imports: [Button, CasoOperacionDialog, CasosTab, NuevoCasoDialog, PageHeader, ViewTabs],
  templateUrl: './operacion-page.html',
  providers: [Tablero],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OperacionPage {
  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);

  protected readonly tab = signal<Pestana>('casos');
  /** How often each tab was entered: every time it is read anew. */
  protected readonly visitas = signal<Readonly<Record<Pestana, number>>>({ casos: 1 });

  /** Counted once, as the page opens. */
  private readonly vencidos = latest({ load: () => this.operacion.casos({ vencidos: '1' }) });
  protected readonly tabs = computed((): ViewTab<Pestana>[] => [
    { key: 'casos', label: 'Casos', count: this.vencidos.value()?.items?.length ?? 0 },
  ]);

  protected readonly nuevoOpen = signal(false);
  protected readonly casoParte = fetchedPart({
    load: () => import('./casos/caso-dialog'),
    when: this.tablero.casoVisible,
    failed: () => {
      this.tablero.casoVisible.set(false);
    },
    ahead: true,
  });

  protected ir(tab: Pestana): void {
    this.tab.set(tab);
    this.visitas.update((visitas) => ({ ...visitas, [tab]: visitas[tab] + 1 }));
  }

  protected nuevoCaso(): void {
    this.tablero.leerLoQueFalta();
    this.nuevoOpen.set(true);
  }
}
