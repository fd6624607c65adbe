/*
 * Lets somebody set, correct or remove the hand-counted cut-off of one employee's vacation
 * balance. The record that comes in through `emp` becomes a form value by way of `corteDe`, and
 * `estaCompleto` decides whether that value may be stored. Saving first reads the stored balances
 * again and merges them with the form, while removing sends an empty cut-off straight away. Both
 * end in `enviar`, which shows the message and, on success, emits `saved` so that the parent can
 * refresh.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { nombreEmpleado } from '@company/empleado';
import { errorCode } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';
import { dayOrInstant, todayIsoDay, toIsoDay } from '@core/days/days';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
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
import { map, Observable, throwError } from 'rxjs';
import { CorteNuevo, FechasService } from '../fechas-service';
import { dias, SaldoVacaciones } from './saldo-vacaciones';

/**
 * Inclusive upper limit for the balance in days: 2000 passes `estaCompleto`, 2000.5 doesn't.
 */
const SALDO_MAX = 2000;

/**
 * Texts for the error codes that `errorCode` takes out of a failed save. A code that isn't a key
 * here gets the general text in `enviar`, so a renamed code loses its explanation without any
 * compile error.
 */
const RECHAZOS: Readonly<Record<string, string>> = {
  corte_futuro: 'La fecha de corte no puede ser futura.',
  corte_antes_del_ingreso: 'La fecha de corte no puede ser anterior al inicio del contrato.',
  sin_contrato: 'Este empleado no tiene un contrato vigente con fecha de ingreso.',
};

/**
 * Removing a cut-off goes through the same call as saving one, with nulls in it. This value
 * doesn't pass `estaCompleto`, so `guardar` can't send it by accident; `quitar` does so on
 * purpose.
 */
const SIN_CORTE: CorteNuevo = { fecha: null, saldo: null, nota: '' };

/**
 * Used for the form as well as for the record that is read again before saving, so that both have
 * the same shape when they are merged. An empty day becomes null, and `??` keeps a balance of 0,
 * which `||` would turn into null.
 */
const corteDe = (emp: SaldoVacaciones | null): CorteNuevo => ({
  fecha: toIsoDay(emp?.corte_fecha) || null,
  saldo: emp?.corte_saldo ?? null,
  nota: emp?.corte_nota ?? '',
});

/**
 * The balance is compared with null and not tested for truth, because 0 days left is a valid
 * count. A date with balance 0 is complete; a date with balance null, or a balance without a date,
 * isn't.
 */
const estaCompleto = ({ fecha, saldo }: CorteNuevo): boolean => !!fecha && saldo !== null && saldo >= 0 && saldo <= SALDO_MAX;

/** Its note was corrected here, and by now there is no cut-off to which it could belong. */
class CorteRetirado extends Error {}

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
  protected readonly dia = dayOrInstant;

  /** Day and balance are one value: with the day of one person the balance of another would be wrong for ever. */
  protected readonly corte = dialogForm(() => corteDe(this.emp()), {
    visible: this.open,
    together: [['fecha', 'saldo']],
    written: ['nota'],
  });
  /**
   * Depends on `open`, so the day is worked out again at each opening: a page left open overnight
   * doesn't keep yesterday as today.
   */
  protected readonly hoy = computed(() => (this.open() ? todayIsoDay() : ''));

  protected readonly nombre = nombreEmpleado;
  protected readonly dias = dias;
  protected readonly completo = estaCompleto;

  /** Only what was changed here goes over what a colleague may have stored since the list was read. */
  protected guardar(): void {
    // Held in a constant because the callbacks below run later: the record that is read and the
    // one that is written stay the same person, even if the input changes meanwhile.
    const emp = this.emp();
    if (!emp || !estaCompleto(this.corte.form())) return;
    const guardar = this.corte.merged({
      read: () => this.fechas.saldos().pipe(recordIn<SaldoVacaciones>(emp._id), map(corteDe)),
      // The form was complete, but the merged value needn't be. If just the note was changed here
      // and a colleague removed the cut-off meanwhile, `fecha` and `saldo` come back null, and the
      // work fails with `CorteRetirado` instead of storing a note alone.
      write: (corte) =>
        estaCompleto(corte)
          ? this.fechas.guardarCorte(emp._id, { ...corte, nota: corte.nota.trim() })
          : throwError(() => new CorteRetirado()),
    });
    const hecho = ['Corte guardado', 'De esta fecha en adelante el sistema lleva la cuenta.'] as const;
    this.enviar(guardar, hecho, 'No se pudo guardar');
  }

  /**
   * Unlike `guardar` this reads nothing first: whatever cut-off is stored by now is replaced by
   * the empty one.
   */
  protected quitar(): void {
    const emp = this.emp();
    if (!emp) return;
    const hecho = ['Corte retirado', 'El acumulado vuelve a contarse desde el ingreso.'] as const;
    this.enviar(this.fechas.guardarCorte(emp._id, SIN_CORTE), hecho, 'No se pudo quitar');
  }

  private enviar(work: Observable<unknown>, hecho: readonly [string, string], fallo: string): void {
    this.corte.save(work, {
      done: () => {
        this.messages.success(...hecho);
        this.saved.emit();
      },
      failed: (error) => {
        if (error instanceof CorteRetirado) {
          this.messages.error(fallo, 'Alguien quitó el corte mientras tanto. Escribe otra vez la fecha y los días.');
          // The note stays as it was typed. With date and balance empty `estaCompleto` is false,
          // so `guardar` does nothing until both are written again.
          this.corte.patch({ fecha: null, saldo: null });
          return;
        }
        // The text for the code is handed to `reasonOr` as its fallback, and a code without an
        // entry falls back once more to the general advice.
        const otherwise = RECHAZOS[errorCode(error)] ?? 'Inténtalo de nuevo en un momento.';
        this.messages.error(fallo, reasonOr(error, otherwise));
      },
    });
  }
}
