/*
 * Shows the shared links and lets people create, edit, copy and delete them. The list feeds the
 * form: a new link gets its order from the rows that were loaded, and every change that succeeds
 * loads them again. Deleting takes two steps, since the chosen link waits in a signal until it is
 * confirmed.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { extractErrorDetail } from '@core/api/http-errors';
import { copyText } from '@core/files/copy-text';
import { operation } from '@core/forms/operation';
import { recordForm } from '@core/forms/record-form';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { DIALOG } from '@shared/page/dialog';
import { ListEmpty, ListFaces } from '@shared/page/list-faces';
import { PageHeader } from '@shared/page/page-header';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { conEsquema, LinkInterno, prettyUrl, siguienteOrden } from './link-interno';
import { LinksService } from './links-service';

type DatosLink = Omit<LinkInterno, '_id'>;

const EN_UN_MOMENTO = 'Reintenta en un momento.';

/** Quick ways to every portal of the platform, kept by everybody together. */
@Component({
  selector: 'mv-links',
  imports: [
    ...[Button, DIALOG, Field, Fluid, FormsModule, NUMBER_FIELD, InputText],
    ...[ListEmpty, ListFaces, NgTemplateOutlet, PageHeader, RecordDialog, RowAction],
  ],
  templateUrl: './links-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinksPage {
  private readonly links = inject(LinksService);
  private readonly messages = inject(Messages);

  protected readonly lista = wholeList<LinkInterno>({
    load: this.links.list,
    onError: () => {
      this.messages.error('No se pudo cargar', EN_UN_MOMENTO);
    },
  });

  protected readonly link = recordForm<LinkInterno, DatosLink>({
    // With orders 3 and 7 in the list, the form opens with 8; with no rows it opens with 1.
    blank: () => ({ titulo: '', url: '', descripcion: '', orden: siguienteOrden(this.lista.all()) }),
    editable: ({ titulo, url, descripcion, orden }) => ({ titulo, url: url ?? '', descripcion: descripcion ?? '', orden }),
    body: ({ titulo, url, descripcion, orden }) => ({
      titulo: titulo.trim(),
      url: conEsquema(url ?? ''),
      descripcion: descripcion?.trim() ?? '',
      orden: orden ?? 0,
    }),
    stored: this.links.get,
    create: this.links.create,
    rows: this.links.list,
    update: this.links.update,
    created: ['Link creado'],
    updated: ['Link actualizado'],
    notSaved: (error) => ['No se pudo guardar', extractErrorDetail(error, EN_UN_MOMENTO)],
    changed: () => {
      this.lista.reload();
    },
  });

  /**
   * The link that the question is about, or null while nothing is asked.
   */
  protected readonly toDelete = signal<LinkInterno | null>(null);
  protected readonly deleting = operation();

  /**
   * A template reaches only members of its class, so the imported functions are repeated here.
   */
  protected readonly conEsquema = conEsquema;
  protected readonly prettyUrl = prettyUrl;
  protected readonly canSave = ({ titulo, url }: Partial<DatosLink>): boolean => !!titulo?.trim() && !!url?.trim();

  /**
   * A link without an address ends here silently. The stored address is copied whole, while the
   * message shows its short form.
   */
  protected async copyUrl({ url }: LinkInterno): Promise<void> {
    const address = url?.trim();
    if (!address) return;
    if (await copyText(address)) this.messages.success('Enlace copiado', prettyUrl(address));
    else this.messages.error('No se pudo copiar', 'Cópialo manualmente.');
  }

  /**
   * The question closes only on success. After a failure toDelete keeps its link, so the same
   * button tries again.
   */
  protected confirmDelete({ _id }: LinkInterno): void {
    this.deleting.run(this.links.remove(_id), {
      done: () => {
        this.toDelete.set(null);
        this.messages.success('Link eliminado');
        this.lista.reload();
      },
      failed: () => {
        this.messages.error('No se pudo eliminar');
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }
}
