/*
 * Edits a list of criteria directly in the array it is given: the inputs write into its objects,
 * and the buttons push to it or splice it. Nothing is emitted, so the owner sees the changes only
 * by holding that same array. Rows are tracked by object, so removing the first of three leaves
 * the other two with their own inputs, while labels and the splice go by the current position.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DecimalField } from '@shared/fields/decimal-field';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { CriterioPlantilla } from '../evaluacion';

/** The criteria of a review's template, changed in place; on their own for the reason of `PreguntasCampos`. */
@Component({
  selector: 'mv-criterios-campos',
  imports: [Button, DecimalField, FormsModule, InputText, RowAction],
  template: `
    <div class="my-4 grid gap-2">
      @for (criterio of criterios(); track criterio; let posicion = $index) {
        <div
          class="grid grid-cols-[minmax(0,1fr)_4rem_auto] items-center gap-2 max-sm:mb-3 sm:grid-cols-[minmax(0,1fr)_minmax(0,1fr)_4rem_auto]"
        >
          <input pInputText placeholder="Criterio" [attr.aria-label]="'Criterio ' + (posicion + 1)" [(ngModel)]="criterio.nombre" />
          <input
            pInputText
            class="max-sm:order-last max-sm:col-span-3"
            placeholder="Qué se evalúa"
            [attr.aria-label]="'Qué se evalúa en el criterio ' + (posicion + 1)"
            [(ngModel)]="criterio.descripcion"
          />
          <input
            pInputText
            class="w-full"
            title="Peso"
            [attr.aria-label]="'Peso del criterio ' + (posicion + 1)"
            [mvDecimal]="1"
            [(ngModel)]="criterio.peso"
          />
          <button
            mvRowAction="pi-trash"
            title="Quitar criterio"
            danger
            [ariaLabel]="'Quitar criterio ' + (posicion + 1)"
            (click)="criterios().splice(posicion, 1)"
          ></button>
        </div>
      }
    </div>
    <p-button
      type="button"
      label="Agregar criterio"
      icon="pi pi-plus"
      severity="secondary"
      size="small"
      [outlined]="true"
      (onClick)="criterios().push({ nombre: '', descripcion: '', peso: 1 })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CriteriosCampos {
  /**
   * Needs an array and objects that may be changed, never a shared constant. A push or splice
   * keeps the same reference, so the input signal doesn't fire; the view is refreshed because the
   * click happens in this component's own template. A change made elsewhere needs a new array to
   * be noticed here.
   */
  readonly criterios = input.required<CriterioPlantilla[]>();
}
