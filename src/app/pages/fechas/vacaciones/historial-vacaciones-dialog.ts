import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { nombreEmpleado } from '@company/empleado';
import { reasonOr } from '@core/api/refusals';
import { dayOrInstant, MESES_COMPLETOS } from '@core/days/days';
import { contarDiasHabiles } from '@core/days/holidays';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { FechasService } from '../fechas-service';
import { FilaHistorial, generarPeriodos, PeriodosAnuales, periodosUsuales, reparoAnios, reparoFilas } from './periodos-anuales';
import type { SaldoVacaciones } from './saldo-vacaciones';

const MESES = MESES_COMPLETOS.map((label, index) => ({ label, value: index + 1 }));

/** Takes in the vacations that somebody had before the system existed, as the paper file counts them. */
@Component({
  selector: 'mv-historial-vacaciones',
  imports: [...[Button, DayField, DecimalField, FormDialog, FormsModule, NUMBER_FIELD, InputText, RowAction, Select]],
  templateUrl: './historial-vacaciones-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistorialVacacionesDialog {
  readonly open = model(false);
  readonly emp = input<SaldoVacaciones | null>(null);
  readonly saved = output();

  private readonly fechas = inject(FechasService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);

  /** Fields write straight into it. */
  protected readonly anios = signal<PeriodosAnuales>(periodosUsuales(null));
  protected readonly filas = signal<readonly FilaHistorial[]>([]);
  protected readonly totalDias = computed(() => {
    const total = this.filas().reduce((sum, { dias }) => sum + Math.max(0, dias ?? 0), 0);
    return Math.round(total * 100) / 100;
  });

  protected readonly meses = MESES;
  protected readonly nombre = nombreEmpleado;

  constructor() {
    effect(() => {
      const [open, emp] = [this.open(), this.emp()];
      if (!open) return;
      untracked(() => {
        this.openings.next();
        this.filas.set([]);
        this.anios.set(periodosUsuales(emp?.fecha_ingreso));
      });
    });
  }

  protected generar(): void {
    const reparo = reparoAnios(this.anios());
    if (reparo) this.messages.warn(...reparo);
    else this.filas.update((filas) => [...filas, ...generarPeriodos(this.anios())]);
  }

  protected agregar(): void {
    this.filas.update((filas) => [...filas, { desde: null, hasta: null, dias: null, nota: '' }]);
  }

  protected quitar(index: number): void {
    this.filas.update((filas) => filas.toSpliced(index, 1));
  }

  protected cambiar(index: number, cambios: Partial<FilaHistorial>): void {
    this.filas.update((filas) => filas.map((fila, at) => (at === index ? { ...fila, ...cambios } : fila)));
  }

  /** Generated periods count as the paper file does; a day that somebody changes is counted by today's rule. */
  protected alCambiarFecha(index: number, cambios: Pick<Partial<FilaHistorial>, 'desde' | 'hasta'>): void {
    const { desde = null, hasta = null } = { ...this.filas()[index], ...cambios };
    const habiles = contarDiasHabiles(dayOrInstant(desde), dayOrInstant(hasta));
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
    const periodos = filas.map(({ desde, hasta, dias, nota }) => ({
      fecha_inicio: desde ?? '',
      fecha_fin: hasta ?? '',
      dias: dias ?? 0,
      nota: nota.trim(),
    }));
    this.guardando.run(this.fechas.cargarHistorial(emp._id, periodos), {
      done: (answer, here) => {
        const omitidos = answer.omitidos ?? [];
        const creados = answer.creados ?? periodos.length - omitidos.length;
        const texto = `${creados} periodos cargados.`;
        const detalle = omitidos.length ? `${texto} ${omitidos.length} ya estaban registrados y se omitieron.` : texto;
        if (creados) this.messages.success('Historial cargado', detalle);
        else this.messages.warn('No se cargó nada nuevo', detalle);
        this.saved.emit();
        if (here) this.open.set(false);
      },
      failed: (error) => {
        this.messages.error('No se pudo cargar', reasonOr(error, 'Revisa las fechas e inténtalo de nuevo.'));
      },
    });
  }
}
