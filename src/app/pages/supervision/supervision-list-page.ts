/*
 * Shows supervision visits in two tabs: a list of visits for a period, and the shift of one
 * supervisor. Opening a row puts the visit in `current` and raises `dialogOpen`, which is also the
 * condition for the imported dialog code. On a separate path, the id of a visit goes to `novedad`,
 * which looks up one report and either opens its dialog or moves on to /novedades. That answer can
 * arrive late, so changing tab, opening a visit and moving the focus first pass through `goOn()`,
 * which drops a lookup still under way.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { ApiService } from '@core/api/api-service';
import { fetchedPart } from '@core/fetched-part';
import { latest } from '@core/lists/latest';
import { unName } from '@pages/rondas/ronda';
import { sitioDe } from '@shared/casos/caso';
import { NovedadDetailDialog } from '@shared/casos/caso-detalle';
import type { Novedad } from '@shared/casos/novedad';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { PeriodList, periodRows } from '@shared/page/period-list';
import { CentroTag, SiteLines } from '@shared/page/site-lines';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { map } from 'rxjs';
import { SupervisionDialog } from './detalle/supervision-dialog';
import { exportarSupervisiones } from './exportar-supervisiones';
import { SupervisionPorSupervisor } from './por-supervisor/supervision-por-supervisor';
import {
  guardaName,
  supervisadoCargo,
  Supervision,
  supervisionTieneNovedad,
  supervisorName,
  tiposEnSupervision,
  TIPOS_SUPERVISION,
} from './supervision';

type Pestana = 'un' | 'supervisor';

const PESTANAS: readonly (ViewTab<Pestana> & { help: string })[] = [
  {
    key: 'un',
    label: 'Unidades de negocio',
    icon: 'pi-building',
    help: 'Visitas de supervisores externos. Selecciona un rango de fechas para buscar.',
  },
  {
    key: 'supervisor',
    label: 'Supervisores',
    icon: 'pi-user',
    help: 'El turno completo de un supervisor: todo lo que hizo y su recorrido en el mapa.',
  },
];

/** The visits of supervisors to the sites: those of a period, or one person's shift. */
@Component({
  selector: 'mv-supervision-list',
  imports: [
    ...[LIST_PAGE, CapitalizePipe, CentroTag, FechaPipe, NovedadDetailDialog, PeriodList],
    ...[SiteLines, SupervisionDialog, SupervisionPorSupervisor, ViewTabs],
  ],
  templateUrl: './supervision-list-page.html',
  // Whoever is in another field by then would type into a dialog that opens over it.
  host: { '(document:focusin)': 'goOn()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupervisionListPage {
  private readonly api = inject(ApiService);
  private readonly router = inject(Router);

  protected readonly tab = signal<Pestana>('un');
  protected readonly pestanas = PESTANAS;
  /**
   * Follows `tab`. A tab added to `Pestana` but not to the list still compiles and shows an empty
   * help text.
   */
  protected readonly ayuda = computed(() => PESTANAS.find(({ key }) => key === this.tab())?.help ?? '');

  protected readonly lista = periodRows<Supervision>({
    path: '/supervisiones',
    // A visit is found by the words of its posts as well as by its own. With no posts (null or
    // missing) it is searched by its first four texts alone.
    search: (visita) => [
      ...[unName(visita), supervisorName(visita), visita.observaciones, visita.superv_novedades_descripcion],
      ...(visita.puestos_inspeccionados ?? []).flatMap((puesto) => [
        ...[puesto.puesto, guardaName(puesto), supervisadoCargo(puesto), puesto.obs, puesto.novedades_descripcion],
      ]),
    ],
    sort: { field: 'fecha', order: 'desc' },
    sortBy: {
      // Lower case keeps "ana" and "Ana" together; plain string comparison puts capitals first.
      un_nombre: (visita) => unName(visita).toLowerCase(),
      supervisor_nombre: (visita) => supervisorName(visita).toLowerCase(),
      // An unreadable date parses to NaN, which has no place in an order. As 0 it counts as 1970,
      // so it comes last when the newest are first.
      fecha: ({ fecha }) => Date.parse(fecha) || 0,
      puestos_count: ({ puestos_inspeccionados }) => puestos_inspeccionados?.length ?? 0,
    },
  });

  protected readonly dialogOpen = signal(false);
  protected readonly current = signal<Supervision | null>(null);

  protected readonly novedadOpen = signal(false);
  /** The shift report that was filed with a visit. Whoever goes on meanwhile is left alone. */
  protected readonly novedad = latest({
    wait: true,
    // One report is enough, hence the limit of 1. An empty or missing `items` gives undefined,
    // which `opens` has to deal with.
    load: (id: string) =>
      this.api.list<{ items?: Novedad[] }>('/novedades', { supervision_id: id, limit: 1 }).pipe(map(({ items }) => items?.[0])),
    // A visit without a report, or a report without an id, leads to the page of all reports in
    // place of an empty dialog.
    opens: (novedad) => {
      if (novedad?._id) this.novedadOpen.set(true);
      else this.irANovedades();
    },
    onError: () => {
      this.irANovedades();
    },
  });

  protected readonly detalle = fetchedPart({
    load: () => import('./detalle/supervision-dialog'),
    when: this.dialogOpen,
    // The flag goes back to false so that the next click changes it again: setting a signal to the
    // value it already has notifies nobody.
    failed: () => {
      this.dialogOpen.set(false);
    },
    ahead: true,
  });
  protected readonly caso = fetchedPart({
    load: () => import('@shared/casos/caso-detalle'),
    when: this.novedadOpen,
    failed: () => {
      this.novedadOpen.set(false);
    },
    ahead: true,
  });

  /* What the cells of a row say. */
  protected readonly unName = unName;
  protected readonly sitio = sitioDe;
  protected readonly supervisorName = supervisorName;
  protected readonly tieneNovedad = supervisionTieneNovedad;
  protected readonly tiposEn = tiposEnSupervision;
  protected readonly tipos = TIPOS_SUPERVISION;

  /**
   * An arrow function held in a field keeps `this` when it is passed on as a value. The rows are
   * read when it is called, not when the page is built.
   */
  protected readonly exportarExcel = (): Promise<number> => exportarSupervisiones(this.lista.found());

  protected actionsFor(visita: Supervision): ActionMenuItem[] {
    return [{ label: 'Ver detalle', icon: 'pi pi-eye', command: () => this.open(visita) }];
  }

  protected show(tab: Pestana): void {
    this.goOn();
    this.tab.set(tab);
  }

  protected open(visita: Supervision): void {
    // A pending report is dropped first, or its dialog could open over this one. The visit is set
    // before the flag, so what reacts to `dialogOpen` finds the new visit in `current`, not the
    // previous one.
    this.goOn();
    this.current.set(visita);
    this.dialogOpen.set(true);
  }

  protected abrirPrimeraNovedad({ _id }: Supervision): void {
    if (_id) this.novedad.ask(_id);
  }

  /** A report that is still being looked for is no longer wanted. */
  protected goOn(): void {
    // The focus also moves when the dialog of a report opens. Checking for 'loading' leaves a
    // report that has already arrived in place.
    if (this.novedad.state() === 'loading') this.novedad.clear();
  }

  private irANovedades(): void {
    void this.router.navigate(['/novedades']);
  }
}
