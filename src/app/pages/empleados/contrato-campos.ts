/*
 * Edits the contract object that its dialog hands in, without a copy and without an output of its
 * own: each field writes straight into that object through ngModel. The dialog therefore finds the
 * typed values in the object it already holds, and whoever needs the old values must pass a copy.
 * The reason for leaving is asked for only while a leaving date is set.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ContratoEmpleado, MOTIVOS_RETIRO, TIPOS_CONTRATO } from '@company/contrato-empleado';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { SuggestField } from '@shared/fields/suggest-field';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';

/** Job, type, period and salary of a contract: the fields with which each of its dialogs begins, laid into the dialog's own grid. */
@Component({
  selector: 'mv-contrato-campos',
  imports: [DayField, Field, Fluid, FormsModule, InputText, MoneyField, SelectField, SuggestField],
  host: { class: 'contents' },
  template: `
    @let form = contrato();
    <!-- The kit's own width stops at the border of a component. -->
    <p-fluid class="contents">
      <mv-field label="Cargo">
        <mv-select-field optionValue="_id" placeholder="Selecciona…" [options]="cargos()" [(ngModel)]="form.cargo_id" />
      </mv-field>
      <mv-field label="Tipo de contrato">
        <mv-suggest-field placeholder="Selecciona…" [options]="tipos" [(ngModel)]="form.contrato_tipo" />
      </mv-field>
      <mv-field label="Fecha de ingreso" required>
        <mv-day-field [(ngModel)]="form.fecha_ingreso" />
      </mv-field>
      <mv-field label="Fecha de retiro">
        <mv-day-field showClear [(ngModel)]="form.fecha_retiro" />
      </mv-field>
      @if (form.fecha_retiro) {
        <mv-field label="Motivo de retiro" required class="sm:col-span-2">
          <mv-suggest-field placeholder="Selecciona o escribe…" [options]="motivos" [(ngModel)]="form.motivo_retiro" />
        </mv-field>
      }
      <mv-field label="Salario (COP)">
        <input pInputText mvMoney [(ngModel)]="form.salario" />
      </mv-field>
    </p-fluid>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContratoCampos {
  /** Changed in place, as its dialog sends it. */
  readonly contrato = input.required<Partial<ContratoEmpleado>>();
  /**
   * The `_id` of the chosen job is what lands in `cargo_id`. The list comes from the dialog, as
   * this component loads nothing itself.
   */
  readonly cargos = input.required<{ _id: string; label: string }[]>();

  /**
   * A copy for each instance, so that nothing done to the options reaches the shared constant.
   */
  protected readonly tipos = [...TIPOS_CONTRATO];
  /**
   * Suggestions only: the placeholder invites free text too, so a stored reason need not be one of
   * these.
   */
  protected readonly motivos = [...MOTIVOS_RETIRO];
}
