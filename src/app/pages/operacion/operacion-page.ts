/*
 * Hosts the tabs of the operations board and keeps the state that decides which tab and which
 * dialog show. Tablero and Formularios are provided here, so every page instance gets its own pair
 * and the components below it share that pair. Tabs ask for a case through Tablero, whose
 * casoVisible signal starts the import of the case dialog; the dialog for filling in a form works
 * the same way from llenarOpen. Entering a tab raises its counter in visitas.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import { latest } from '@core/lists/latest';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { Button } from 'primeng/button';
import { AnalisisTab } from './analisis/analisis-tab';
import { CoberturaTab } from './analisis/cobertura-tab';
import { CasoOperacionDialog } from './casos/caso-dialog';
import { CasosTab } from './casos/casos-tab';
import { NuevoCasoDialog } from './casos/nuevo-caso-dialog';
import { ConfigOperacionTab } from './config-tab';
import type { RespuestaFormulario } from './formulario-operacion';
import { DisenarTab } from './formularios/disenar-tab';
import { Formularios } from './formularios/formularios';
import { FormulariosTab, PorLlenar } from './formularios/formularios-tab';
import { LlenarDialog } from './formularios/llenar-dialog';
import { RespuestaDialog } from './formularios/respuesta-dialog';
import { OperacionService } from './operacion-service';
import { Tablero } from './tablero';

type Pestana = 'casos' | 'analisis' | 'cobertura' | 'formularios' | 'disenar' | 'config';

/** The control room's board: cases, figures, coverage of the rounds, and checklists. */
@Component({
  selector: 'mv-operacion',
  imports: [
    ...[AnalisisTab, Button, CasoOperacionDialog, CasosTab, CoberturaTab, ConfigOperacionTab, DisenarTab, FormulariosTab],
    ...[LlenarDialog, NuevoCasoDialog, PageHeader, RespuestaDialog, ViewTabs],
  ],
  templateUrl: './operacion-page.html',
  providers: [Tablero, Formularios],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OperacionPage {
  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);

  /**
   * Starts on the tab whose counter in visitas starts at 1; a different first tab needs both
   * changed.
   */
  protected readonly tab = signal<Pestana>('casos');
  /** How often each tab was entered: every time it is read anew. */
  protected readonly visitas = signal<Readonly<Record<Pestana, number>>>({
    casos: 1,
    analisis: 0,
    cobertura: 0,
    formularios: 0,
    disenar: 0,
    config: 0,
  });

  /** Counted once, as the page opens. */
  private readonly vencidos = latest({ load: () => this.operacion.casos({ vencidos: '1' }) });
  /**
   * The badge shows 0 until the overdue cases have been answered. The permission is taken once,
   * when Tablero is built.
   */
  protected readonly tabs = computed((): ViewTab<Pestana>[] => [
    { key: 'casos', label: 'Casos', count: this.vencidos.value()?.items?.length ?? 0 },
    { key: 'analisis', label: 'Análisis' },
    { key: 'cobertura', label: 'Cobertura de rondas' },
    { key: 'formularios', label: 'Formularios' },
    ...(this.tablero.puedeConfig ? CONFIGURACION : []),
  ]);

  protected readonly nuevoOpen = signal(false);
  protected readonly casoParte = fetchedPart({
    load: () => import('./casos/caso-dialog'),
    when: this.tablero.casoVisible,
    // Without the reset the flag would stay true with no dialog shown, and setting it to true
    // again would notify nobody, because a signal ignores an equal value.
    failed: () => {
      this.tablero.casoVisible.set(false);
    },
    ahead: true,
  });

  protected readonly respuestaOpen = signal(false);
  protected readonly respuesta = signal<RespuestaFormulario | null>(null);
  protected readonly llenarOpen = signal(false);
  protected readonly porLlenar = signal<PorLlenar | null>(null);
  protected readonly llenarParte = fetchedPart({
    load: () => import('./formularios/llenar-dialog'),
    when: this.llenarOpen,
    failed: () => {
      this.llenarOpen.set(false);
    },
  });

  /**
   * Selects the tab and counts the entry in one go: a first ir('analisis') takes its counter from
   * 0 to 1.
   */
  protected ir(tab: Pestana): void {
    this.tab.set(tab);
    this.entrar(tab);
  }

  /**
   * Builds a new record, since a signal compares by identity and a change inside the old one would
   * go unnoticed.
   */
  protected entrar(tab: Pestana): void {
    this.visitas.update((visitas) => ({ ...visitas, [tab]: visitas[tab] + 1 }));
  }

  /**
   * Only lists that failed are asked for again, and the dialog opens without waiting for them.
   */
  protected nuevoCaso(): void {
    this.tablero.leerLoQueFalta();
    this.nuevoOpen.set(true);
  }
}

const CONFIGURACION: ViewTab<Pestana>[] = [
  { key: 'disenar', label: 'Diseñar formularios' },
  { key: 'config', label: 'Configuración' },
];
