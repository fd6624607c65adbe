import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { nombreEmpleado } from '@company/empleado';
import { errorCode } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';
import { todayIsoDay, toIsoDay } from '@core/days/days';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { CorteNuevo, FechasService } from '../fechas-service';
import { dias, SaldoVacaciones } from './saldo-vacaciones';

const SALDO_MAX = 2000;

const RECHAZOS: Readonly<Record<string, string>> = {
  corte_futuro: 'La fecha de corte no puede ser futura.',
  corte_antes_del_ingreso: 'La fecha de corte no puede ser anterior al inicio del contrato.',
  sin_contrato: 'Este empleado no tiene un contrato vigente con fecha de ingreso.',
};

/** Says up to which day somebody counted the vacations by hand, and how many were left: from there on the system counts. */
@Component({
  selector: 'mv-corte-vacaciones',
  imports: [...[Button, DayField, DecimalField, DiaPipe, FechaPipe, Field, Fluid, FormDialog, FormsModule, InputText, Textarea]],
  templateUrl: './corte-vacaciones-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CorteVacacionesDialog {
  readonly open = model(false);
  readonly emp = input<SaldoVacaciones | null>(null);
  readonly saved = output();

  private readonly fechas = inject(FechasService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  /** Saving and taking away are the same change. */
  protected readonly guardando = operation(this.openings);

  protected readonly corte = signal<CorteNuevo>({ fecha: null, saldo: null, nota: '' });
  protected readonly hoy = signal('');
  protected readonly completo = computed(() => {
    const { fecha, saldo } = this.corte();
    return !!fecha && saldo !== null && saldo >= 0 && saldo <= SALDO_MAX;
  });

  protected readonly nombre = nombreEmpleado;
  protected readonly dias = dias;

  constructor() {
    effect(() => {
      const [open, emp] = [this.open(), this.emp()];
      if (!open || !emp) return;
      untracked(() => {
        this.openings.next();
        this.hoy.set(todayIsoDay());
        this.corte.set({ fecha: toIsoDay(emp.corte_fecha) || null, saldo: emp.corte_saldo ?? null, nota: emp.corte_nota ?? '' });
      });
    });
  }

  protected cambiar(cambios: Partial<CorteNuevo>): void {
    this.corte.update((corte) => ({ ...corte, ...cambios }));
  }

  protected guardar(): void {
    const { nota, ...corte } = this.corte();
    if (!this.completo()) return;
    const hecho = ['Corte guardado', 'De esta fecha en adelante el sistema lleva la cuenta.'] as const;
    this.enviar({ ...corte, nota: nota.trim() }, hecho, 'No se pudo guardar');
  }

  protected quitar(): void {
    const hecho = ['Corte retirado', 'El acumulado vuelve a contarse desde el ingreso.'] as const;
    this.enviar({ fecha: null, saldo: null, nota: '' }, hecho, 'No se pudo quitar');
  }

  private enviar(corte: CorteNuevo, hecho: readonly [string, string], fallo: string): void {
    const emp = this.emp();
    if (!emp) return;
    this.guardando.run(this.fechas.guardarCorte(emp._id, corte), {
      done: (_, here) => {
        this.messages.success(...hecho);
        this.saved.emit();
        if (here) this.open.set(false);
      },
      failed: (error) => {
        const otherwise = RECHAZOS[errorCode(error)] ?? 'Inténtalo de nuevo en un momento.';
        this.messages.error(fallo, reasonOr(error, otherwise));
      },
    });
  }
}
