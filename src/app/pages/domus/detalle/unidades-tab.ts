/*
 * Lists the units of the open organisation, with search, editing and deletion. Rows come from
 * `DomusService` for the selected id, and the list is never altered in place: writes announce the
 * organisation through `Organizacion`, and the subscription here reloads when the announced id is
 * the one shown. Creating and editing belong to `UnidadDomusDialog`, while deletion is asked and
 * carried out here.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { filter } from 'rxjs';
import { CargaUnidadesDialog } from '../cargas/carga-unidades-dialog';
import { DescargaButton } from '../cargas/descarga-button';
import { DomusService } from '../domus-service';
import { Organizacion } from '../organizacion';
import { DomusOficina, etiquetaDe, tipoUnidadLabel } from '../unidad-domus';
import { UnidadDomusDialog } from './unidad-dialog';

/** The units of an organisation, and how many it may have. */
@Component({
  selector: 'mv-domus-unidades',
  imports: [Button, CapitalizePipe, CargaUnidadesDialog, DescargaButton, FechaPipe, LIST_PAGE, UnidadDomusDialog, UnNombrePipe],
  templateUrl: './unidades-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnidadesTab {
  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly organizacion = inject(Organizacion);
  protected readonly seg = this.organizacion.seg;
  /**
   * In lower case for use within sentences; the tab title takes the same word as it stands.
   */
  protected readonly unidades = computed(() => this.seg().unidades.toLowerCase());

  private readonly id = computed(() => this.organizacion.selected()?._id);
  protected readonly lista = wholeList({
    of: () => this.id(),
    load: (id) => this.domus.unidades(id),
    // Searches the type by the label people read, not by the stored value.
    search: (unidad: DomusOficina) => [etiquetaDe(unidad), this.tipo(unidad)],
    size: 10,
  });
  protected readonly cargando = signal(false);
  /**
   * Keyed by unit, so that deleting one is followed apart from deleting another.
   */
  private readonly eliminando = operations();

  protected readonly etiqueta = etiquetaDe;
  /**
   * The same type may be labelled differently by organisation, so the selected one is read at each
   * call and the label follows it.
   */
  protected tipo({ tipo }: DomusOficina): string {
    return tipoUnidadLabel(tipo, this.organizacion.selected());
  }

  constructor() {
    // Changes of other organisations are let go: they say nothing about the units listed, and
    // would cost a read.
    this.organizacion.cambios
      .pipe(
        filter((id) => id === this.id()),
        takeUntilDestroyed(),
      )
      .subscribe(this.lista.reload);
  }

  /**
   * The caller passes the dialog, as this class holds no reference to it. The commands keep the
   * unit as it was when the menu was built.
   */
  protected actionsForOffice(unidad: DomusOficina, dialog: UnidadDomusDialog): ActionMenuItem[] {
    return [
      {
        label: 'Editar',
        icon: 'pi pi-pencil',
        command: () => {
          dialog.editar(unidad);
        },
      },
      { label: 'Eliminar', icon: 'pi pi-trash', severity: 'danger', command: () => void this.eliminar(unidad) },
    ];
  }

  private async eliminar(unidad: DomusOficina): Promise<void> {
    // Taken before the question, so the deletion goes to the organisation the unit was listed
    // under even if the selection changes during the wait.
    const empresa = this.id();
    const sure = await this.questions.ask({
      header: 'Eliminar unidad',
      message: `¿Eliminar "${etiquetaDe(unidad)}"?`,
      icon: 'pi-exclamation-triangle',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    // The organisation is checked only after the answer, so without one the question is still
    // asked but nothing is sent.
    if (!sure || !empresa) return;
    // The id alone is enough as a key, since deletion is the one operation kept in `eliminando`.
    this.eliminando.of(unidad._id).run(this.domus.eliminarUnidad(empresa, unidad._id), {
      done: () => {
        this.messages.success('Unidad eliminada');
        // Uses the captured id: if another organisation is open by now, the filter in the
        // constructor ignores it and its list stays as it is.
        this.organizacion.cambio(empresa);
      },
      failed: () => {
        this.messages.error('Error');
        // Only the answer may have been lost.
        this.organizacion.cambio(empresa);
      },
    });
  }
}
