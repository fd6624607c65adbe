/*
 * Draws a table with an editor in each cell, chosen by the column's description, and binds it
 * straight to the field of the row's object. There is no output: edits, new rows and removals all
 * happen in the array and objects that the parent passed in, and the parent reads them there.
 * Adding copies `blank` to the end and moves the focus to it. When `fixed`, the same table is
 * drawn with its editors disabled and without the buttons to add and remove. On narrow screens the
 * styles turn each row into a grid of two columns.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Opcion, textOf } from '@core/names/words';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { DayField } from './day-field';
import { TypedField } from './typed-field';

/** A row that is being edited. */
type Row = Record<string, unknown>;

/**
 * Describes one column. `options` wins over `as`: a column with both is drawn as a select. With
 * neither, it becomes a typed number.
 */
export interface RowsColumn {
  /** The field that it changes. */
  field: string;
  /**
   * Heads the column and names its editors for screen readers. On narrow screens, where the head
   * is hidden, it stands above each value by way of `data-label`.
   */
  label: string;
  /** A number as it is typed, unless it says otherwise. `shown` is a word on the row that nobody types. */
  as?: 'text' | 'number' | 'day' | 'shown';
  /** What can be chosen, where nothing else may stand there. */
  options?: Opcion[];
  /**
   * Only text and number inputs show it, and they fall back on `label` without it. Selects and
   * days ignore it.
   */
  placeholder?: string;
  /** What `shown` says. */
  show?: (value: unknown) => string;
}

/** Texts share what the others leave. */
const WIDTHS = { text: 'w-full min-w-44', number: '', day: 'min-w-40', shown: 'text-right' } as const;

/**
 * A list of records that are edited side by side, such as the lines of a bill; its rows are changed in place:
 *
 *   <mv-rows-field label="Conceptos" add="Agregar concepto" [rows]="form.items" [columns]="columnas" [blank]="{ cantidad: 1 }" />
 */
