/*
 * Shows the five tabs of the strategy page and decides when each one is created and when it reads
 * again. A tab is created at its first press and from then on only hidden with a class, so its
 * component and its state live as long as the page. The selected key moves through the two-way
 * binding, while ir() takes care of loading.
 */
import { ChangeDetectionStrategy, Component, signal, viewChild } from '@angular/core';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { CampanasTab } from './campanas-tab';
import { MargenTab } from './margen-tab';
import { MetasTab } from './metas-tab';
import { ParametrosTab } from './parametros-tab';
import { ReajusteTab } from './reajuste-tab';

/**
 * Each key is also the name of a view query below, because ir() looks the query up as
 * this[pestana]. A new key needs a query of the same name whose component has a cargar(), or the
 * code does not compile.
 */
type Pestana = 'metas' | 'campanas' | 'margen' | 'reajuste' | 'parametros';

/** What the commercial managers set and follow. A tab keeps what is in it, and reads anew at each press. */
@Component({
  selector: 'mv-comercial-estrategia',
  imports: [CampanasTab, MargenTab, MetasTab, PageHeader, ParametrosTab, ReajusteTab, ViewTabs],
  template: `
    <mv-page-header title="Estrategia comercial" help="Metas, campañas, reajuste de tarifas y parámetros para cotizar" />
    <mv-view-tabs class="mb-5" label="Estrategia comercial" [tabs]="pestanas" [(selected)]="tab" (pressed)="ir($event)" />
    @if (abiertas().has('metas')) {
      <mv-metas-tab [class.hidden]="tab() !== 'metas'" />
    }
    @if (abiertas().has('campanas')) {
      <mv-campanas-tab [class.hidden]="tab() !== 'campanas'" />
    }
    @if (abiertas().has('margen')) {
      <mv-margen-tab [class.hidden]="tab() !== 'margen'" />
    }
    @if (abiertas().has('reajuste')) {
      <mv-reajuste-tab [class.hidden]="tab() !== 'reajuste'" />
    }
    @if (abiertas().has('parametros')) {
      <mv-parametros-tab [class.hidden]="tab() !== 'parametros'" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComercialEstrategiaPage {
  protected readonly pestanas: readonly ViewTab<Pestana>[] = [
    { key: 'metas', label: 'Metas del mes' },
    { key: 'campanas', label: 'Campañas' },
    { key: 'margen', label: 'Margen' },
    { key: 'reajuste', label: 'Reajuste de tarifas' },
    { key: 'parametros', label: 'Parámetros y costeo' },
  ];
  protected readonly tab = signal<Pestana>('metas');
  /**
   * Starts with the tab that is selected at first, since no press announces that one.
   */
  protected readonly abiertas = signal<ReadonlySet<Pestana>>(new Set(['metas']));

  /**
   * This query and the four below give undefined until their tab has been rendered.
   */
  private readonly metas = viewChild(MetasTab);
  private readonly campanas = viewChild(CampanasTab);
  private readonly margen = viewChild(MargenTab);
  private readonly reajuste = viewChild(ReajusteTab);
  private readonly parametros = viewChild(ParametrosTab);

  /** One that is opened for the first time loads by itself. */
  protected ir(pestana: Pestana): void {
    // At the first press of 'margen' the query is still undefined and nothing is called here; at
    // the second it finds the tab and reloads it.
    this[pestana]()?.cargar();
    // A new Set is needed: a signal compares by reference, so adding to the old one would not
    // render the tab.
    this.abiertas.update((abiertas) => new Set([...abiertas, pestana]));
  }
}
