/*
 * Registers a new absence or corrects a stored one, depending on whether the ausencia input holds
 * a record. Both paths share the form, its checks and the handling of the answer, but part at the
 * request. A new absence goes through unaVez, which first searches the stored ones if an earlier
 * try in the same opening lost its answer. A correction goes through merged, which has a way to
 * read the stored record again and one to write the result.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus } from '@core/api/http-errors';
import { openStored } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { dialogForm } from '@core/forms/dialog-form';
import { mayBeStored } from '@core/forms/lost-answers';
import { Messages } from '@core/messages/messages';
import { counted, opcionesDe } from '@core/names/words';
import { AdjuntoAusencia, Ausencia, remuneradaPor, subtiposDe, TIPOS_AUSENCIA } from '@shared/ausencias/ausencia';
import { AusenciaNueva, AusenciasService } from '@shared/ausencias/ausencias-service';
import {
  camposDe,
  CamposAusencia,
  cuerpoDe,
  diasCalendario,
  faltaEn,
  mediodia,
  sinExtension,
  sinVacios,
  tieneRemuneracion,
} from '@shared/ausencias/campos-ausencia';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map, Observable, of, switchMap } from 'rxjs';

const MAX_MB = 25;

interface FormAusencia extends CamposAusencia {
  /** Whose it is, and its receipts: chosen only for a new one. */
  employee_id: string | null;
  /**
   * Uploaded receipts by address; for a correction this starts empty, whatever the record holds.
   */
  adjuntos: readonly AdjuntoAusencia[];
}

/**
 * Used for opening the form and for reading the stored record again in actualizar, so that both
 * have the same shape.
 */
const formDe = (ausencia: Ausencia | null): FormAusencia => ({ ...camposDe(ausencia), employee_id: null, adjuntos: [] });

