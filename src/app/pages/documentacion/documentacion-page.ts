/*
 * Lists the published documents of one category and offers to publish, edit and retire them. The
 * route's data picks the category, which then drives the list's query, the texts and the category
 * written into a new record. The form holds the document being edited, and two upload batches put
 * their finished files into that same form, so it must exist before they do. A save, and a removal
 * whether it worked or not, ends in a reload of the list: rows are read again from the server
 * instead of being changed in place.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { dayOrInstant } from '@core/days/days';
import { openStored, webAddress } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { operations } from '@core/forms/operation';
import { recordForm } from '@core/forms/record-form';
import { firstRows } from '@core/lists/first-rows';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { isAllowListed } from '@core/session/guards';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { ListFaces } from '@shared/page/list-faces';
import { NearEnd } from '@shared/page/near-end';
import { PageHeader } from '@shared/page/page-header';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { ProgressBar } from 'primeng/progressbar';
import { Textarea } from 'primeng/textarea';
import { CampoArchivo } from './campo-archivo';
import { DocumentacionService } from './documentacion-service';
import { CATEGORIA_TEXTOS, CategoriaDocumento, DatosDocumento, DocumentoPublicado, mb } from './documento';

/** The platform's documents, or the technical sheets of its solutions: two shelves of one library. */
@Component({
  selector: 'mv-documentacion',
  imports: [
    ...[Button, CampoArchivo, DayField, FechaPipe, Field, Fluid, FormsModule, NUMBER_FIELD, InputText],
    ...[ListFaces, NearEnd, PageHeader, ProgressBar, RecordDialog, RouterLink, RowAction, Textarea],
  ],
  templateUrl: './documentacion-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentacionPage {
  private readonly documentos = inject(DocumentacionService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);

  /**
   * Kept as a signal so that a new category in the route's data reaches the list and the texts
   * while the page stays open.
   */
  private readonly data = toSignal(inject(ActivatedRoute).data);
  /**
   * Anything but 'ficha_tecnica', route data that hasn't come included, counts as 'documentacion',
   * so the list's query and CATEGORIA_TEXTOS get a category they know.
   */
  protected readonly categoria = computed<CategoriaDocumento>(() =>
    this.data()?.['categoria'] === 'ficha_tecnica' ? 'ficha_tecnica' : 'documentacion',
  );
  protected readonly textos = computed(() => CATEGORIA_TEXTOS[this.categoria()]);
  protected readonly puedeOperar = computed(() => isAllowListed(this.auth.user()?.cedula));

  /**
   * The category is the query here: when it changes, `list` is called again with the new one.
   * `list` can be passed without its service because it is an arrow function.
   */
  protected readonly lista = wholeList<DocumentoPublicado, object, CategoriaDocumento>({
    of: this.categoria,
    load: this.documentos.list,
    onError: () => {
      this.messages.error('No se pudieron cargar los documentos', 'Revisa la conexión e inténtalo de nuevo.');
    },
  });
  protected readonly dibujados = firstRows(this.lista.rows, 60);

  protected readonly documento = recordForm<DocumentoPublicado, DatosDocumento>({
    // A function, so that the date and the category are those of the moment a new document is
    // begun and not of the moment the page was built.
    blank: () => ({
      titulo: '',
      descripcion: '',
      codigo: '',
      version: '1.0',
      fecha: new Date().toISOString(),
      paginas: null,
      archivo: null,
      portada: null,
      categoria: this.categoria(),
    }),
    // Turns what the server may leave out into values that the fields can hold: text becomes '',
    // which `body` can trim, and the day, the pages and the files become null. The category is
    // left out on purpose of this list, so an edit doesn't carry it the way `blank` does.
    editable: ({ titulo, descripcion, codigo, version, fecha, paginas, archivo, portada }) => ({
      titulo,
      descripcion: descripcion ?? '',
      codigo: codigo ?? '',
      version: version ?? '',
      fecha: fecha ?? null,
      paginas: paginas ?? null,
      archivo: archivo ?? null,
      portada: portada ?? null,
    }),
    // Only the four texts are trimmed, so ' Redes ' is sent as 'Redes'; the rest goes as the form
    // holds it.
    body: (form) => ({
      ...form,
      titulo: form.titulo.trim(),
      descripcion: form.descripcion.trim(),
      codigo: form.codigo.trim(),
      version: form.version.trim(),
    }),
    together: [['archivo'], ['portada']],
    stored: this.documentos.get,
    create: this.documentos.create,
    rows: () => this.documentos.list(this.categoria()),
    update: this.documentos.update,
    created: ['Documento publicado'],
    updated: ['Documento actualizado'],
    notSaved: () => ['No se pudo guardar', 'Revisa los datos e inténtalo de nuevo.'],
    changed: () => {
      this.lista.reload();
    },
  });
  /**
   * `subida` reads `this.documento.openings` at once, and class fields are set in the order they
   * are written, so this field and the next must stay below `documento`.
   */
  protected readonly pdf = this.subida('archivo', ['application/pdf'], 'El documento debe ser un PDF');
  /**
   * The type is only the beginning of one, so image/png passes as well as other kinds of image.
   */
  protected readonly portada = this.subida('portada', ['image/'], 'La portada debe ser una imagen');
  /** What is still on its way isn't part of the document yet. */
  protected readonly completo = ({ titulo, archivo }: Partial<DatosDocumento>): boolean =>
    !this.pdf.busy() && !this.portada.busy() && !!titulo && !!archivo?.url;

  /**
   * Reached by the document's id in `retirar`, so that the removal of one row is told apart from
   * that of another.
   */
  private readonly retiring = operations();

  /**
   * A template sees only members of its class, so imported functions need a field here to be
   * called from it.
   */
  protected readonly mb = mb;
  protected readonly dia = dayOrInstant;
  protected readonly descargar = openStored;
  protected readonly webAddress = webAddress;

  private subida(campo: 'archivo' | 'portada', types: readonly string[], wrongType: string) {
    return uploadBatch({
      scope: 'sistemas/documentacion',
      types,
      maxMb: 25,
      openings: this.documento.openings,
      // Patches the one field this batch is for. The PDF and the cover may arrive in either order,
      // and neither wipes out the other.
      add: (_, archivo) => {
        this.documento.patch({ [campo]: archivo });
      },
      texts: { type: [wrongType], size: ['Máximo 25 MB'], failed: ['No se pudo subir el archivo', 'Inténtalo de nuevo.'] },
    });
  }

  /**
   * Nothing is sent until the question has been answered with a yes. The title is shown in the
   * question so that the user can tell which row was pressed.
   */
  protected async retirar({ _id, titulo }: DocumentoPublicado): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Retirar documento',
      message: `«${titulo}» dejará de verse en esta sección. El archivo no se borra.`,
      accept: 'Retirar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.retiring.of(_id).run(this.documentos.remove(_id), {
      done: () => {
        this.messages.success('Documento retirado');
        this.lista.reload();
      },
      failed: () => {
        this.messages.error('No se pudo retirar');
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }
}
