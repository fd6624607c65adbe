import { ChangeDetectionStrategy, Component, computed, inject, signal, ViewEncapsulation } from '@angular/core';
import { latest } from '@core/lists/latest';
import { BackupsService } from '@pages/backups/backups-service';
import { FigureCard } from '@shared/page/figure-card';
import { NoLeido } from '@shared/page/no-leido';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { AtaqueTab } from './ataque-tab';
import { ContinuidadTab } from './continuidad-tab';
import { CONTROLES } from './controles';
import { CopiaTab } from './copia-tab';
import { dur, tiempoDeVuelta } from './seguridad-informacion';

type Pestana = 'ataque' | 'copia' | 'controles' | 'continuidad';

/** What the company does under attack, and how it comes back: a text to read, to print, and to act by. */
@Component({
  selector: 'mv-seguridad-informacion',
  imports: [AtaqueTab, Button, ContinuidadTab, CopiaTab, FechaPipe, FigureCard, NoLeido, PageHeader, ViewTabs],
  templateUrl: './seguridad-informacion-page.html',
  styleUrl: './seguridad-informacion-page.css',
  // The tabs wear the same sheet.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeguridadInformacionPage {
  protected readonly kpis = latest({ load: inject(BackupsService).kpis });
  protected readonly rto = computed(() => dur(this.kpis.value()?.ultima_restauracion_rto_seg));
  protected readonly vuelta = computed(() => tiempoDeVuelta(this.kpis.value()));

  protected readonly pestana = signal<Pestana>('ataque');
  protected readonly pestanas: readonly ViewTab<Pestana>[] = [
    { key: 'ataque', label: 'Ante un ataque', icon: 'pi-exclamation-triangle' },
    { key: 'copia', label: 'Copia y restauración', icon: 'pi-database' },
    { key: 'controles', label: 'Controles vigentes', icon: 'pi-lock' },
    { key: 'continuidad', label: 'Continuidad y responsables', icon: 'pi-sync' },
  ];
  protected readonly controles = CONTROLES;

  protected imprimir(): void {
    window.print();
  }
}
