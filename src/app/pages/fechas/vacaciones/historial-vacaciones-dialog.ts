/*
 * Loads many old vacation periods of one employee at once. Rows come from `generar`, which repeats
 * one period over several years, or from `agregar`, which adds an empty one, and they are then
 * edited in place. The rows live in the `historial` form, and each edit replaces the array through
 * `patch`, from which the totals are derived. `guardar` sends them when `reparoFilas` finds
 * nothing wrong, and reports how many were created and how many the backend left out as already
 * registered.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { nombreEmpleado } from '@company/empleado';
import { reasonOr } from '@core/api/refusals';
import { dayOrInstant, MESES_COMPLETOS } from '@core/days/days';
import { contarDiasHabiles } from '@core/days/holidays';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { FechasService } from '../fechas-service';
import { FilaHistorial, generarPeriodos, periodosUsuales, reparoAnios, reparoFilas } from './periodos-anuales';
import { diasTrasCorte, SaldoVacaciones } from './saldo-vacaciones';

/**
 * Months count from 1 here, while `Date` counts from 0; `generarPeriodos` subtracts the 1.
 * December is 12 in the list and 11 in the date.
 */
const MESES = MESES_COMPLETOS.map((label, index) => ({ label, value: index + 1 }));

/** Takes in the vacations that somebody had before the system existed, as the paper file counts them. */
@Component({
  selector: 'mv-historial-vacaciones',
  imports: [...[Button, DayField, DecimalField, FormDialog, FormsModule, NUMBER_FIELD, InputText, RowAction, Select, DiaPipe]],
  templateUrl: './historial-vacaciones-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistorialVacacionesDialog {
  readonly open = model(false);
  readonly emp = input<SaldoVacaciones | null>(null);
  readonly saved = output();

  private readonly fechas = inject(FechasService);
  private readonly messages = inject(Messages);

  /**
   * Starts without rows and with suggested years: for somebody who came in 2019, opened during
   * 2025, that is 2020 to 2024.
   */
  protected readonly historial = dialogForm(
    () => ({ anios: periodosUsuales(this.emp()?.fecha_ingreso), filas: [] as readonly FilaHistorial[] }),
    { visible: this.open },
  );
  protected readonly filas = computed(() => this.historial.form().filas);
  /** Thirty years that were generated are lost as what was typed is. */
  protected readonly hayPeriodos = (): boolean => this.filas().length > 0;
  /**
   * All the days in the rows, whether or not they touch the balance; a row without days counts as
   * 0.
   */
  protected readonly totalDias = computed(() => this.suma(({ dias }) => dias ?? 0));
  /** What a cut-off leaves of them to take from the balance. */
  protected readonly descontados = computed(() =>
    this.suma(({ desde, hasta, dias }) => diasTrasCorte({ inicio: desde, fin: hasta, dias: dias ?? 0 }, this.emp()?.corte_fecha)),
  );

  protected readonly meses = MESES;
  protected readonly nombre = nombreEmpleado;

  protected generar(): void {
    const { anios, filas } = this.historial.form();
    const reparo = reparoAnios(anios);
    // The new rows go after those already there, so nothing that was typed is replaced. From 2020
    // to 2024 adds five rows.
    if (reparo) this.messages.warn(...reparo);
    else this.historial.patch({ filas: [...filas, ...generarPeriodos(anios)] });
  }

  protected agregar(): void {
    this.historial.patch({ filas: [...this.filas(), { desde: null, hasta: null, dias: null, nota: '' }] });
  }

  protected quitar(index: number): void {
    // `toSpliced` gives a new array and leaves the one in the form untouched. The rows behind it
    // move up, so an index is valid just for the current list.
    this.historial.patch({ filas: this.filas().toSpliced(index, 1) });
  }

  protected cambiar(index: number, cambios: Partial<FilaHistorial>): void {
    // The changed row becomes a new object, and the others keep their identity.
    this.historial.patch({ filas: this.filas().map((fila, at) => (at === index ? { ...fila, ...cambios } : fila)) });
  }

  /** Generated periods count as the paper file does; a day that somebody changes is counted by today's rule. */
  protected alCambiarFecha(index: number, cambios: Pick<Partial<FilaHistorial>, 'desde' | 'hasta'>): void {
    // The change is laid over the stored row first, because it may carry one of the two dates
    // while the count needs both.
    const { desde = null, hasta = null } = { ...this.filas()[index], ...cambios };
    const habiles = contarDiasHabiles(dayOrInstant(desde), dayOrInstant(hasta));
    // With one date still missing, the days stay as they were. With both, they are counted anew,
    // and a count of 0 becomes null, which `reparoFilas` reports as missing days.
    this.cambiar(index, { ...cambios, ...(desde && hasta ? { dias: habiles || null } : {}) });
  }

  protected guardar(): void {
    const [emp, filas] = [this.emp(), this.filas()];
    if (!emp) return;
    const reparo = reparoFilas(filas);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    // `reparoFilas` has already refused rows without dates or days, so the fallbacks satisfy the
    // types and don't reach the backend.
    const periodos = filas.map(({ desde, hasta, dias, nota }) => ({
      fecha_inicio: desde ?? '',
      fecha_fin: hasta ?? '',
      dias: dias ?? 0,
      nota: nota.trim(),
    }));
    this.historial.save(this.fechas.cargarHistorial(emp._id, periodos), {
      done: (answer) => {
        const omitidos = answer.omitidos ?? [];
        // If the answer gives no number of created periods, it is worked out: 10 sent and 3 left
        // out make 7.
        const creados = answer.creados ?? periodos.length - omitidos.length;
        const texto = `${creados} periodos cargados.`;
        const detalle = omitidos.length ? `${texto} ${omitidos.length} ya estaban registrados y se omitieron.` : texto;
        if (creados) this.messages.success('Historial cargado', detalle);
        else this.messages.warn('No se cargó nada nuevo', detalle);
        // Emitted even when each period was already registered and just the warning is shown.
        this.saved.emit();
      },
      failed: (error) => {
        this.messages.error('No se pudo cargar', reasonOr(error, 'Revisa las fechas e inténtalo de nuevo.'));
      },
    });
  }

  /**
   * A negative number counts as 0 instead of lowering the total: 7.5, −2 and 15 give 22.5. The sum
   * is rounded to two decimals against floating-point residue.
   */
  private suma(diasDe: (fila: FilaHistorial) => number): number {
    return Math.round(this.filas().reduce((total, fila) => total + Math.max(0, diasDe(fila)), 0) * 100) / 100;
  }
}
