import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { CumpleanosTab } from './cumpleanos/cumpleanos-tab';
import { VacacionesTab } from './vacaciones/vacaciones-tab';

type Pestana = 'vacaciones' | 'cumpleanos';

/** The planner of human resources: whose vacations are due, and whose birthday it is. */
@Component({
  selector: 'mv-fechas',
  imports: [CumpleanosTab, PageHeader, VacacionesTab, ViewTabs],
  // Both views load once and stay as they are left.
  template: `
    <mv-page-header title="Planificador" help="Vacaciones acumuladas y cumpleaños del equipo." />
    <mv-view-tabs class="mb-5" label="Planificador" [tabs]="tabs" [(selected)]="tab" />
    <mv-vacaciones-tab [class]="tab() === 'vacaciones' ? 'block' : 'hidden'" />
    <mv-cumpleanos-tab [class]="tab() === 'cumpleanos' ? 'block' : 'hidden'" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FechasPage {
  protected readonly tab = signal<Pestana>('vacaciones');
  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    { key: 'vacaciones', label: 'Vacaciones', icon: 'pi-sun' },
    { key: 'cumpleanos', label: 'Cumpleaños', icon: 'pi-gift' },
  ];
}
