/*
 * Runs the dialog in which a person records a validation done by hand. Evidence files are uploaded
 * while the form is open and gathered in it; saving checks the form, rounds its numbers and builds
 * the body. The request goes through `createdOnce`, which also gets the means to look for a record
 * already made, so that a repeated save need not create a second one. `saved` is emitted after
 * success, for the parent to act on.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { ArchivoConClave } from '@core/files/archivo-con-clave';
import { uploadBatch } from '@core/files/upload-batch';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { MomentField } from '@shared/fields/moment-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { of } from 'rxjs';
import { BackupsService } from './backups-service';
import { NuevaValidacion, RESULTADOS_ELEGIBLES, TIPOS_ELEGIBLES } from './copia';

/**
 * A function and not a constant, so each call gives the current moment and a fresh evidence array.
 * The numbers start as null to leave their fields empty instead of showing 0.
 */
const formVacio = () => ({
  fecha: new Date().toISOString() as string | null,
  tipo: 'restauracion',
  resultado: 'exitosa',
  alcance: 'db_marovia',
  documentos_restaurados: null as number | null,
  duracion_seg: null as number | null,
  observaciones: '',
  evidencias: [] as ArchivoConClave[],
});

/** Registers a validation that was done by hand, with its evidence. */
@Component({
  selector: 'mv-registrar-validacion',
  imports: [Field, FileZone, Fluid, FormDialog, FormsModule, NUMBER_FIELD, InputText, MomentField, RowAction, Select, Textarea],
  templateUrl: './registrar-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegistrarDialog {
  /** The checks that stand there already. */
  readonly shown = input.required<readonly object[]>();
  readonly saved = output();

  private readonly backups = inject(BackupsService);
  private readonly messages = inject(Messages);

  protected readonly tipos = TIPOS_ELEGIBLES;
  protected readonly resultados = RESULTADOS_ELEGIBLES;

  protected readonly validacion = dialogForm(formVacio);
  /**
   * Tied to the openings of the dialog, as the upload is, so both can tell one opening from the
   * next.
   */
  private readonly unaVez = createdOnce<NuevaValidacion>(this.validacion.openings);
  protected readonly evidencia = uploadBatch({
    scope: 'sistemas/backups',
    maxMb: 25,
    openings: this.validacion.openings,
    // Reads the form at the moment a file arrives and puts a new array in it, so files that finish
    // one after another add up.
    add: (_, archivo) => {
      this.validacion.patch({ evidencias: [...this.validacion.form().evidencias, archivo] });
    },
    texts: { size: ['Archivo muy grande', 'Máximo 25 MB.'], failed: ['No se pudo subir la evidencia'] },
  });

  openNuevaValidacion(): void {
    this.validacion.open();
  }

  protected quitar(archivo: ArchivoConClave): void {
    // Compares by identity, so of two files with equal data just the chosen one goes. This takes
    // the file off the form and sends no request.
    this.validacion.patch({ evidencias: this.validacion.form().evidencias.filter((other) => other !== archivo) });
  }

  protected guardarValidacion(): void {
    // The three fields that may be null are taken out, because the body needs real values for
    // them; the rest goes as it is.
    const { fecha, documentos_restaurados, duracion_seg, ...form } = this.validacion.form();
    if (!form.resultado) {
      this.messages.warn('Falta el resultado');
      return;
    }
    // Stops without a message when there is no date. The check also narrows the type from null to
    // the string that the body requires.
    if (!fecha) return;
    // An empty field becomes 0, and 90.4 becomes 90. The same rounded number serves as duration
    // and as recovery time.
    const duracion = Math.round(duracion_seg ?? 0);
    const body = {
      ...form,
      fecha,
      documentos_restaurados: Math.round(documentos_restaurados ?? 0),
      duracion_seg: duracion,
      // By hand, the recovery took as long as the test.
      rto_seg: duracion,
    };
    // The rows on screen go along as `shown`, so the look-up can compare what it finds with
    // validations that were there before.
    const registro = this.unaVez(body, {
      create: this.backups.validar,
      shown: this.shown(),
      // Searches one page of up to 100 validations for the one that was sent; a record outside
      // that page isn't found.
      find: (sent, shown) => this.backups.validaciones({ limit: 100 }).pipe(asSent(sent, shown)),
      stands: of,
      remove: this.backups.borrarValidacion,
    });
    // The success message and `saved` wait for the answer; a failure tells the user and emits
    // nothing.
    this.validacion.save(registro, {
      done: () => {
        this.messages.success('Validación registrada');
        this.saved.emit();
      },
      failed: () => {
        this.messages.error('No se pudo guardar');
      },
    });
  }
}
