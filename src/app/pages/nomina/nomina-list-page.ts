/*
 * Lists the payroll runs that were loaded, offers the dialog that loads another, and deletes one
 * after a question. The run being asked about is held in the deletion's own form, which
 * confirmDelete reads when the answer is yes. The list is loaded again after a deletion whether it
 * succeeded or failed, so the table follows what the server holds.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { errorStatus } from '@core/api/http-errors';
import { dialogForm } from '@core/forms/dialog-form';
import { backToList } from '@core/lists/back-to-list';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Estado } from '@core/names/words';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { LoteNomina, periodoDeNomina } from './desprendible';
import { NominaService } from './nomina-service';
import { NominaUploadDialog } from './nomina-upload-dialog';

/** Every payroll run that was loaded; its payslips are what employees see in their portal. */
@Component({
  selector: 'mv-nomina-list',
  imports: [LIST_PAGE, Button, FechaPipe, FormDialog, NominaUploadDialog, RouterLink, RowAction],
  templateUrl: './nomina-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NominaListPage {
  private readonly nomina = inject(NominaService);
  private readonly messages = inject(Messages);

  protected readonly lista = wholeList<LoteNomina>({ load: () => this.nomina.list(), size: 12 });

  /**
   * No run until one is asked about. The cast keeps the type from being inferred as null alone.
   */
  protected readonly deleting = dialogForm(() => ({ lote: null as LoteNomina | null }));

  /**
   * Handed over bare, so the template chooses the word between the two days; the spec expects
   * "01/03/2024 — 31/03/2024".
   */
  protected readonly periodo = periodoDeNomina;
  /**
   * "1 / 2" is a warning and "2 / 2" a success; so is "0 / 0", as only equality is asked.
   */
  protected readonly vinculados = ({ vinculados, total_registros }: LoteNomina): Estado => ({
    label: `${vinculados} / ${total_registros}`,
    severity: vinculados === total_registros ? 'success' : 'warn',
  });

  constructor() {
    backToList(this.lista, '/nomina/');
  }

  protected confirmDelete(): void {
    const { lote } = this.deleting.form();
    if (!lote) return;
    this.deleting.save(this.nomina.remove(lote._id), {
      done: () => {
        this.messages.success('Nómina eliminada');
        this.lista.reload();
      },
      failed: (error, here) => {
        this.messages.failure('No se pudo eliminar', error);
        // A colleague was quicker: there is nothing left to ask about.
        if (here && errorStatus(error) === 404) this.deleting.visible.set(false);
        // After a failure too: the run may be gone already, or deleted although the answer got
        // lost.
        this.lista.reload();
      },
    });
  }
}
