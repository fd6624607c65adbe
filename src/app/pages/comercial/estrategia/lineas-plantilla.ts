/*
 * Draws a table in which any list of objects can be edited, guided by a description of its
 * columns. The fields write straight into the objects of the caller, and adding or removing a row
 * changes the caller's own array. No output is emitted: whoever passed the list finds the changes
 * in it when the time comes to save.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Opcion } from '@core/names/words';
import { TypedField } from '@shared/fields/typed-field';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';

/**
 * Chooses the control of a column. The template asks for opciones first and texto second, so a
 * column with both gets the select, and one with neither gets the numeric field.
 */
export interface ColumnaPlantilla {
  /**
   * Name of the property that is read and written in each row. It also tracks the columns, so it
   * must not repeat within a table.
   */
  campo: string;
  label: string;
  /** Words; anything else is a number. */
  texto?: boolean;
  opciones?: Opcion[];
}

/**
 * Rows are reached by the name in campo, so the compiler does not notice a column whose property
 * the row type lacks.
 */
type Linea = Record<string, unknown>;

/** One list of the costing template: its rows are changed in place. */
@Component({
  selector: 'mv-lineas-plantilla',
  imports: [Button, FormsModule, RowAction, Select, TypedField],
  template: `
    <h3 class="form-heading mt-7">{{ titulo() }}</h3>
    <div class="overflow-x-auto">
      <table class="w-full" style="min-width: 34rem" [attr.aria-label]="titulo()">
        <thead>
          <tr class="text-left text-xs text-surface-500 dark:text-surface-400">
            @for (columna of columnas(); track columna.campo) {
              <th class="pr-2 pb-1 font-medium {{ columna.texto ? 'w-2/5' : '' }}">{{ columna.label }}</th>
            }
            <th class="w-10"><span class="sr-only">Quitar</span></th>
          </tr>
        </thead>
        <tbody>
          @for (linea of filas(); track $index) {
            <tr>
              @for (columna of columnas(); track columna.campo) {
                <td class="py-1 pr-2">
                  @if (columna.opciones) {
                    <p-select
                      optionLabel="label"
                      optionValue="value"
                      [ariaLabel]="columna.label"
                      [options]="columna.opciones"
                      [fluid]="true"
                      [disabled]="fijo()"
                      [(ngModel)]="linea[columna.campo]"
                    />
                  } @else if (columna.texto) {
                    <!-- The kit's directive would check this whole list for every field that is made. -->
                    <input
                      class="p-inputtext w-full"
                      autocomplete="off"
                      [placeholder]="columna.label"
                      [attr.aria-label]="columna.label"
                      [disabled]="fijo()"
                      [(ngModel)]="linea[columna.campo]"
                    />
                  } @else {
                    <input
                      mvTyped
                      class="p-inputtext w-full"
                      [placeholder]="columna.label"
                      [attr.aria-label]="columna.label"
                      [disabled]="fijo()"
                      [(ngModel)]="linea[columna.campo]"
                    />
                  }
                </td>
              }
              <td>
                @if (!fijo()) {
                  <button mvRowAction="pi-times" title="Quitar" danger (click)="quitar($index)"></button>
                }
              </td>
            </tr>
          }
        </tbody>
      </table>
    </div>
    @if (!fijo()) {
      <p-button class="mt-1 inline-block" icon="pi pi-plus" size="small" [label]="agregar()" [text]="true" (onClick)="anadir()" />
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineasPlantilla {
  readonly titulo = input.required<string>();
  readonly agregar = input.required<string>();
  /**
   * Typed as read-only so that lists of any row type fit, yet the array must be one that can be
   * changed: push and splice throw on a frozen one. Since its reference stays the same, a computed
   * that depends on this input does not run again after a row is added; the redraw comes from the
   * click, which marks this OnPush component.
   */
  readonly lineas = input.required<readonly object[]>();
  readonly columnas = input.required<readonly ColumnaPlantilla[]>();
  /** What a new row starts with. */
  readonly nueva = input.required<object>();
  /**
   * When true, the fields are disabled and the buttons to add and remove rows are not rendered.
   */
  readonly fijo = input(false);

  protected filas(): Linea[] {
    // Only the type changes here. Returning a copy would leave anadir() and quitar() without
    // effect on the caller.
    return this.lineas() as Linea[];
  }

  protected anadir(): void {
    // Each row gets its own copy. If the same object were pushed twice, typing in one row would
    // change the other too. The copy is shallow, so a nested object would still be shared.
    this.filas().push({ ...this.nueva() });
  }

  protected quitar(index: number): void {
    // The index is the position at the moment of the click. With rows A, B and C, quitar(1) leaves
    // A and C, and C moves to position 1.
    this.filas().splice(index, 1);
  }
}
