/*
 * Shows the five tabs of the configuration and decides which one is open. The choice lives in one
 * signal, written by the tab bar through its two-way binding and by the route's query. After each
 * change of it the chosen tab is scrolled into view. The page provides CuentaAsistente itself, so
 * its tabs share one instance that ends with the page. The team tab is also given the tab of the
 * company's week, from which an agent's own week can start.
 */
import { afterRenderEffect, ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationSkipped, Router } from '@angular/router';
import { PageHeader } from '@shared/page/page-header';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { combineLatest, filter, startWith } from 'rxjs';
import { AtencionTab } from './atencion-tab';
import { AvisosTab } from './avisos-tab';
import { CuentaAsistente } from './cuenta-asistente';
import { EquipoTab } from './equipo-tab';
import { HorarioTab } from './horario-tab';
import { LineasTab } from './lineas-tab';

/**
 * These must equal the values of the tabs and panels in the template. A name that is missing here
 * cannot be reached from the query.
 */
const TABS = ['atencion', 'avisos', 'horario', 'linea', 'equipo'];

/** How the assistant hands conversations to people. All tabs are there from the start: edits survive a change of tab. */
@Component({
  selector: 'mv-agente-bot-configuracion',
  imports: [AtencionTab, AvisosTab, EquipoTab, HorarioTab, LineasTab, PageHeader, Tab, TabList, TabPanel, TabPanels, Tabs],
  providers: [CuentaAsistente],
  template: `
    <mv-page-header
      title="Agente bot · Configuración"
      help="Cómo atiende el asistente de Marovia: reparto, a quién le avisa, horario, línea y equipo."
    >
      @if (cuenta.plan(); as plan) {
        <span class="pill"><i class="pi pi-crown mr-1 text-xs" aria-hidden="true"></i>{{ plan }}</span>
      }
    </mv-page-header>
    <p-tabs class="page-tabs" scrollable [(value)]="tab">
      <p-tablist>
        <p-tab value="atencion" data-tab="atencion"><i class="pi pi-comments mr-2 text-sm" aria-hidden="true"></i>Atención</p-tab>
        <p-tab value="avisos" data-tab="avisos"><i class="pi pi-send mr-2 text-sm" aria-hidden="true"></i>A quién avisamos</p-tab>
        <p-tab value="horario" data-tab="horario"><i class="pi pi-clock mr-2 text-sm" aria-hidden="true"></i>Horario</p-tab>
        <p-tab value="linea" data-tab="linea"><i class="pi pi-whatsapp mr-2 text-sm" aria-hidden="true"></i>Línea</p-tab>
        <p-tab value="equipo" data-tab="equipo"
          ><i class="pi pi-users mr-2 text-sm" aria-hidden="true"></i>Equipo
          <span class="pill tabular ml-1.5">{{ equipo.cuantos() }}</span></p-tab
        >
      </p-tablist>
      <p-tabpanels>
        <p-tabpanel value="atencion"><mv-atencion-tab /></p-tabpanel>
        <p-tabpanel value="avisos"><mv-avisos-tab /></p-tabpanel>
        <p-tabpanel value="horario"><mv-horario-tab #horario /></p-tabpanel>
        <p-tabpanel value="linea"><mv-lineas-tab /></p-tabpanel>
        <p-tabpanel value="equipo"><mv-equipo-tab #equipo [negocio]="horario" /></p-tabpanel>
      </p-tabpanels>
    </p-tabs>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgenteBotConfiguracionPage {
  /**
   * The plan shows in the header as soon as it is known; until then the mark is left out.
   */
  protected readonly cuenta = inject(CuentaAsistente);
  /**
   * Wider than the names above because the binding takes whatever type the tab component can emit.
   */
  protected readonly tab = signal<string | number | undefined>('atencion');

  constructor() {
    // On a phone the last tabs lie beyond the edge.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Runs after rendering, when the tabs exist, and again whenever tab() changes, since that
    // signal is read inside.
    afterRenderEffect(() => {
      // Centres the tab sideways, while "nearest" moves the page up or down no more than is
      // needed. If no tab matches, nothing is scrolled.
      host.querySelector(`[role=tab][data-tab="${this.tab()}"]`)?.scrollIntoView({ block: 'nearest', inline: 'center' });
    });
    // Two entries of the menu lead here, also from one to the other, and back to their tab from one that was chosen by hand.
    const pressedAgain = inject(Router).events.pipe(filter((event) => event instanceof NavigationSkipped));
    // The query does not emit when the same entry is pressed again, so the skipped navigation
    // does. combineLatest waits for a first value from both sources; without startWith(null) the
    // tab in the query would be ignored until such a press.
    combineLatest([inject(ActivatedRoute).queryParamMap, pressedAgain.pipe(startWith(null))])
      .pipe(takeUntilDestroyed(inject(DestroyRef)))
      .subscribe(([parametros]) => {
        const pedida = parametros.get('tab') ?? '';
        // Set even when the query is the same as before, which is what undoes a choice by hand.
        // With tab=equipo the team opens; with an unknown name, or none, it is atencion.
        this.tab.set(TABS.includes(pedida) ? pedida : 'atencion');
      });
  }
}
