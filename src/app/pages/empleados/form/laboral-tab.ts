/*
 * Shows the working side of an employee and edits the form object of the shared store in place.
 * The choices come from fixed lists of the domain packages and from the injected catalogues.
 * Picking an end date also changes the person's state, so the two fields are tied together here
 * and not when the record is saved.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MOTIVOS_RETIRO, TIPOS_CONTRATO } from '@company/contrato-empleado';
import { ESTADOS_EMPLEADO } from '@company/empleado';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { SuggestField } from '@shared/fields/suggest-field';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { ContratosForm } from './contratos-form';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';

/** The first contract of a new employee, or the contracts of one who is stored; and the person's state. */
@Component({
  selector: 'mv-laboral-tab',
  imports: [ContratosForm, DayField, Field, Fluid, FormsModule, InputText, MoneyField, Select, SelectField, SuggestField],
  templateUrl: './laboral-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LaboralTab {
  protected readonly store = inject(EmpleadoFormStore);
  protected readonly catalogos = inject(EmpleadoCatalogos);
  /**
   * Bare values, without their labels: what is chosen here is the very text that goes into the
   * record.
   */
  protected readonly tipos = TIPOS_CONTRATO.map(({ value }) => value);
  protected readonly motivos = MOTIVOS_RETIRO.map(({ value }) => value);
  protected readonly estados = opcionesDe(ESTADOS_EMPLEADO);

  /** Who has left is no longer active. Clearing the date decides nothing. */
  protected onFechaTermSelect(fecha: string | null): void {
    // This is the store's own object, so the assignments below are already in the form that the
    // other tabs edit.
    const empleado = this.store.form();
    empleado.fecha_terminacion = fecha;
    // A date such as '2026-06-30T05:00:00.000Z' sets 'inactivo'. With null the state stays as it
    // was, even if an earlier date had set it.
    if (fecha) empleado.estado = 'inactivo';
  }
}
