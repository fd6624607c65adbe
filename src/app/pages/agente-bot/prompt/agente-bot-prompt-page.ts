/*
 * Lays out four tabs under one header, each tab with a component that loads and saves for itself.
 * The page holds just the open tab. The counts beside two of the titles are read from the tab
 * components through template references, so those components must exist even while another tab is
 * open; creating them lazily would break the counts as well as lose edits.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { PageHeader } from '@shared/page/page-header';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { ConocimientoTab } from './conocimiento-tab';
import { ConsultasTab } from './consultas-tab';
import { InstruccionesTab } from './instrucciones-tab';
import { VozTab } from './voz-tab';

/** How the assistant behaves, what it knows and what it may look up. All tabs are there from the start: edits survive a change of tab. */
@Component({
  selector: 'mv-agente-bot-prompt',
  imports: [ConocimientoTab, ConsultasTab, InstruccionesTab, PageHeader, Tab, TabList, TabPanel, TabPanels, Tabs, VozTab],
  template: `
    <mv-page-header title="Agente bot · Prompt" help="Cómo se comporta el asistente de Marovia, qué sabe y qué puede consultar." />
    <p-tabs class="page-tabs" scrollable [(value)]="tab">
      <p-tablist>
        <p-tab value="prompt">Instrucciones</p-tab>
        <p-tab value="rag"
          >Conocimiento <span class="pill tabular ml-1.5">{{ rag.cuantas() }}</span></p-tab
        >
        <p-tab value="datos"
          >Consultas a datos <span class="pill tabular ml-1.5">{{ datos.cuantas() }}</span></p-tab
        >
        <p-tab value="voz">Voz y documentos</p-tab>
      </p-tablist>
      <p-tabpanels>
        <p-tabpanel value="prompt"><mv-instrucciones-tab /></p-tabpanel>
        <p-tabpanel value="rag"><mv-conocimiento-tab #rag /></p-tabpanel>
        <p-tabpanel value="datos"><mv-consultas-tab #datos /></p-tabpanel>
        <p-tabpanel value="voz"><mv-voz-tab /></p-tabpanel>
      </p-tabpanels>
    </p-tabs>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgenteBotPromptPage {
  /**
   * Bound both ways to the tabs, so it has to match the `value` of a tab; 'prompt' opens the
   * instructions. The wide type is what the tabs may emit.
   */
  protected readonly tab = signal<string | number | undefined>('prompt');
}
