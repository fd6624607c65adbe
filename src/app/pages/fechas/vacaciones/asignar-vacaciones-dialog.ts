/*
 * Turns the form into a record of vacations and sends it without registering the same days twice.
 * `submit` counts the days, lets `reparoVacacion` object, builds the body and saves it through
 * `unaVez`. If the answer gets lost, `sinRespuesta` remembers the opening of the dialog, and the
 * next try in that opening searches the person's history before it posts. A file is uploaded
 * beforehand, so only its address and name travel with the record. After a success `saved` tells
 * the parent, which holds the balances.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { nombreEmpleado } from '@company/empleado';
import { reasonOr } from '@core/api/refusals';
import { dayOrInstant, toIsoDay } from '@core/days/days';
import { contarDiasHabiles } from '@core/days/holidays';
import { uploadBatch } from '@core/files/upload-batch';
import { dialogForm } from '@core/forms/dialog-form';
import { mayBeStored } from '@core/forms/lost-answers';
import { Messages } from '@core/messages/messages';
import { initialsOf } from '@core/names/initials';
import { DayField } from '@shared/fields/day-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { MoneyField } from '@shared/fields/money-field';
import { FormDialog } from '@shared/page/form-dialog';
import { Identity } from '@shared/page/identity';
import { RowAction } from '@shared/page/row-action';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { Observable, of, switchMap } from 'rxjs';
import { FechasService, VacacionNueva } from '../fechas-service';
import { FormVacacion, reparoVacacion, ResumenVacacion, resumenVacacion, TIPOS_VACACION, VACIA } from './form-vacacion';
import { diasTrasCorte, SaldoVacaciones } from './saldo-vacaciones';
import type { Vacacion } from './vacacion';

/**
 * Paid days are taken as typed, with an empty or negative entry counting as 0. Days of rest are
 * counted from the two dates: 14 to 19 April 2025 gives 4.
 */
const diasDe = ({ tipo, inicio, fin, diasPagados }: FormVacacion): number =>
  tipo === 'compensada' ? Math.max(0, diasPagados ?? 0) : contarDiasHabiles(dayOrInstant(inicio), dayOrInstant(fin));

/**
 * Dates are compared as calendar days, so a different hour in the stored record doesn't matter. An
 * annulled record is no match, otherwise the same days could not be registered again after a lost
 * answer. A payment has no last day; its number of days decides instead.
 */
function esLaMisma(stored: Vacacion, nueva: VacacionNueva): boolean {
  const dia = (value: string | null | undefined): string => toIsoDay(dayOrInstant(value));
  const pagada = nueva.tipo === 'compensada';
  return (
    stored.tipo === nueva.tipo &&
    stored.estado !== 'anulada' &&
    dia(stored.fecha_inicio) === dia(nueva.fecha_inicio) &&
    (pagada ? stored.dias_habiles === nueva.dias : dia(stored.fecha_fin) === dia(nueva.fecha_fin))
  );
}

