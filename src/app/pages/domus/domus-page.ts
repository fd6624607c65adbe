/*
 * Lists the organisations and leads from there to creating, editing, opening, activating and
 * deactivating them. The list and the organisation that is open belong to `Organizacion`, while
 * the signals for the create and edit dialog are kept here. After a successful change the list is
 * read again instead of being patched, so the cards show what the backend has stored. Activating
 * and deactivating ask first and send nothing unless the answer is yes.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import { operations } from '@core/forms/operation';
import { firstRows } from '@core/lists/first-rows';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { Estado } from '@core/names/words';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { ListFaces } from '@shared/page/list-faces';
import { LIST_PAGE } from '@shared/page/list-page';
import { NearEnd } from '@shared/page/near-end';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { DetalleDialog } from './detalle/detalle-dialog';
import { DomusService } from './domus-service';
import { DomusCompanyDialog } from './empresa-dialog';
import { DomusEmpresa, esPh, estaActiva, palabrasDe, SEGMENTOS, tipoEmpresa, unLabel } from './empresa-domus';
import { LogoEmpresa } from './logo-empresa';
import { Organizacion } from './organizacion';

/** The clients that use the Domus app: residential complexes and companies. */
@Component({
  selector: 'mv-domus',
  imports: [Button, DetalleDialog, DomusCompanyDialog, LIST_PAGE, ListFaces, LogoEmpresa, NearEnd, UnNombrePipe],
  templateUrl: './domus-page.html',
  providers: [Organizacion],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DomusDashboardPage {
  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  /**
   * Provided by this component, so each page gets its own instance, and the components in its
   * template can inject the same one.
   */
  protected readonly organizacion = inject(Organizacion);
  protected readonly lista = this.organizacion.lista;
  protected readonly dibujadas = firstRows(this.lista.rows, 60);

  /**
   * A template reaches only members of its class, so the imported constants and functions are
   * handed on as fields.
   */
  protected readonly segmentos = SEGMENTOS;
  protected readonly esPh = esPh;
  protected readonly tipo = tipoEmpresa;
  protected readonly ciudad = unLabel;
  protected readonly palabras = palabrasDe;
  protected readonly estado = (empresa: DomusEmpresa): Estado =>
    estaActiva(empresa) ? { label: 'Activa', severity: 'success' } : { label: 'Inactiva', severity: 'secondary' };

  /**
   * Null stands for a new organisation. `onSaved` reads it to tell a creation from an edit, so it
   * has to keep its value until the save has been answered.
   */
  protected readonly companyInitial = signal<DomusEmpresa | null>(null);
  protected readonly companyVisible = signal(false);
  /**
   * One operation for each organisation's identifier, so a change to one is kept apart from a
   * change to another.
   */
  private readonly cambiando = operations();

  /**
   * The detail's code is fetched when it is wanted, and so stays out of what the page loads at
   * first.
   */
  protected readonly detalle = fetchedPart({
    load: () => import('./detalle/detalle-dialog'),
    when: this.organizacion.visible,
    // Closing it again matters: if `visible` stayed true, the next opening would not change the
    // signal and so would not start another attempt.
    failed: () => {
      this.organizacion.visible.set(false);
    },
  });

  /**
   * Both signals are set in the same turn, so the dialog fills itself with the right record when
   * it becomes visible.
   */
  protected editar(empresa: DomusEmpresa | null): void {
    this.companyInitial.set(empresa);
    this.companyVisible.set(true);
  }

  /** A new one opens at once, and can be found in the list. */
  protected onSaved(empresa: DomusEmpresa | null): void {
    // An edit needs just a fresh list. The same goes for a creation whose answer brought no
    // identifier, since there is nothing to open the detail with.
    if (!empresa?._id || this.companyInitial()) {
      this.lista.reload();
      return;
    }
    // A filter that is still set could keep the new one out of the list, so it is cleared; without
    // one, a plain reload does.
    if (this.lista.filtered()) this.lista.clearFilters();
    else this.lista.reload();
    this.organizacion.abrir(empresa);
  }

  /**
   * Built from the state of the organisation given, so the last entry offers whichever change is
   * possible: deactivate an active one, activate an inactive one.
   */
  protected actionsForCompany(empresa: DomusEmpresa): ActionMenuItem[] {
    return [
      {
        label: 'Ver detalle',
        icon: 'pi pi-eye',
        command: () => {
          this.organizacion.abrir(empresa);
        },
      },
      {
        label: 'Editar',
        icon: 'pi pi-pencil',
        command: () => {
          this.editar(empresa);
        },
      },
      estaActiva(empresa)
        ? { label: 'Desactivar', icon: 'pi pi-ban', severity: 'danger', command: () => void this.desactivar(empresa) }
        : { label: 'Activar', icon: 'pi pi-check', severity: 'success', command: () => void this.activar(empresa) },
    ];
  }

  private async activar({ _id, nombre }: DomusEmpresa): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Activar',
      message: `¿Activar "${nombre}"? Sus usuarios volverán a poder ingresar a la app.`,
      icon: 'pi-check',
      accept: 'Sí, activar',
      reject: 'Cancelar',
    });
    if (!sure) return;
    // Activating is an ordinary update that carries a single field, whereas deactivating has a
    // call of its own.
    this.cambiando.of(_id).run(this.domus.actualizarEmpresa(_id, { activa: true }), {
      done: () => {
        this.messages.success('Activada');
        this.lista.reload();
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible activar.');
      },
    });
  }

  /**
   * The request behind this is a DELETE, yet it is presented as switching off: the question says
   * that the data stay, and `activar` is the way back.
   */
  private async desactivar(empresa: DomusEmpresa): Promise<void> {
    const sure = await this.questions.ask({
      header: esPh(empresa) ? 'Desactivar PH' : 'Desactivar empresa',
      message: `¿Desactivar "${empresa.nombre}"? Sus usuarios no podrán ingresar a la app. Los datos no se borran.`,
      icon: 'pi-exclamation-triangle',
      accept: 'Sí, desactivar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.cambiando.of(empresa._id).run(this.domus.desactivarEmpresa(empresa._id), {
      done: () => {
        this.messages.success('Empresa desactivada');
        this.lista.reload();
      },
      // The list is left as it was, since nothing is known to have changed.
      failed: () => {
        this.messages.error('Error', 'No fue posible desactivar.');
      },
    });
  }
}
