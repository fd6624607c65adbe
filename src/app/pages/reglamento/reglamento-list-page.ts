/*
 * Lists the versions and lets the reader download, open, publish or delete one. A delete starts by
 * putting the version in toDelete, which holds the question open; confirming reads the list again,
 * and removes the version only if it still has the standing the question showed. Downloads and
 * deletes each have an operation of their own, so one being busy does not mark the other. After a
 * delete, whether it worked or not, the list is loaded again.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { reasonOr } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { ReglamentoService } from './reglamento-service';
import { ReglamentoUploadDialog } from './reglamento-upload-dialog';
import { ReglamentoViewDialog } from './reglamento-view-dialog';
import { fmtFecha, VersionReglamento } from './version-reglamento';

/** The versions of the internal work rules. Everybody reads them; the backend decides who publishes and deletes. */
@Component({
  selector: 'mv-reglamento-list',
  imports: [LIST_PAGE, Button, FormDialog, ReglamentoUploadDialog, ReglamentoViewDialog, RowAction],
  templateUrl: './reglamento-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReglamentoListPage {
  private readonly reglamento = inject(ReglamentoService);
  private readonly messages = inject(Messages);

  protected readonly lista = wholeList({ load: this.reglamento.list, size: 12 });
  protected readonly fecha = fmtFecha;
  protected readonly actual = { label: 'Actual', severity: 'success' } as const;

  protected readonly bajando = operation();
  /**
   * Tells which row is being downloaded, as the operation itself knows only that one is. Both
   * outcomes clear it.
   */
  protected readonly downloadingId = signal<string | null>(null);

  protected readonly toDelete = signal<VersionReglamento | null>(null);
  protected readonly borrando = operation();

  /** One at a time. */
  protected descargar(version: VersionReglamento): void {
    // A second download would overwrite downloadingId, and the first to end would then clear the
    // mark of the other.
    if (this.bajando.busy()) return;
    this.downloadingId.set(version._id);
    this.bajando.run(this.reglamento.download(version), {
      done: () => {
        this.downloadingId.set(null);
      },
      failed: () => {
        this.downloadingId.set(null);
        this.messages.error('No se pudo descargar', 'No pudimos generar el PDF. Reintenta en un momento.');
      },
    });
  }

  protected confirmDelete(): void {
    const version = this.toDelete();
    if (!version) return;
    // After a colleague deleted the newest one, this may be the one in force by now: the question says so first.
    const seen = {
      read: () => this.reglamento.list(),
      // Compares only whether the version is in force. Opened with is_current false and now true
      // in the list, it does not count as seen, and show runs instead of the delete. A version
      // gone from the list counts as not in force.
      isSeen: ({ items = [] }: { items?: VersionReglamento[] }) => !!items.find(esta)?.is_current === version.is_current,
      show: ({ items = [] }: { items?: VersionReglamento[] }) => {
        // Puts the fresh entry into the question, so the next confirmation is compared with what
        // is shown by then. If the version is gone, null takes its place.
        this.toDelete.set(items.find(esta) ?? null);
      },
    };
    // Stands after the functions that use it, which works because they are first called from run,
    // below.
    const esta = ({ _id }: VersionReglamento): boolean => _id === version._id;
    this.borrando.run(
      seenFirst(seen, () => this.reglamento.remove(version._id)),
      {
        done: () => {
          this.toDelete.set(null);
          this.messages.success('Versión eliminada');
          this.lista.reload();
        },
        // toDelete is left as it is, so the question stays open for another try. A changed
        // standing is told as a warning, since nothing was refused.
        failed: (error) => {
          this.lista.reload();
          if (error instanceof ChangedMeanwhile)
            this.messages.warn('No se eliminó todavía', 'Ahora es la versión vigente. Confirme de nuevo.');
          else this.messages.error('No se pudo eliminar', reasonOr(error, 'No se pudo eliminar la versión.'));
        },
      },
    );
  }
}
