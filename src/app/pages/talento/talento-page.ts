import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { latest } from '@core/lists/latest';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { ArchivoTab } from './archivo/archivo-tab';
import { ConfigTab } from './config/config-tab';
import { DesempenoTab } from './desempeno/desempeno-tab';
import { DistanciasTab } from './distancias/distancias-tab';
import { DotacionTab } from './dotacion-tab';
import { HvTab } from './hv-tab';
import { PruebasTab } from './pruebas/pruebas-tab';
import { TalentoComun } from './talento-comun';
import { TalentoService } from './talento-service';

type Pestana = 'desempeno' | 'pruebas' | 'distancias' | 'dotacion' | 'hv' | 'archivo' | 'config';

/** What human resources do with the people who work here, a tab for each task. */
@Component({
  selector: 'mv-talento',
  imports: [ArchivoTab, ConfigTab, DesempenoTab, DistanciasTab, DotacionTab, HvTab, PageHeader, PruebasTab, ViewTabs],
  templateUrl: './talento-page.html',
  providers: [TalentoComun],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TalentoPage {
  private readonly talento = inject(TalentoService);
  private readonly comun = inject(TalentoComun);

  /** Who is owed something now, as of the opening of the page. */
  private readonly dotacion = latest({ load: this.talento.dotacion });
  private readonly dotPend = computed(() => (this.dotacion.value()?.items ?? []).filter(({ estado }) => estado !== 'proxima').length);

  protected readonly tab = signal<Pestana>('desempeno');
  protected readonly tabs = computed<ViewTab<Pestana>[]>(() => [
    { key: 'desempeno', label: 'Desempeño' },
    { key: 'pruebas', label: 'Pruebas de selección' },
    { key: 'distancias', label: 'Distancias' },
    { key: 'dotacion', label: 'Dotación', count: this.dotPend() },
    { key: 'hv', label: 'Hojas de vida para licitación' },
    { key: 'archivo', label: 'Archivo físico' },
    ...(this.comun.puedeConfig ? [{ key: 'config' as const, label: 'Configuración' }] : []),
  ]);

  /** How often each tab was opened: it keeps its filters, and reads its lists anew each time. */
  protected readonly visitas = signal<Partial<Record<Pestana, number>>>({ desempeno: 1 });

  protected ir(tab: Pestana): void {
    this.visitas.update((visitas) => ({ ...visitas, [tab]: (visitas[tab] ?? 0) + 1 }));
  }
}
