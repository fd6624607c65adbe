/*
 * Joins the four tabs and the dialogs: it decides which tab is shown, and what is read again after
 * a change. The `tras…` methods call `lista.changed()` on the tabs concerned; a hidden tab then
 * reads when it is next shown. They build on one another, the wider ones calling the narrower
 * ones. A tab that was never opened has no component yet, so `?.` passes over it, and its list is
 * read when the tab is made.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { latest } from '@core/lists/latest';
import { AuthService } from '@core/session/auth-service';
import { FigureCard } from '@shared/page/figure-card';
import { NoLeido } from '@shared/page/no-leido';
import { PageHeader } from '@shared/page/page-header';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { Button } from 'primeng/button';
import { MediosInventarioTab } from './inventario-tab';
import { MediosDialogos } from './medios-dialogos';
import { FilasPorPagina } from './medios-lista';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { MediosReportesTab } from './reportes-tab';
import { MediosRequerimientosTab } from './requerimientos-tab';
import { SedesActivas } from './sedes-activas';
import { MediosTableroTab } from './tablero-tab';

type Pestana = 'inventario' | 'requerimientos' | 'reportes' | 'tablero';

/** The electronic security of every site: what is installed, the work on it, and what supervisors report. */
@Component({
  selector: 'mv-medios-tecnologicos',
  imports: [
    ...[Button, FigureCard, MediosDialogos, MediosInventarioTab, MediosReportesTab, MediosRequerimientosTab],
    ...[MediosTableroTab, NoLeido, PageHeader, ViewTabs],
  ],
  templateUrl: './medios-tecnologicos-page.html',
  providers: [FilasPorPagina, SedesActivas],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosTecnologicosPage {
  private readonly medios = inject(MediosTecnologicosService);
  private readonly auth = inject(AuthService);
  protected readonly puedeCrear = computed(() => this.auth.hasPermission('medios.create'));

  protected readonly tab = signal<Pestana>('inventario');
  /** A list is made when its tab is first shown, and keeps its search and its page. */
  protected readonly opened = signal<ReadonlySet<Pestana>>(new Set(['inventario']));
  private readonly inventario = viewChild(MediosInventarioTab);
  private readonly requerimientos = viewChild(MediosRequerimientosTab);
  private readonly reportes = viewChild(MediosReportesTab);

  protected readonly kpisMedios = latest({ load: this.medios.kpisMedios });
  protected readonly kpisReq = latest({ load: this.medios.kpisRequerimientos });
  /**
   * Written only when an answer arrives, so a failed count leaves the last number on the tab. An
   * answer without the number counts as 0.
   */
  protected readonly reportesPendientes = signal(0);
  private readonly conteo = latest({
    // Only the number beside the rows is wanted, so a single row is asked for.
    load: () => this.medios.listarReportes({ estado: 'pendiente', limit: 1 }),
    onAnswer: ({ pendientes }) => {
      this.reportesPendientes.set(pendientes ?? 0);
    },
  });

  protected readonly pestanas = computed((): ViewTab<Pestana>[] => [
    { key: 'inventario', label: 'Inventario' },
    { key: 'requerimientos', label: 'Requerimientos' },
    { key: 'reportes', label: 'Reportes de campo', count: this.reportesPendientes() },
    { key: 'tablero', label: 'Tablero' },
  ]);

  constructor() {
    this.medios.pedirCatalogo();
  }

  protected cambiarTab(tab: Pestana): void {
    this.tab.set(tab);
    // A new set each time: a signal compares by reference, and adding to the old set would notify
    // nobody.
    this.opened.update((opened) => new Set([...opened, tab]));
    this.medios.pedirCatalogo();
    if (tab === 'tablero') this.cargarKpis();
    // "Nothing there" may be hours old.
    const lista = { inventario: this.inventario(), requerimientos: this.requerimientos(), reportes: this.reportes(), tablero: undefined }[
      tab
    ]?.lista;
    // A list with rows is left as it stands, with its page and search; only an empty one is read
    // again. On the first visit the component doesn't exist yet and `lista` is undefined, as it
    // also is for the dashboard.
    if (lista && !lista.rows().length) lista.changed();
  }

  protected cargarKpis(): void {
    for (const kpis of [this.kpisMedios, this.kpisReq]) {
      if (kpis.state() === 'failed') kpis.retry();
      else kpis.reload();
    }
  }

  protected trasGuardarEquipo(): void {
    this.inventario()?.lista.changed();
    this.cargarKpis();
  }

  protected trasMoverRequerimiento(): void {
    this.requerimientos()?.lista.changed();
    this.cargarKpis();
  }

  /**
   * Closing touches the assets as well as the requirement, so the inventory joins in; a mere
   * change of state leaves it alone.
   */
  protected trasCerrar(): void {
    this.trasMoverRequerimiento();
    this.inventario()?.lista.changed();
  }

  protected trasGuardarRequerimiento(): void {
    this.trasMoverRequerimiento();
    // Whoever saved from another tab is taken to the requirements. If that tab was never opened,
    // the call above had no list to refresh, and the change of tab creates it.
    if (this.tab() !== 'requerimientos') this.cambiarTab('requerimientos');
  }

  protected trasGestionarReporte(): void {
    this.reportes()?.lista.changed();
    this.conteo.reload();
    this.trasMoverRequerimiento();
  }

  /** Whatever a colleague did meanwhile. */
  protected trasRechazo(): void {
    // Together with the chain behind the next call this covers all three lists, the pending count
    // and the figures.
    this.inventario()?.lista.changed();
    this.trasGestionarReporte();
  }

  protected recargarCatalogo(): void {
    // A failure changes nothing, since the held catalogue is only replaced by an answer. The empty
    // handler keeps RxJS from reporting it as unhandled. Unlike `pedirCatalogo` this also reads
    // while another request is under way.
    this.medios.cargarCatalogo().subscribe({ error: () => undefined });
  }
}
