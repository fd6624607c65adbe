/*
 * Puts four tabs under one header and keeps all of them alive, hiding those not selected by a CSS
 * class instead of removing them. Two tabs depend on a neighbour through the template: the scoring
 * tab gets the list that the types tab has loaded, and a saved policy makes the channels tab read
 * its channels again.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { CanalesTab } from './canales-tab';
import { PoliticaTab } from './politica-tab';
import { PriorizacionTab } from './priorizacion-tab';
import { TiposTab } from './tipos-tab';

type Pestana = 'tipos' | 'prioridad' | 'politica' | 'canales';

/** The rules of the schools' reporting channel. What is typed in one tab outlives a look at another. */
@Component({
  selector: 'mv-educativa-config',
  imports: [CanalesTab, PageHeader, PoliticaTab, PriorizacionTab, TiposTab, ViewTabs],
  template: `
    <mv-page-header
      title="Configuración de Seguridad Educativa"
      help="El catálogo con el que se clasifica, las reglas con las que se prioriza y lo que hace falta para abrir el canal de cada institución."
    />
    <mv-view-tabs class="mb-5" label="Configuración del canal" [tabs]="pestanas" [(selected)]="tab" />
    <mv-tipos-tab #tipos [class.hidden]="tab() !== 'tipos'" />
    <mv-priorizacion-tab [class.hidden]="tab() !== 'prioridad'" [tipos]="tipos.lista.all()" />
    <mv-politica-tab [class.hidden]="tab() !== 'politica'" (guardada)="canales.canales.reload()" />
    <mv-canales-tab #canales [class.hidden]="tab() !== 'canales'" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EducativaConfiguracionPage {
  /**
   * Each key has to match the string its tab is compared with in the template; the type `Pestana`
   * checks both this list and the signal.
   */
  protected readonly pestanas: readonly ViewTab<Pestana>[] = [
    { key: 'tipos', label: 'Tipos de hecho', icon: 'pi-tags' },
    { key: 'prioridad', label: 'Priorización', icon: 'pi-sliders-h' },
    { key: 'politica', label: 'Política de datos', icon: 'pi-shield' },
    { key: 'canales', label: 'Canales por institución', icon: 'pi-link' },
  ];
  /**
   * Written by the tab bar through its two-way binding, read by the four `hidden` classes.
   */
  protected readonly tab = signal<Pestana>('tipos');
}