/** Registers an absence with its receipts, or corrects a stored one. Vacations are asked for elsewhere. */
@Component({
  selector: 'mv-ausencia-form',
  imports: [
    ...[DayField, EmployeeSelect, Field, FileZone, Fluid, FormDialog, FormsModule, RowAction, Select, SelectField, Textarea, ToggleSwitch],
  ],
  templateUrl: './ausencia-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AusenciaFormDialog {
  readonly visible = model(false);
  /** What is edited; none to register an absence. */
  readonly ausencia = input<Ausencia | null>(null);
  readonly saved = output();
  /** It was refused for what others did to the absence, which the list doesn't show yet. */
  readonly outdated = output();

  private readonly ausencias = inject(AusenciasService);
  private readonly messages = inject(Messages);

  /**
   * The grouped fields only make sense with each other: an end belongs to its start, and a change
   * of tipo or subtipo can change remunerada.
   */
  protected readonly registro = dialogForm((): FormAusencia => formDe(this.ausencia()), {
    visible: this.visible,
    written: ['descripcion'],
    together: [
      ['fecha_inicio', 'fecha_fin'],
      ['tipo', 'subtipo', 'remunerada'],
    ],
  });
  protected readonly subida = uploadBatch({
    scope: 'ausencias',
    maxMb: MAX_MB,
    openings: this.registro.openings,
    // Appends to the form as it is when the upload ends, so receipts that finish one by one are
    // all kept. The name loses its extension, while the type stays in mime.
    add: ({ url, nombre, mime }) => {
      this.registro.patch({ adjuntos: [...this.registro.form().adjuntos, { url, nombre: sinExtension(nombre), mime }] });
    },
    texts: {
      size: ({ name }) => ['Archivo muy grande', `${name}: máx ${MAX_MB} MB.`],
      failed: ({ name }) => ['Error', `No se pudo subir ${name}.`],
    },
  });

  protected readonly tipos = opcionesDe(TIPOS_AUSENCIA);
  protected readonly subtipos = computed(() => opcionesDe(subtiposDe(this.registro.form().tipo)));
  /**
   * Gives an empty text, not "0 días", where no days can be counted.
   */
  protected readonly diasDe = ({ fecha_inicio, fecha_fin }: FormAusencia): string => {
    const dias = diasCalendario(fecha_inicio, fecha_fin);
    return dias ? `${counted(dias, 'día', 'días')} calendario` : '';
  };
  protected readonly tieneRemuneracion = tieneRemuneracion;
  /** The opening in which a try may have been stored. */
  private sinRespuesta = -1;
  protected readonly abrir = openStored;

  /**
   * The subtypes on offer are those of the type, so an old subtype can't stay, and the paid mark
   * that may have come with it goes too.
   */
  protected elegirTipo(tipo: FormAusencia['tipo']): void {
    this.registro.patch({ tipo, subtipo: null, remunerada: false });
  }

  /** A maternity leave is paid, whether or not somebody thinks of the switch. */
  protected elegirSubtipo(subtipo: FormAusencia['subtipo']): void {
    const remunerada = remuneradaPor(subtipo);
    // null means that the subtype doesn't decide about pay; the switch then keeps its value, as
    // the key is left out of the patch altogether.
    this.registro.patch({ subtipo, ...(remunerada === null ? {} : { remunerada }) });
  }

  protected subir(files: readonly File[]): void {
    // Files of zero bytes are dropped before the batch sees them, without a message.
    void this.subida.send(files.filter(({ size }) => size > 0));
  }

  protected removeAdjunto(adjunto: AdjuntoAusencia): void {
    this.registro.patch({ adjuntos: this.registro.form().adjuntos.filter((other) => other !== adjunto) });
  }

  protected save(): void {
    const [editada, { employee_id, adjuntos, ...campos }] = [this.ausencia(), this.registro.form()];
    // The employee is asked for only when registering, because formDe leaves employee_id null for
    // a stored absence as well. This check comes first, so the other gaps are named only once
    // somebody is chosen.
    const aviso = editada || employee_id ? faltaEn(campos) : (['Falta el empleado'] as const);
    if (aviso) {
      this.messages.warn(...aviso);
      return;
    }
    // Used only for registering. The empty string satisfies the type: a new absence without an
    // employee has already been turned back above.
    const nueva = { ...sinVacios(cuerpoDe(campos)), employee_id: employee_id ?? '', adjuntos };
    this.registro.save(editada ? this.actualizar(editada) : this.unaVez(nueva), {
      done: () => {
        this.messages.success('Listo', editada ? 'Ausencia actualizada.' : 'Ausencia registrada.');
        this.saved.emit();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No fue posible guardar.');
        // Remembers the opening and not just a flag, so the mark lapses by itself when the dialog
        // is opened for another absence.
        if (mayBeStored(error)) this.sinRespuesta = this.registro.openings.current();
        // A lost answer may have changed the stored data, and 404 or 409 says that the record
        // isn't as the list shows it; in these cases the host is told as well.
        if (mayBeStored(error) || [404, 409].includes(errorStatus(error))) this.outdated.emit();
      },
    });
  }

  /** After a try whose answer got lost, the absence is looked for before it is sent again. */
  private unaVez(nueva: AusenciaNueva): Observable<unknown> {
    // Only prepared here. It must not start before it is subscribed to, since the search below may
    // end without using it.
    const registrar = this.ausencias.create(nueva);
    // The usual case, with no lost answer in this opening: it is sent without a search.
    if (this.sinRespuesta !== this.registro.openings.current()) return registrar;
    const { tipo, employee_id, fecha_inicio, fecha_fin } = nueva;
    // Employee, type, state and both days must agree. The stored dates go through mediodia so that
    // they compare as equal strings with those of the form; subtype, description and receipts
    // aren't compared.
    const esLaMisma = (una: Ausencia): boolean =>
      una.employee_id === employee_id &&
      una.tipo === tipo &&
      una.estado === 'aprobada' &&
      mediodia(una.fecha_inicio) === fecha_inicio &&
      mediodia(una.fecha_fin) === fecha_fin;
    // Finding the absence gives null, which still counts as an answer: save runs done and reports
    // it as registered, without a second copy. If the search itself fails, nothing is sent and
    // failed runs.
    return this.ausencias
      .list({ tipo, desde: fecha_inicio, hasta: fecha_fin })
      .pipe(switchMap(({ items = [] }) => (items.some(esLaMisma) ? of(null) : registrar)));
  }

  private actualizar({ _id }: Ausencia): Observable<unknown> {
    // The stored record is read as a form, so that it can be compared field by field with this
    // one, and what is written is the form that merged hands back, not the one on the screen.
    return this.registro.merged({
      read: () => this.ausencias.get(_id).pipe(map(({ item }) => formDe(item))),
      write: (form) => this.ausencias.update(_id, sinVacios(cuerpoDe(form))),
    });
  }
}
