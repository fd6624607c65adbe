import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { LIST_PAGE } from '@shared/page/list-page';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { Button } from 'primeng/button';
import { AnimoTab } from './animo-tab';
import { BienestarComun, Pestana } from './bienestar-comun';
import { CasoDialog } from './casos/caso-dialog';
import { CasosStore } from './casos/casos-store';
import { CasosTab } from './casos/casos-tab';
import { NuevoCasoDialog } from './casos/nuevo-caso-dialog';
import { ConfigTab } from './config-tab';

/** Human resources accompany who asks for it, and see how people feel without knowing who said what. */
@Component({
  selector: 'mv-bienestar',
  imports: [LIST_PAGE, AnimoTab, Button, CasoDialog, CasosTab, ConfigTab, NuevoCasoDialog, ViewTabs],
  templateUrl: './bienestar-page.html',
  providers: [BienestarComun, CasosStore],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BienestarPage {
  protected readonly comun = inject(BienestarComun);
  /** Follows the live changes from the start, also for who reads no cases. */
  protected readonly casos = inject(CasosStore);

  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    ...(this.comun.puedeAtender ? [{ key: 'casos' as const, label: 'Casos' }] : []),
    { key: 'animo', label: 'Ánimo del personal' },
    { key: 'config', label: 'Configuración' },
  ];
  protected readonly dlgNuevo = signal(false);
}