/** Registers vacations that somebody takes, or days of them that were paid while the person went on working. */
@Component({
  selector: 'mv-asignar-vacaciones',
  imports: [
    ...[DayField, DecimalField, Field, FileZone, Fluid, FormDialog, FormsModule, Identity, InputText, MoneyField],
    ...[RowAction, Textarea],
  ],
  templateUrl: './asignar-vacaciones-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AsignarVacacionesDialog {
  readonly open = model(false);
  readonly emp = input<SaldoVacaciones | null>(null);
  readonly saved = output();

  private readonly fechas = inject(FechasService);
  private readonly messages = inject(Messages);

  /**
   * The cast is needed because a bare `null` would give the field a type that accepts no file
   * later on.
   */
  protected readonly vacacion = dialogForm(() => ({ ...VACIA, adjunto: null as { url: string; nombre: string } | null }), {
    visible: this.open,
  });
  protected readonly subida = uploadBatch({
    scope: 'vacaciones',
    maxMb: 10,
    openings: this.vacacion.openings,
    // The form holds a single attachment, so a later upload replaces the earlier one.
    add: ({ url, nombre }) => {
      this.vacacion.patch({ adjunto: { url, nombre } });
    },
    texts: { size: ['Archivo muy grande', 'Máximo 10 MB.'], failed: ['No se pudo subir', 'Intenta de nuevo.'] },
  });

  protected readonly tipos = TIPOS_VACACION;
  protected readonly nombre = nombreEmpleado;
  protected readonly ini = ({ nombres, apellidos }: SaldoVacaciones): string => initialsOf([nombres, apellidos], '');

  /**
   * The preview counts with the same `diasDe` as `submit`, so the figure on screen is the one that
   * gets checked and sent.
   */
  protected readonly resumen = (form: FormVacacion, saldo: SaldoVacaciones): ResumenVacacion | null =>
    resumenVacacion(form, diasDe(form), saldo);

  /** The opening in which a try may have been stored. */
  private sinRespuesta = -1;

  /** First day and note stay. */
  protected setTipo(tipo: FormVacacion['tipo']): void {
    // Choosing the current type again must not wipe what was typed. On a real change, the fields
    // that belong to just one type are emptied, so no leftover end date or amount remains behind
    // the other form.
    if (tipo !== this.vacacion.form().tipo) this.vacacion.patch({ tipo, fin: null, diasPagados: null, valorPagado: null });
  }

  protected submit(): void {
    const [emp, form] = [this.emp(), this.vacacion.form()];
    if (!emp) return;
    const dias = diasDe(form);
    // Nothing is sent while there is an objection. Below this point the dates that the type needs
    // are present, and the `?? ''` in the body only satisfies the types.
    const reparo = reparoVacacion(form, dias);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    const { tipo, inicio, fin, valorPagado, justificacion, adjunto } = form;
    const { url = '', nombre = '' } = adjunto ?? {};
    // An empty amount, or 0, is left out of the body altogether.
    const pagada = { dias, ...(valorPagado ? { valor_pagado: valorPagado } : {}) };
    const body = {
      employee_id: emp._id,
      tipo,
      fecha_inicio: inicio ?? '',
      justificacion: justificacion.trim(),
      adjunto_url: url,
      adjunto_nombre: nombre,
      ...(tipo === 'compensada' ? pagada : { fecha_fin: fin ?? '' }),
    };
    // Days up to and including the cut-off are already in its balance. A payment dated on the
    // cut-off day therefore takes nothing off, and the message must not say that it did.
    const descuenta = diasTrasCorte({ inicio, dias }, emp.corte_fecha) > 0;
    this.vacacion.save(this.unaVez(body), {
      done: (answer) => {
        const cerrada = answer.solicitudes_cerradas && 'La solicitud que la persona tenía pendiente quedó aprobada con estas fechas.';
        if (tipo === 'compensada') this.messages.success('Compensación registrada', descuenta ? 'Los días se descontaron del saldo.' : '');
        else this.messages.success('Vacaciones asignadas', cerrada || '');
        this.saved.emit();
      },
      failed: (error) => {
        this.messages.error('Error', reasonOr(error, 'No fue posible guardar el registro.'));
        // Set only for errors after which the record may exist; a plain refusal leaves the next
        // try to post directly. The mark holds the number of this opening, so it doesn't match a
        // later one.
        if (mayBeStored(error)) this.sinRespuesta = this.vacacion.openings.current();
      },
    });
  }

  /** After a try whose answer got lost, the record is looked for before it is sent again: no day is taken twice. */
  private unaVez(vacacion: VacacionNueva): Observable<{ solicitudes_cerradas?: boolean }> {
    // Creating the request sends nothing yet; it goes out once subscribed to, so it can be
    // prepared here and dropped if the record turns up.
    const registrar = this.fechas.registrar(vacacion);
    if (this.sinRespuesta !== this.vacacion.openings.current()) return registrar;
    // A match answers with an empty object, which runs `done` as after a normal save, only without
    // the sentence about a closed request. If the history can't be read, nothing is posted: the
    // error goes to `failed`, and the mark stays for the next try.
    return this.fechas
      .historial(vacacion.employee_id)
      .pipe(switchMap(({ items = [] }) => (items.some((stored) => esLaMisma(stored, vacacion)) ? of({}) : registrar)));
  }
}
