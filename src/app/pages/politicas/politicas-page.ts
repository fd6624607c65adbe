/*
 * Lists the policies and lets them be created, edited and deleted, each with its PDF. The list and
 * the form read through the same all(), and a change made by the form reloads the list. The PDF is
 * uploaded apart from the save: once stored, its address and name are patched into the form and
 * travel with the rest of the body. An Openings object, moved on whenever the dialog's visibility
 * changes, ties each upload to the opening in which it was begun.
 */
import { ChangeDetectionStrategy, Component, effect, inject, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { webAddress } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { askedFirst } from '@core/forms/asked-first';
import { Openings } from '@core/forms/openings';
import { recordForm } from '@core/forms/record-form';
import { recordIn } from '@core/forms/save-whole';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { initialsOf } from '@core/names/initials';
import { fullNameOf } from '@core/names/references';
import { AuthService } from '@core/session/auth-service';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { Observable } from 'rxjs';
import { Politica, politicaEditable, PoliticaForm, politicaNueva } from './politica';

const PATH = '/politicas';
/**
 * One number for the check, the message and maxMb, so that the three can't drift apart.
 */
const MAX_PDF_MB = 15;

/** The company's policies, published as PDF files. */
@Component({
  selector: 'mv-politicas',
  imports: [LIST_PAGE, Button, CapitalizePipe, FechaPipe, Field, FileZone, Fluid, FormDialog, FormsModule, InputText, RowAction, Textarea],
  templateUrl: './politicas-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PoliticasPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  protected readonly canCreate = this.auth.hasPermission('politicas.create');
  protected readonly canUpdate = this.auth.hasPermission('politicas.update');
  protected readonly canDelete = this.auth.hasPermission('politicas.delete');

  protected readonly lista = wholeList({
    load: () => this.all(),
    size: 20,
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar las políticas.');
    },
  });

  protected readonly politica = recordForm<Politica, PoliticaForm>({
    blank: politicaNueva,
    editable: politicaEditable,
    // Blanks alone count as empty: a title of '  ' trims to '' and brings the message, while null
    // lets the save go on. In a new policy pdf_url is filled only by a finished upload, so
    // pressing too early stops here as well.
    check: ({ titulo, descripcion, pdf_url }) =>
      titulo.trim() && descripcion.trim() && pdf_url ? null : ['Faltan datos', 'Título, descripción y PDF son obligatorios.'],
    // Only the typed texts are trimmed, ' Datos ' to 'Datos'; the address and name of the PDF go
    // as they are.
    body: (form) => ({ ...form, titulo: form.titulo.trim(), descripcion: form.descripcion.trim() }),
    create: (body) => this.api.post(PATH, body),
    rows: () => this.all(),
    update: (id, body) => this.api.put(apiPath`/politicas/${id}`, body),
    // The stored record is picked by its id out of the whole list, not asked for singly.
    stored: (id) => this.all().pipe(recordIn(id)),
    together: [['pdf_url', 'pdf_nombre']],
    asked: askedFirst<PoliticaForm>({ descripcion: 'Descripción' }),
    remove: (id) => this.api.delete(apiPath`/politicas/${id}`),
    question: ({ titulo }) => ({
      header: 'Eliminar política',
      message: `¿Confirmás eliminar "${titulo}"? Dejará de verse en el portal del empleado.`,
    }),
    created: ['Listo', 'Política publicada.'],
    updated: ['Listo', 'Política actualizada.'],
    removed: ['Eliminada'],
    changed: () => {
      this.lista.reload();
    },
  });

  /** What one opening of the dialog uploads never reaches the next. */
  private readonly openings = new Openings();
  protected readonly maxMb = MAX_PDF_MB;
  /**
   * Field initializers run from top to bottom, so openings has to stand above this one, which
   * hands it on at once.
   */
  protected readonly pdf = uploadBatch({
    scope: 'politicas',
    types: ['application/pdf'],
    maxMb: MAX_PDF_MB,
    openings: this.openings,
    // Address and name are set in one patch, as they describe one file; the form is told under
    // together that they form a pair.
    add: ({ url, nombre }) => {
      this.politica.patch({ pdf_url: url, pdf_nombre: nombre });
    },
    texts: {
      type: ['Formato no válido', 'Solo se permite PDF.'],
      size: ['Archivo muy grande', `Máximo ${MAX_PDF_MB}MB.`],
      failed: ['No se pudo subir', 'Intenta de nuevo.'],
    },
  });

  protected readonly direccion = webAddress;
  protected readonly autor = fullNameOf;

  constructor() {
    // Reading visible() makes it the one dependency; untracked keeps out whatever next() may read.
    // The effect runs at the start, on opening and on closing, so an upload begun before a cancel
    // belongs to an older opening when the dialog is shown again.
    effect(() => {
      this.politica.visible();
      untracked(() => {
        this.openings.next();
      });
    });
  }

  /**
   * A policy without created_by hands over two undefined names, with '—' as the text to fall back
   * on.
   */
  protected iniciales({ created_by }: Politica): string {
    return initialsOf([created_by?.nombres, created_by?.apellidos], '—');
  }

  /**
   * Asks for up to 200 policies in one request. List, rows and stored share it, so a change of the
   * limit reaches all three.
   */
  private all(): Observable<Partial<ListAnswer<Politica>>> {
    return this.api.list(PATH, { limit: 200 });
  }
}
