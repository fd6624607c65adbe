/*
 * Lays out the payroll screen: a month field, a tab bar and the tab bodies. The component provides
 * its own MesaLiquidacion, so the month and the selected tab live there, where the tabs below it
 * can inject the same instance. The month view is created with the page; the other tabs are
 * created when first selected and from then on only hidden, which keeps their state.
 */
import { ChangeDetectionStrategy, Component, inject, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MonthField } from '@shared/fields/month-field';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { InputText } from 'primeng/inputtext';
import { CompensacionTab } from './compensacion-tab';
import { DescuentosTab } from './descuentos-tab';
import { MargenTab } from './margen-tab';
import { MesTab } from './mes/mes-tab';
import { MesaLiquidacion, Pestana } from './mesa-liquidacion';
import { NovedadesTab } from './novedades-tab';
import { ParametrosTab } from './parametros-tab';

/** The company's own monthly payroll, from what goes into it to what each post earned. */
@Component({
  selector: 'mv-liquidacion',
  imports: [
    ...[CompensacionTab, DescuentosTab, FormsModule, InputText, MargenTab, MesTab, MonthField],
    ...[NovedadesTab, PageHeader, ParametrosTab, ViewTabs],
  ],
  providers: [MesaLiquidacion],
  template: `
    <mv-page-header
      title="Liquidación de nómina"
      help="Vigilantes por sus turnos, administrativos por su salario, con aportes, provisiones y margen real por puesto"
    >
      <input pInputText mvMonth class="w-44" aria-label="Mes" [(ngModel)]="mesa.periodo" />
    </mv-page-header>
    <mv-view-tabs class="mb-5" label="Liquidación de nómina" [tabs]="tabs" [(selected)]="mesa.tab" (pressed)="ir()" />

    @let abiertas = vistas();
    <mv-liquidacion-mes [hidden]="mesa.tab() !== 'mes'" />
    @if (abiertas.has('novedades')) {
      <mv-liquidacion-novedades [hidden]="mesa.tab() !== 'novedades'" />
    }
    @if (abiertas.has('descuentos')) {
      <mv-liquidacion-descuentos [hidden]="mesa.tab() !== 'descuentos'" />
    }
    @if (abiertas.has('compensacion')) {
      <mv-liquidacion-compensacion [hidden]="mesa.tab() !== 'compensacion'" />
    }
    @if (abiertas.has('margen')) {
      <mv-liquidacion-margen [hidden]="mesa.tab() !== 'margen'" />
    }
    @if (abiertas.has('config')) {
      <mv-liquidacion-parametros [hidden]="mesa.tab() !== 'config'" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiquidacionPage {
  /**
   * Must stay above the two fields below, whose initialisers already read it.
   */
  protected readonly mesa = inject(MesaLiquidacion);

  /**
   * Built once with the page, so puedeConfig is checked only at that moment.
   */
  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    { key: 'mes', label: 'Mes' },
    { key: 'novedades', label: 'Novedades del mes' },
    { key: 'descuentos', label: 'Préstamos y descuentos' },
    { key: 'compensacion', label: 'Compensación' },
    { key: 'margen', label: 'Margen real' },
    ...(this.mesa.puedeConfig ? [{ key: 'config', label: 'Parámetros' } as const] : []),
  ];

  /** A tab that was opened once keeps what is typed there. */
  protected readonly vistas = linkedSignal<Pestana, ReadonlySet<Pestana>>({
    source: this.mesa.tab,
    // Adds the current tab to the earlier set; on the first run there is no earlier value, so it
    // starts with that tab alone. Going from 'mes' to 'margen' gives {mes, margen}, and returning
    // to 'mes' removes nothing.
    computation: (tab, before) => new Set([...(before?.value ?? []), tab]),
  });

  /**
   * Raises the count on each press, so whatever depends on visitas is notified even if the
   * selected tab stays the same.
   */
  protected ir(): void {
    this.mesa.visitas.update((count) => count + 1);
  }
}
