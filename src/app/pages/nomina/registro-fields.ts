/*
 * Draws the edit form of one payslip with its totals below. The inputs write by two-way binding
 * straight into the object received through the input, so no output reports changes: whoever
 * passed the object finds them in it. Texts and values of the lines can change here, but no line
 * is added or removed. Typing makes Angular check the view again, and that check works out the
 * totals from the current values.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { InputText } from 'primeng/inputtext';
import { formatPesos, totalesDe } from './desprendible';
import type { CorreccionRegistro } from './registro-corregido';

/** The fields of a payslip that is corrected; what they come to is worked out with each key. */
@Component({
  selector: 'mv-registro-fields',
  imports: [Field, FormsModule, InputText, MoneyField],
  template: `
    @let registro = form();
    <div class="form-pairs">
      <mv-field class="sm:col-span-2" label="Nombre"><input pInputText class="w-full" [(ngModel)]="registro.nombre" /></mv-field>
      <mv-field label="Cargo"><input pInputText class="w-full" [(ngModel)]="registro.cargo" /></mv-field>
      <mv-field label="Días trabajados"><input pInputText class="w-full" [(ngModel)]="registro.dias_trabajados" /></mv-field>
    </div>
    <div class="mt-5 grid gap-5 sm:grid-cols-2">
      @for (lado of lados; track lado.campo) {
        <section>
          <h3 class="mb-2 font-semibold {{ lado.color }}">{{ lado.titulo }}</h3>
          @for (concepto of registro[lado.campo]; track concepto.linea) {
            <!-- The kit's directive would check the whole form again for each of some thirty fields. -->
            <div class="mb-2 grid grid-cols-[minmax(0,1fr)_8.5rem] gap-2">
              <input
                class="p-inputtext w-full"
                [attr.aria-label]="lado.titulo + ': concepto ' + ($index + 1)"
                [(ngModel)]="concepto.etiqueta"
              />
              <input
                class="p-inputtext tabular w-full text-right"
                mvMoney
                signed
                [attr.aria-label]="'Valor de ' + concepto.etiqueta"
                [(ngModel)]="concepto.valor"
              />
            </div>
          } @empty {
            <p class="text-sm text-surface-500 dark:text-surface-400">Sin conceptos.</p>
          }
        </section>
      }
    </div>
    @let totales = totalesDe(registro);
    <p class="tabular mt-4 flex flex-wrap gap-x-6 gap-y-1 border-t border-surface-200 pt-3 dark:border-surface-800">
      <span>Total devengado: {{ pesos(totales.total_devengado) }}</span>
      <span>Total deducciones: {{ pesos(totales.total_descuentos) }}</span>
      <b>Neto a pagar: {{ pesos(totales.neto_a_pagar) }}</b>
    </p>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegistroFields {
  /**
   * Edited in place: the signal keeps the same object, so a `computed` over it would not notice
   * typing. Pass an object meant to be changed, such as the one from `editable`, whose lines are
   * copies.
   */
  readonly form = input.required<CorreccionRegistro>();

  /**
   * `campo` is the key by which the template reads the lines. `as const` keeps it a literal type;
   * as a plain string it could not index the form.
   */
  protected readonly lados = [
    { campo: 'devengados', titulo: 'Devengados', color: 'text-green-700 dark:text-green-400' },
    { campo: 'deducciones', titulo: 'Deducciones', color: 'text-red-700 dark:text-red-400' },
  ] as const;
  /**
   * Called anew at each check of the template, because lines changed in place notify no signal.
   */
  protected readonly totalesDe = totalesDe;
  protected readonly pesos = formatPesos;
}
