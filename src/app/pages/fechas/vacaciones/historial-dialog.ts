/*
 * Shows the vacation records of one employee and lets one be annulled after a question. Opening
 * the dialog gives `empId` a value, and that is the key by which `historial` loads. `anular` asks
 * first, with a text from `vuelven` on how many days go back to the balance, then sends the
 * request. Whether that succeeds or fails, the list is loaded again and `changed` tells the parent
 * that its balances may be out of date.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { nombreEmpleado } from '@company/empleado';
import { reasonOr } from '@core/api/refusals';
import { dayOrInstant } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { operations } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { pesos } from '@core/names/words';
import { formatDateDmy } from '@core/spreadsheets/export-workbook';
import { DIALOG } from '@shared/page/dialog';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { map } from 'rxjs';
import { FechasService } from '../fechas-service';
import { diaEscrito, diasTrasCorte, SaldoVacaciones } from './saldo-vacaciones';
import type { Vacacion } from './vacacion';

/** Every record of somebody's vacations, also the annulled ones. */
@Component({
  selector: 'mv-historial',
  imports: [DIALOG, EmptyPanel, FailedPanel, FechaPipe, RowAction],
  templateUrl: './historial-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistorialDialog {
  readonly open = model(false);
  readonly emp = input<SaldoVacaciones | null>(null);
  readonly canAnular = input(false);
  /**
   * Also emitted after a failed annulment, so it means that the data may have changed, not that it
   * did.
   */
  readonly changed = output();

  private readonly fechas = inject(FechasService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  /**
   * Operations are looked up by record id, so each annulment belongs to its own record and not to
   * the dialog as a whole.
   */
  protected readonly anulando = operations();
  protected readonly dia = dayOrInstant;

  /**
   * Null while the dialog is closed, so the key changes at each opening, even when the same person
   * is opened twice in a row.
   */
  private readonly empId = computed(() => (this.open() ? this.emp()?._id : null));
  protected readonly historial = latest({
    of: this.empId,
    // An answer without `items` counts as an empty history, not as a failure.
    load: (id: string) => this.fechas.historial(id).pipe(map(({ items = [] }) => items)),
    onError: () => {
      if (this.historial.state() === 'failed') this.messages.error('Error', 'No fue posible cargar el historial.');
    },
  });

  /**
   * Before anybody is chosen `emp` is null, and the empty object stands in for the person.
   */
  protected readonly nombre = computed(() => nombreEmpleado(this.emp() ?? {}));
  protected readonly pesos = pesos;
  protected readonly abrir = openStored;

  protected async anular(vacacion: Vacacion): Promise<void> {
    const pagada = vacacion.tipo === 'compensada';
    const [inicio, fin] = [vacacion.fecha_inicio, vacacion.fecha_fin].map(formatDateDmy);
    // A payment is named by its one day, since its record may have no `fecha_fin`; a period of
    // rest is named by both ends.
    const que = pagada ? `el pago del ${inicio}` : `el periodo ${inicio} → ${fin}`;
    const sure = await this.questions.ask({
      header: pagada ? 'Anular la compensación' : 'Anular vacaciones',
      message: `¿Anular ${que}? ${this.vuelven(vacacion)}`,
      icon: 'pi-times-circle',
      accept: 'Sí, anular',
      reject: 'Cancelar',
      danger: true,
    });
    // Nothing has been sent up to here. The request below uses the id of the record and not `emp`,
    // so a change of person while the question was open can't redirect it.
    if (!sure) return;
    this.anulando.of(vacacion._id).run(this.fechas.anular(vacacion._id), {
      done: () => {
        this.messages.success('Vacaciones anuladas');
        this.historial.reload();
        this.changed.emit();
      },
      failed: (error) => {
        this.messages.error('Error', reasonOr(error, 'No fue posible anular.'));
        // A colleague may have annulled it, or the answer got lost.
        this.historial.reload();
        this.changed.emit();
      },
    });
  }

  /** Days before the cut-off are in its balance, whatever becomes of their record. */
  private vuelven({ fecha_inicio, fecha_fin, dias_habiles: dias }: Vacacion): string {
    const corte = this.emp()?.corte_fecha;
    // For a record of 10 days with 4 of them after the cut-off this gives 4, and the message says
    // that 4 of the 10 return. It gives 10 if the record starts after the cut-off or there is
    // none, and 0 if it ends on or before it.
    const vuelven = diasTrasCorte({ inicio: fecha_inicio, fin: fecha_fin, dias }, corte);
    if (vuelven === dias) return `Los ${dias} días volverán al acumulado.`;
    const yaContados = `ya están en el corte del ${diaEscrito(corte)}`;
    return vuelven
      ? `Volverán al acumulado ${vuelven} de los ${dias} días: los demás ${yaContados}.`
      : `El saldo no cambia: ${yaContados}.`;
  }
}
