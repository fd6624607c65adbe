import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { nombreEmpleado } from '@company/empleado';
import { reasonOr } from '@core/api/refusals';
import { dayOrInstant } from '@core/days/days';
import { contarDiasHabiles } from '@core/days/holidays';
import { uploadBatch } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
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
import { FechasService } from '../fechas-service';
import { FormVacacion, reparoVacacion, resumenVacacion, TIPOS_VACACION, VACIA } from './form-vacacion';
import type { SaldoVacaciones } from './saldo-vacaciones';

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
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);

  protected readonly tipos = TIPOS_VACACION;
  protected readonly form = signal<FormVacacion>(VACIA);
  protected readonly adjunto = signal<{ url: string; nombre: string } | null>(null);
  protected readonly subida = uploadBatch({
    scope: 'vacaciones',
    maxMb: 10,
    openings: this.openings,
    add: ({ url, nombre }) => {
      this.adjunto.set({ url, nombre });
    },
    texts: { size: ['Archivo muy grande', 'Máximo 10 MB.'], failed: ['No se pudo subir', 'Intenta de nuevo.'] },
  });

  protected readonly dias = computed(() => {
    const { tipo, inicio, fin, diasPagados } = this.form();
    if (tipo === 'compensada') return Math.max(0, diasPagados ?? 0);
    return contarDiasHabiles(dayOrInstant(inicio), dayOrInstant(fin));
  });
  protected readonly resumen = computed(() => resumenVacacion(this.form(), this.dias(), this.emp()?.dias_disponibles ?? 0));

  protected readonly nombre = nombreEmpleado;
  protected readonly ini = ({ nombres, apellidos }: SaldoVacaciones): string => initialsOf([nombres, apellidos], '');

  constructor() {
    effect(() => {
      if (!this.open()) return;
      untracked(() => {
        this.openings.next();
        this.form.set(VACIA);
        this.adjunto.set(null);
      });
    });
  }

  protected cambiar(cambios: Partial<FormVacacion>): void {
    this.form.update((form) => ({ ...form, ...cambios }));
  }

  /** First day and note stay. */
  protected setTipo(tipo: FormVacacion['tipo']): void {
    if (tipo !== this.form().tipo) this.cambiar({ tipo, fin: null, diasPagados: null, valorPagado: null });
  }

  protected submit(): void {
    const [emp, form, dias] = [this.emp(), this.form(), this.dias()];
    if (!emp) return;
    const reparo = reparoVacacion(form, dias);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    const { tipo, inicio, fin, valorPagado, justificacion } = form;
    const { url = '', nombre = '' } = this.adjunto() ?? {};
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
    this.saving.run(this.fechas.registrar(body), {
      done: (answer, here) => {
        const cerrada = answer.solicitudes_cerradas && 'La solicitud que la persona tenía pendiente quedó aprobada con estas fechas.';
        if (tipo === 'compensada') this.messages.success('Compensación registrada', 'Los días se descontaron del saldo.');
        else this.messages.success('Vacaciones asignadas', cerrada || '');
        this.saved.emit();
        if (here) this.open.set(false);
      },
      failed: (error) => {
        this.messages.error('Error', reasonOr(error, 'No fue posible guardar el registro.'));
      },
    });
  }
}
