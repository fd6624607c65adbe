/*
 * Lists the manuals and lets those with the right publish, edit and delete them. `lista` reads
 * through the service with the search and the app filter, while `manual` holds the record in the
 * form and sends its requests through the same service. The two meet in `changed`, which reads the
 * list again after a change. What counts as a valid address is decided in `manual.ts`, both for
 * storing and for showing the PDF.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dayOrInstant } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { askedFirst } from '@core/forms/asked-first';
import { RecordForm, recordForm } from '@core/forms/record-form';
import { wholeList } from '@core/lists/whole-list';
import { htmlToText } from '@core/names/capitalize';
import { Estado, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { APPS, appLabel } from '@pages/versiones/version-app';
import { Field } from '@shared/fields/field';
import { LIST_PAGE } from '@shared/page/list-page';
import { ListFaces } from '@shared/page/list-faces';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { esDireccionWeb, faltaEnManual, Manual } from './manual';
import { ManualesService } from './manuales-service';

/** The operating manuals of the company's apps. */
@Component({
  selector: 'mv-manuales',
  imports: [
    ...[Button, FechaPipe, Field, Fluid, FormsModule, InputText, LIST_PAGE, ListFaces],
    ...[RecordDialog, RowAction, Select, Textarea, ToggleSwitch],
  ],
  templateUrl: './manuales-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManualesPage {
  private readonly manuales = inject(ManualesService);
  private readonly auth = inject(AuthService);

  /** One right for publishing, editing and deleting. */
  protected readonly canManage = computed(() => this.auth.hasPermission('manuales.create'));
  protected readonly appOptions = opcionesDe(APPS);
  protected readonly dia = dayOrInstant;
  protected readonly lista = wholeList({
    filters: { app: null as string | null },
    // The search goes to the backend because one answer is limited to two hundred manuals:
    // filtering those here would miss the others.
    load: (_, { search, filters }) => this.manuales.list({ search, ...filters }),
    search: 'backend',
    searchDelay: 350,
  });

  protected readonly manual: RecordForm<Manual> = recordForm<Manual>({
    // A new manual starts as not public, so publishing it without a session takes a deliberate
    // choice.
    blank: () => ({ app: 'master', titulo: '', publico: false }),
    check: faltaEnManual,
    // The title of the open record lets `get` look for a manual that the unfiltered list doesn't
    // contain. With no record open it is undefined, and `get` makes no second search.
    stored: (id) => this.manuales.get(id, this.manual.record()?.titulo),
    asked: askedFirst<Manual>({ contenido_html: ({ contenido_html }) => htmlToText(contenido_html) }),
    create: this.manuales.create,
    // Narrowed by title, so that the manual can be found even when the full list exceeds the
    // limit.
    rows: ({ titulo }) => this.manuales.list({ search: titulo }),
    update: this.manuales.update,
    remove: this.manuales.remove,
    question: ({ titulo }) => ({ header: '¿Eliminar manual?', message: `Se eliminará "${titulo}".` }),
    created: ['Listo', 'Manual publicado.'],
    updated: ['Listo', 'Manual actualizado.'],
    removed: ['Eliminado', 'Manual eliminado.'],
    // The list holds its own copy of the answer and wouldn't show the change otherwise.
    changed: () => {
      this.lista.reload();
    },
  });

  protected readonly appLabel = appLabel;
  /**
   * The same test as in `faltaEnManual`, but here for what is already stored: a missing or ftp
   * address gives false.
   */
  protected readonly tienePdf = ({ pdf_url }: Manual): boolean => esDireccionWeb(pdf_url);
  protected readonly openUrl = openStored;
  protected readonly publico: Estado = { label: 'Público', severity: 'success' };
}
