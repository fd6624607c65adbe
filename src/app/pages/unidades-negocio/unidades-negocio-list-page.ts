/*
 * Lists the sites with filters and figures, and opens the form and the file of one of them.
 * Signals say which dialog is open and for which site, and the dialogs' code is fetched
 * separately. A change of state is shown in row and figures before the backend answers, then
 * confirmed or taken back. Saves, changes of state and notes stored after their dialog closed all
 * lead to new readings, so what is shown in advance doesn't last longer than needed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ciudadLabel, TipoUnidadNegocio } from '@company/catalogos';
import { ESTADOS_UNIDAD, EstadoUnidad, UnidadNegocio } from '@company/unidad-negocio';
import { fetchedPart } from '@core/fetched-part';
import { operations } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { Estado, Opcion } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { CAMBIOS_DE_ESTADO, preguntaDeEstado } from './cambio-estado';
import { exportarUnidades } from './exportar-unidades';
import { UnDetailPage } from './ficha/un-detail-page';
import { UnFormDialog } from './form/un-form-dialog';
import { enTitulo, opcionesTipoUn, tipoUnLabel } from './tipos-un';
import { UnService } from './un-service';

/** Every site that the company protects or protected. From this page their form and their file open. */
@Component({
  selector: 'mv-unidades-negocio-list',
  imports: [LIST_PAGE, Button, UnDetailPage, UnFormDialog, UnNombrePipe],
  templateUrl: './unidades-negocio-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnidadesNegocioListPage {
  private readonly un = inject(UnService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);

  protected readonly canCreate = computed(() => this.auth.hasPermission('un.create'));

  protected readonly estados: readonly Opcion[] = [
    { label: 'Activas', value: 'activa' },
    { label: 'Inactivas', value: 'deshabilitada' },
  ];
  protected readonly tipos = catalogue<TipoUnidadNegocio, Opcion>('/un-tipos', { limit: 200 }, opcionesTipoUn);
  /**
   * The answer isn't trusted to be text: anything else, and blank strings, are left out. Only the
   * label is put in title case; "CALI" reads "Cali" but filters as "CALI".
   */
  protected readonly ciudades = catalogue<unknown, Opcion>('/un/ciudades-centro-trabajo', { limit: 1000 }, (items) =>
    items.flatMap((item) => (typeof item === 'string' && item.trim() ? [{ label: enTitulo(item), value: item }] : [])),
  );

  protected readonly lista = pagedList({
    filters: { estado: null, tipo: null, ciudad_centro_trabajo: null },
    load: this.un.list,
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar las UN.');
    },
  });
  /** All sites, whatever the filters. */
  protected readonly kpiCounts = latest({
    // The answer may lack figures, and those count as 0: { activas: 5 } gives a total of 0, 5
    // active and 0 closed.
    load: () => this.un.kpis().pipe(map((kpis) => ({ total: 0, activas: 0, deshabilitadas: 0, ...kpis }))),
    keep: true,
  });

  protected readonly dialogOpen = signal(false);
  protected readonly dialogUn = signal<UnidadNegocio | null>(null);
  protected readonly detailOpen = signal(false);
  protected readonly detailUnId = signal<string | null>(null);

  protected readonly formulario = fetchedPart({
    load: () => import('./form/un-form-dialog'),
    when: this.dialogOpen,
    // Without its code the dialog can't show, so the signal goes back to false and a later click
    // can open it anew.
    failed: () => {
      this.dialogOpen.set(false);
    },
    ahead: true,
  });
  protected readonly ficha = fetchedPart({
    load: () => import('./ficha/un-detail-page'),
    when: this.detailOpen,
    // Goes through the same path as closing, which also forgets the site.
    failed: () => {
      this.onDetailVisibleChange(false);
    },
    ahead: true,
  });

  /* What the cells of a row say. */
  protected readonly tipoLabel = tipoUnLabel;
  protected readonly ciudad = ciudadLabel;
  /**
   * Whatever isn't "activa" reads as closed.
   */
  protected readonly estadoDe = ({ estado }: UnidadNegocio): Estado =>
    estado === 'activa' ? ESTADOS_UNIDAD.activa : ESTADOS_UNIDAD.deshabilitada;

  /**
   * One operation for each site: different sites can change at the same time, the same one can't
   * change twice at once.
   */
  private readonly cambios = operations();

  constructor() {
    // takeUntilDestroyed() without an argument needs an injection context, which the constructor
    // provides. The service outlives the page, so the subscription has to end with it.
    this.un.anotada.pipe(takeUntilDestroyed()).subscribe(this.lista.reload);
    this.tipos.load();
    this.ciudades.load();
  }

  /**
   * The criteria are read when the export starts, so it follows the filters of that moment.
   */
  protected readonly exportarExcel = (): Promise<number> => exportarUnidades(this.un.list, this.lista.criteria());

  protected openCreate(): void {
    // Null makes the form one for a new site. It is set before opening, so the site edited last
    // doesn't show.
    this.dialogUn.set(null);
    this.dialogOpen.set(true);
  }

  /** A save reads the site again: the row may be older than somebody else's last one. */
  protected openEdit(un: UnidadNegocio): void {
    this.dialogUn.set(un);
    this.dialogOpen.set(true);
  }

  protected openDetail({ _id }: UnidadNegocio): void {
    this.detailUnId.set(_id);
    this.detailOpen.set(true);
  }

  protected onDetailVisibleChange(visible: boolean): void {
    this.detailOpen.set(visible);
    // Forgotten on closing, so that the next opening doesn't begin with the former site.
    if (!visible) this.detailUnId.set(null);
  }

  /** The row is what the form opens with: it is the new one before the list is read again. */
  protected onSaved(un: UnidadNegocio | null): void {
    // Null when there is no record to show; the row then waits for the reading below.
    if (un) this.lista.put(un);
    this.lista.reload();
    // A save may have added a site, which changes the figures.
    this.kpiCounts.reload();
  }

  protected actionsFor(un: UnidadNegocio): ActionMenuItem[] {
    const disabled = un.estado === 'deshabilitada';
    return [
      { label: 'Hoja de vida UN', icon: 'pi pi-id-card', command: () => this.openDetail(un) },
      { label: 'Editar', icon: 'pi pi-pencil', permission: 'un.update', command: () => this.openEdit(un) },
      disabled
        ? { label: 'Reactivar', icon: 'pi pi-refresh', permission: 'un.update', command: () => void this.preguntar(un, 'activa') }
        : {
            label: 'Deshabilitar',
            icon: 'pi pi-ban',
            severity: 'danger',
            permission: 'un.delete',
            command: () => void this.preguntar(un, 'deshabilitada'),
          },
    ];
  }

  private async preguntar(un: UnidadNegocio, estado: EstadoUnidad): Promise<void> {
    // Without a yes nothing has been changed or sent yet, so there is nothing to undo.
    if (await this.questions.ask(preguntaDeEstado(un, estado))) this.toggleEstado(un, estado);
  }

  /** Shows at once in the row and the figures, and goes back when it fails. The row stays, whatever the filter says. */
  private toggleEstado({ _id, estado: before }: UnidadNegocio, estado: EstadoUnidad): void {
    const cambio = this.cambios.of(_id);
    // A second change while the first is on its way would move the figures twice, and a failure
    // would go back to the wrong state.
    if (before === estado || cambio.busy()) return;
    // Before the request, so the person sees the change at once; the failed branch relies on
    // "before" to undo it.
    this.mostrar(_id, estado);
    cambio.run(estado === 'activa' ? this.un.reactivar(_id) : this.un.deshabilitar(_id), {
      done: () => {
        // The list may have been read meanwhile, as it was before.
        this.lista.put({ _id, estado });
        // The figures were only estimated by mostrar(); the backend's own replace them.
        this.kpiCounts.reload();
        this.messages.success('Listo', CAMBIOS_DE_ESTADO[estado].hecho);
      },
      failed: () => {
        this.mostrar(_id, before);
        // Stepping back isn't always exact, because the figures stop at 0: closing with 0 active
        // leaves 0, and going back gives 1. Reading them again settles it.
        this.kpiCounts.reload();
        this.messages.error('Error', CAMBIOS_DE_ESTADO[estado].fallo);
      },
    });
  }

  private mostrar(_id: string, estado: EstadoUnidad): void {
    // Closing moves one site from active to closed, reopening the other way. With 5 active and 2
    // closed, closing gives 5 - 1 = 4 and 2 + 1 = 3; the total stays.
    const step = estado === 'deshabilitada' ? -1 : 1;
    this.lista.put({ _id, estado });
    this.kpiCounts.change(({ total, activas, deshabilitadas }) => ({
      total,
      activas: Math.max(0, activas + step),
      deshabilitadas: Math.max(0, deshabilitadas - step),
    }));
  }
}
