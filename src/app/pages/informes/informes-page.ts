/*
 * Puts the operational and the personal reports under one header with two tabs. Both tab
 * components are created together with the page, and the one not selected is merely hidden by a
 * class. Replacing that with conditional rendering would destroy their signals and loaded rows at
 * each switch. It also means that the operational tab asks for its units even if nobody looks at
 * it.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { OperativoTab } from './operativo-tab';
import { PersonalTab } from './personal-tab';

type Pestana = 'operativo' | 'personal';

/** Reports over a period and on the staff. Each tab keeps what it shows while the page is open. */
@Component({
  selector: 'mv-informes',
  imports: [OperativoTab, PageHeader, PersonalTab, ViewTabs],
  template: `
    <mv-page-header
      title="Informes y reportes"
      help="Consolidados operativos (UN, capacitación, auditoría, SG-SST) y de personal (edad, hijos)."
    />
    <mv-view-tabs class="mb-5" label="Informes" [tabs]="tabs" [(selected)]="activeTab" />
    <mv-informe-operativo [class.hidden]="activeTab() !== 'operativo'" />
    <mv-informe-personal [class.hidden]="activeTab() !== 'personal'" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InformesPage {
  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    { key: 'operativo', label: 'Operativo', icon: 'pi-chart-bar' },
    { key: 'personal', label: 'Personal', icon: 'pi-users' },
  ];
  protected readonly activeTab = signal<Pestana>('operativo');
}
