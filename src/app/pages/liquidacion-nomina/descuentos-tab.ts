/*
 * Lists the standing deductions and lets people add, correct and take them out. One record form
 * serves both new and existing ones, and loads the list again after a change. Removal from a row
 * runs on its own: it asks first, then reads the list again whether it worked or not. Messages
 * about failures of the list and of a removal go through the shared mesa.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { reasonOr } from '@core/api/refusals';
import { operations } from '@core/forms/operation';
import { recordForm } from '@core/forms/record-form';
import { wholeList } from '@core/lists/whole-list';
import { Questions } from '@core/messages/questions';
import { Estado, groupedNumber, opcionesDe, pesos } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { DescuentoNomina, editableDescuento, FormaDescuento, TIPOS_DESCUENTO } from './entradas';
import { LiquidacionService } from './liquidacion-service';
import { MesaLiquidacion } from './mesa-liquidacion';

const ACTIVO: Estado = { label: 'Activo', severity: 'info' };
const TERMINADO: Estado = { label: 'Terminado', severity: 'secondary' };

/** Loans, garnishments and whatever else is taken from every month's pay. */
@Component({
  selector: 'mv-liquidacion-descuentos',
  imports: [
    ...[LIST_PAGE, Button, CheckField, DecimalField, EmployeeSelect, Field, FormsModule],
    ...[InputText, MoneyField, RecordDialog, RowAction, Select],
  ],
  templateUrl: './descuentos-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DescuentosTab {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly questions = inject(Questions);
  protected readonly mesa = inject(MesaLiquidacion);

  protected readonly lista = wholeList({
    wait: true,
    size: 30,
    // The month is left unused, since a deduction stands for every month: the request is the same
    // whichever one is chosen.
    load: (_periodo: string) => this.liquidacion.descuentos(),
    onError: (error) => {
      this.mesa.err(error);
    },
  });

  /**
   * The form carries neither the balance nor, once a deduction exists, its person:
   * editableDescuento leaves both out. So a correction can't send back a balance that has changed
   * since it was read.
   */
  protected readonly descuento = recordForm<DescuentoNomina, FormaDescuento>({
    // A new one starts as an active loan, with neither person nor amount.
    blank: () => ({ tipo: 'prestamo', activo: true }),
    editable: editableDescuento,
    create: this.liquidacion.crearDescuento,
    rows: this.liquidacion.descuentos,
    shown: () => this.lista.all(),
    stored: this.liquidacion.descuento,
    update: this.liquidacion.guardarDescuento,
    fixed: ['employee_id'],
    remove: this.liquidacion.borrarDescuento,
    created: ['Guardado'],
    updated: ['Guardado'],
    notSaved: (error) => ['Error', reasonOr(error, 'No se pudo completar')],
    changed: () => {
      this.lista.reload();
    },
  });
  /**
   * One operation for each deduction, found by its id, so that rows don't share one.
   */
  protected readonly quitando = operations();

  protected readonly tiposDesc = opcionesDe(TIPOS_DESCUENTO);
  protected readonly tipo = (tipo: DescuentoNomina['tipo']): string => TIPOS_DESCUENTO[tipo];
  protected readonly estado = ({ activo }: DescuentoNomina): Estado => (activo ? ACTIVO : TERMINADO);
  protected readonly pesos = pesos;

  constructor() {
    // Fields are set up before this body runs, so the list already exists when it is handed over.
    this.mesa.leer('descuentos', this.lista);
  }

  /**
   * The fixed instalment goes before the percentage, and 0 counts as none. With 90000 and 20 the
   * amount is shown; with no instalment and 12.5 it is "12,5 %"; with neither, a dash.
   */
  protected cuota({ cuota, porcentaje }: DescuentoNomina): string {
    if (cuota) return pesos(cuota);
    return porcentaje ? `${groupedNumber(porcentaje)} %` : '—';
  }

  protected async borrarDescuento({ _id, nombre, tipo }: DescuentoNomina): Promise<void> {
    const sure = await this.questions.ask({
      header: `${TIPOS_DESCUENTO[tipo]} de ${nombre}`,
      message: '¿Quitar este descuento?',
      icon: 'pi-trash',
      accept: 'Quitar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    // Nothing is sent before the yes. The id comes from the row that was clicked, so a list that
    // changes during the question doesn't change what is taken out.
    this.quitando.of(_id).run(this.liquidacion.borrarDescuento(_id), {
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
