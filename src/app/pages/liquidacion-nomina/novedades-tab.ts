import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { operation, operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { opcionesDe, pesos } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { of } from 'rxjs';
import { claseLabel, CLASES_NOVEDAD, NovedadNomina } from './entradas';
import { LiquidacionService } from './liquidacion-service';
import { MesaLiquidacion } from './mesa-liquidacion';

type Forma = Partial<Pick<NovedadNomina, 'employee_id' | 'concepto' | 'clase' | 'valor' | 'salarial'>>;

/** What one month pays or deducts besides: a bonus, a commission, a damage. */
@Component({
  selector: 'mv-liquidacion-novedades',
  imports: [...[LIST_PAGE, Button, CheckField, EmployeeSelect, Field, FormsModule], ...[InputText, MoneyField, RowAction, Select]],
  templateUrl: './novedades-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NovedadesTab {
  private readonly liquidacion = inject(LiquidacionService);
  protected readonly mesa = inject(MesaLiquidacion);

  protected readonly lista = wholeList({
    wait: true,
    load: (periodo: string) => this.liquidacion.novedades(periodo),
    onError: (error) => {
      this.mesa.err(error);
    },
  });

  protected readonly nv = signal<Forma>({ clase: 'devengo' });
  protected readonly agregando = operation();
  private readonly unaVez = createdOnce<Partial<NovedadNomina>>();
  protected readonly borrando = operations();

  protected readonly clases = opcionesDe(CLASES_NOVEDAD);
  protected readonly clase = claseLabel;
  protected readonly pesos = pesos;

  constructor() {
    this.mesa.leer('novedades', this.lista);
  }

  /** It goes to the month in the field. */
  protected crearNovedad(): void {
    const novedad = { ...this.nv(), periodo: this.mesa.periodo() };
    /** The list is in view, with what was stored of the last try: whoever goes on to the next one leaves it there. */
    const esLaMisma = (sent: Partial<NovedadNomina>): boolean =>
      (['employee_id', 'concepto', 'periodo'] as const).every((campo) => sent[campo] === novedad[campo]);
    const creacion = this.unaVez(novedad, {
      create: this.liquidacion.crearNovedad,
      // The same amount may be paid to somebody twice, on purpose.
      shown: this.lista.all(),
      find: (sent, shown) => (esLaMisma(sent) ? this.liquidacion.novedades(novedad.periodo).pipe(asSent(sent, shown)) : of(null)),
      stands: of,
      remove: this.liquidacion.borrarNovedad,
    });
    this.agregando.run<unknown>(creacion, {
      done: () => {
        this.nv.set({ clase: 'devengo' });
        this.mesa.ok('Novedad agregada');
        this.lista.reload();
      },
      failed: (error) => {
        this.mesa.err(error);
        // Stored all the same, it would be paid twice.
        this.lista.reload();
      },
    });
  }

  protected borrarNovedad({ _id }: NovedadNomina): void {
    this.borrando.of(_id).run(this.liquidacion.borrarNovedad(_id), {
      done: () => {
        this.lista.reload();
      },
      failed: (error) => {
        this.mesa.err(error);
        // A colleague may have taken it out.
        this.lista.reload();
      },
    });
  }
}
