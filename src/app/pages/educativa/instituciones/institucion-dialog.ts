/*
 * Holds the form in which a school is created or edited, with its contacts, agreement document and
 * attachments. Both ways of opening lead through `abrir` into one `dialogForm`, whose openings are
 * shared with the two upload batches and with the guard against creating twice. Uploads write
 * their addresses into that form as they finish, so saving first waits for them and only then
 * reads the form. An existing school is merged with its freshly read record, a new one is created,
 * and success is told to the parent through `guardada`.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Ciudad, ciudadLabel } from '@company/catalogos';
import { ESTADOS_CONVENIO, InstitucionEducativa, SECTORES, ZONAS } from '@company/institucion-educativa';
import { JORNADAS_ESCOLARES, NIVELES_EDUCATIVOS } from '@company/unidad-negocio';
import { errorCode, errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { webAddress } from '@core/files/stored-file';
import { UploadFailed, uploadBatch } from '@core/files/upload-batch';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { Opcion, opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { NoLeido } from '@shared/page/no-leido';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map } from 'rxjs';
import { Aviso } from '@shared/page/aviso';
import {
  cuerpoInstitucion,
  editable,
  FormInstitucion,
  iconoAdjunto,
  institucionVacia,
  responsableVacio,
  tipoLabel,
} from './formulario-institucion';
import { InstitucionesService } from './instituciones-service';

/** All about a school but its campuses: `formulario.abrirNueva()`, `formulario.abrirEditar(fila)`. */
@Component({
  selector: 'mv-institucion-dialog',
  imports: [
    ...[Aviso, Button, DayField, DocumentField, Field, FileZone, Fluid, FormDialog, FormsModule],
    ...[NUMBER_FIELD, InputText, MultiSelectField, NoLeido, RowAction, Select, SelectField, Textarea],
  ],
  templateUrl: './institucion-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstitucionDialog {
  /**
   * Emitted after a successful save only, and without the record: whoever listens has to read
   * again.
   */
  readonly guardada = output();

  private readonly servicio = inject(InstitucionesService);
  private readonly messages = inject(Messages);

  protected readonly sectores = opcionesDe(SECTORES);
  protected readonly zonas = opcionesDe(ZONAS);
  protected readonly niveles = opcionesDe(NIVELES_EDUCATIVOS);
  protected readonly jornadas = opcionesDe(JORNADAS_ESCOLARES);
  protected readonly estados = opcionesDe(ESTADOS_CONVENIO);
  /**
   * Requested from `abrir`, not on construction. The options are sorted here by their label, so
   * the order doesn't depend on that of the answer.
   */
  protected readonly ciudades = catalogue<Ciudad, Opcion>('/ciudades', { limit: 2000 }, (items) =>
    items
      .map((ciudad) => ({ label: ciudadLabel(ciudad, ' — '), value: ciudad._id }))
      .sort((one, other) => alphabetically(one.label, other.label)),
  );

  protected readonly institucion = dialogForm(institucionVacia, { keys: { adjuntos: 'url' }, written: ['notas'] });
  /**
   * Kept as a field so that a second attempt can know of the first: when the answer to a creation
   * got lost, the school is looked up before anything is posted again.
   */
  private readonly crear = createdOnce<FormInstitucion>(this.institucion.openings);
  protected readonly convenio = uploadBatch({
    scope: 'instituciones/convenios',
    openings: this.institucion.openings,
    // There is one document for the agreement, so a new upload replaces the address of the former
    // one.
    add: ({ url }) => {
      this.cambiarConvenio(url);
      this.messages.success('Documento cargado', '', { life: 3000 });
    },
    texts: { failed: ['No se pudo subir el documento'] },
  });
  protected readonly anexos = uploadBatch({
    // Decided for each file by its MIME type: `video/mp4` goes to `instituciones/video`,
    // `application/pdf` to `instituciones/adjuntos`.
    scope: ({ type }) => (type.startsWith('video/') ? 'instituciones/video' : 'instituciones/adjuntos'),
    openings: this.institucion.openings,
    add: ({ url, nombre, mime }) => {
      // The list is read when the upload finishes, not when it starts, so two files that finish
      // one after the other are both kept.
      this.institucion.patch({ adjuntos: [...this.institucion.form().adjuntos, { url, nombre, mime }] });
    },
  });

  protected readonly enlace = webAddress;
  protected readonly tipoLabel = tipoLabel;
  protected readonly iconoAdjunto = iconoAdjunto;

  abrirNueva(): void {
    this.abrir();
  }

  abrirEditar(institucion: InstitucionEducativa): void {
    this.abrir(editable(institucion));
  }

  protected agregarResponsable(): void {
    this.institucion.patch({ responsables: [...this.institucion.form().responsables, responsableVacio()] });
  }

  /**
   * Goes by place, since a contact just added may still be blank and look like another one. With
   * three of them, index 1 keeps the first and the third.
   */
  protected quitarResponsable(index: number): void {
    this.institucion.patch({ responsables: this.institucion.form().responsables.filter((_, place) => place !== index) });
  }

  /**
   * Also takes `null`, which removes the document and leaves the rest of the agreement as it is.
   */
  protected cambiarConvenio(doc_url: string | null): void {
    this.institucion.patch({ convenio: { ...this.institucion.form().convenio, doc_url } });
  }

  /**
   * The address identifies an attachment, as in the `keys` of the form; two entries with the same
   * address would go together.
   */
  protected quitarAdjunto(url: string): void {
    this.institucion.patch({ adjuntos: this.institucion.form().adjuntos.filter((adjunto) => adjunto.url !== url) });
  }

  protected guardar(): void {
    const { _id, nombre } = this.institucion.form();
    // A name of nothing but spaces counts as missing, and nothing is sent.
    if (!nombre.trim()) {
      this.messages.warn('Falta el nombre', 'El nombre de la institución es obligatorio.');
      return;
    }
    // `_id` was taken before the save starts, so the request and the message agree on whether this
    // was a creation.
    this.institucion.save(() => this.enviar(_id), {
      done: () => {
        this.messages.success('Listo', _id ? 'Cambios guardados.' : 'Institución creada.');
        this.guardada.emit();
      },
      failed: (error) => {
        // Ends without a message about saving: the upload batches have texts of their own for a
        // file that failed.
        if (error instanceof UploadFailed) return;
        // A repeated key is recognised by its error code, by status 409 or by MongoDB's `E11000`
        // anywhere in the error; one of them is enough.
        const repeated = errorCode(error) === 'duplicate_key' || errorStatus(error) === 409 || JSON.stringify(error).includes('E11000');
        // Status 0 means that no answer arrived, so checking the data wouldn't help and the
        // connection error is told instead.
        const otro = errorStatus(error) === 0 ? friendlyHttpError(error) : 'Revisa los datos e intenta de nuevo.';
        this.messages.error('No fue posible guardar', repeated ? 'Ya hay una institución con ese código DANE.' : otro);
      },
    });
  }

  /** Files that are still on their way are part of what is saved. */
  private async enviar(id: string): Promise<unknown> {
    // Has to come before the form is read below, because finished uploads add their addresses to
    // it. If either batch rejects, no request is made.
    await Promise.all([this.convenio.settled(), this.anexos.settled()]);
    const update = (stored: string, whole: FormInstitucion) => this.servicio.update(stored, cuerpoInstitucion(whole));
    // An empty `id` means a new school. That one is sent as a clone, so typing on while the
    // request runs doesn't alter what was sent.
    const work = id
      ? this.institucion.merged({
          // Reads the whole list and picks the record by its id, then brings it into the shape of
          // the form so that both can be merged.
          read: () => this.servicio.todas().pipe(recordIn<InstitucionEducativa>(id), map(editable)),
          write: (whole) => update(id, whole),
        })
      : this.crear(structuredClone(this.institucion.form()), {
          create: (nueva) => this.servicio.create(cuerpoInstitucion(nueva)),
          // Looks for a school equal to the body that was sent, not just one with the same name.
          // If it is found, `update` writes the present form to it.
          find: (enviada) => this.servicio.todas().pipe(asSent(cuerpoInstitucion(enviada))),
          update,
        });
    // Subscribing is what starts the request; the promise rejects when it fails, which leads to
    // `failed` in `guardar`.
    return firstValueFrom(work);
  }

  private abrir(filled?: FormInstitucion): void {
    this.ciudades.load();
    this.institucion.open(filled);
  }
}