@Component({
  selector: 'mv-rows-field',
  imports: [Button, DayField, FormsModule, RowAction, Select, TypedField],
  template: `
    <!-- With nothing in it to write, it is scrolled as a whole. -->
    <div
      class="relative overflow-x-auto"
      [attr.tabindex]="fixed() ? 0 : null"
      [attr.role]="fixed() ? 'region' : null"
      [attr.aria-label]="fixed() ? label() : null"
    >
      <table class="w-full" [style.min-width]="minWidth()" [attr.aria-label]="label()">
        <thead>
          <tr class="text-left text-xs text-surface-500 dark:text-surface-400">
            @for (column of columns(); track column.field) {
              <th class="pr-2 pb-1 font-medium {{ column.as ? WIDTHS[column.as] : '' }}">
                {{ column.label }}
              </th>
            }
            @if (!fixed()) {
              <th class="w-10"><span class="sr-only">Quitar</span></th>
            }
          </tr>
        </thead>
        <tbody>
          @for (row of list(); track $index) {
            <tr>
              @for (column of columns(); track column.field) {
                <td class="py-1 pr-2 {{ column.as === 'text' || column.options ? 'whole' : '' }}" [attr.data-label]="column.label">
                  @if (column.options) {
                    <p-select
                      optionLabel="label"
                      optionValue="value"
                      [ariaLabel]="column.label"
                      [options]="column.options"
                      [fluid]="true"
                      [style.min-width]="room(column)"
                      [disabled]="fixed()"
                      [(ngModel)]="row[column.field]"
                    />
                  } @else if (column.as === 'day') {
                    <mv-day-field as="day" [ariaLabel]="column.label" [disabled]="fixed()" [(ngModel)]="row[column.field]" />
                  } @else if (column.as === 'shown') {
                    <div class="tabular text-right whitespace-nowrap">{{ column.show?.(row[column.field]) }}</div>
                  } @else if (column.as === 'text') {
                    <!-- The kit's directive would check this whole list for every field that is made. -->
                    <input
                      class="p-inputtext w-full"
                      autocomplete="off"
                      [style.min-width]="room(column)"
                      [placeholder]="column.placeholder ?? column.label"
                      [attr.aria-label]="column.label"
                      [disabled]="fixed()"
                      [(ngModel)]="row[column.field]"
                    />
                  } @else {
                    <input
                      mvTyped
                      class="p-inputtext w-full"
                      [style.min-width]="room(column)"
                      [placeholder]="column.placeholder ?? column.label"
                      [attr.aria-label]="column.label"
                      [disabled]="fixed()"
                      [(ngModel)]="row[column.field]"
                    />
                  }
                </td>
              }
              @if (!fixed()) {
                <td class="remove"><button mvRowAction="pi-times" title="Quitar" danger (click)="remove(row)"></button></td>
              }
            </tr>
          }
        </tbody>
      </table>
    </div>
    @if (!fixed()) {
      <p-button class="mt-1 inline-block" icon="pi pi-plus" size="small" [label]="add()" [text]="true" (onClick)="append()" />
    }
  `,
  styles: `
    /* Side by side the amounts would be out of sight on a phone: there they stand in pairs below their text. */
    @media (width < 40rem) {
      table,
      tbody {
        display: block;
        min-width: 0 !important;
      }

      thead {
        display: none;
      }

      tr {
        display: grid;
        grid-template-columns: repeat(2, minmax(0, 1fr));
        gap: 0.5rem;
        position: relative;
        padding: 0.5rem 0 0.75rem;
      }

      tr + tr {
        border-top: 1px solid var(--p-content-border-color);
      }

      td {
        padding: 0;
      }

      td > * {
        min-width: 0 !important;
        text-align: left;
      }

      td::before {
        content: attr(data-label);
        display: block;
        font-size: 0.75rem;
        color: var(--p-text-muted-color);
      }

      .whole {
        grid-column: 1 / -1;
      }

      tr:has(> .remove) > :first-child {
        padding-right: 2.75rem;
      }

      .remove {
        position: absolute;
        top: 1.75rem;
        right: 0;
      }
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowsField {
  readonly label = input.required<string>();
  /** Says the button that adds a row. */
  readonly add = input.required<string>();
  /**
   * Must be an array that may be changed, although the type says readonly: rows are pushed to it
   * and spliced out of it.
   */
  readonly rows = input.required<readonly object[]>();
  /**
   * Columns are tracked by `field`, so no two should name the same one.
   */
  readonly columns = input.required<readonly RowsColumn[]>();
  /** What a new row starts with. */
  readonly blank = input<object>({});
  /** Nothing can be changed. */
  readonly fixed = input(false);
  /**
   * Below this width the box around the table scrolls sideways; the styles for narrow screens
   * override it.
   */
  readonly minWidth = input('34rem');

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * A template sees only members of its class, not constants of the module.
   */
  protected readonly WIDTHS = WIDTHS;

  /** So much that what stands in the column is seen to its last letter, but for long texts. */
  protected room({ field, options, placeholder }: RowsColumn): string {
    // A select has to fit any of its options, so the rows don't matter there. Otherwise the
    // placeholder and the texts of all rows count, which gives every cell of a column the same
    // width. The fallback on `label` is not measured.
    const texts = options?.map(({ label }) => label) ?? [placeholder ?? '', ...this.list().map((row) => textOf(row[field]))];
    // The 3 is a floor, and also the result when `options` is an empty list.
    const longest = Math.max(3, ...texts.map(({ length }) => length));
    // Letters count up to 24, plus room for the padding and, in a select, its arrow. Options of
    // two letters give calc(3ch + 4rem); a text of 30 letters gives calc(24ch + 2rem).
    return `calc(${Math.min(longest, 24)}ch + ${options ? 4 : 2}rem)`;
  }

  /**
   * The parent's own array under a type that can be written to, not a copy. As its identity stays
   * the same, the `rows` signal announces no change; the redraw after adding or removing comes
   * from the click in this template. A push from outside would not cause one by itself.
   */
  protected list(): Row[] {
    return this.rows() as Row[];
  }

  protected append(): void {
    // The copy keeps new rows from sharing one object, so typing in one doesn't change the next.
    // It is shallow: an object or list inside `blank` would still be shared between them.
    this.list().push({ ...this.blank() });
    // Once it is drawn, one writes on there.
    setTimeout(() => {
      // Searches only within this field, so a page may hold several. A row without any input
      // leaves the focus where it was.
      this.host.querySelector<HTMLElement>('tbody tr:last-child input')?.focus();
    });
  }

  /**
   * Expects the object from the list itself, as the template passes it: `indexOf` compares
   * identity, and for a copy its -1 would make `splice` take out the last row.
   */
  protected remove(row: Row): void {
    this.list().splice(this.list().indexOf(row), 1);
  }
}
