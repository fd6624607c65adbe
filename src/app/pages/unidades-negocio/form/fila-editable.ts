/*
 * Draws the frame of one editable row: a badge for being in force, a title, a count of attachments
 * and two buttons. It keeps no state of its own; the parent passes in whether the row is open and
 * changes that when `alternar` fires. Content marked `linea` is placed in the header line, and the
 * rest, such as the editor, below it.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { RowAction } from '@shared/page/row-action';

/** A contract or a study of a site: one line, which opens its editor. What is no longer in force is greyed. */
@Component({
  selector: 'mv-un-fila-editable',
  imports: [RowAction],
  template: `
    <div class="flex flex-wrap items-center gap-3">
      <span
        class="rounded-md px-2 py-0.5 text-xs font-semibold {{
          vigente()
            ? 'bg-green-100 text-green-800 dark:bg-green-400/15 dark:text-green-300'
            : 'bg-surface-200 text-surface-700 dark:bg-surface-700 dark:text-surface-200'
        }}"
        >{{ vigente() ? 'Vigente' : vencida() }}</span
      >
      <span class="tabular font-medium">{{ titulo() }}</span>
      <ng-content select="[linea]" />
      @if (archivos()) {
        <span class="text-sm text-surface-500 dark:text-surface-400" [title]="archivos() + ' archivos'">
          <i class="pi pi-paperclip mr-1 text-xs" aria-hidden="true"></i>{{ archivos() }}
        </span>
      }
      <span class="ml-auto flex">
        <button
          [mvRowAction]="abierta() ? 'pi-chevron-up' : 'pi-pencil'"
          [title]="abierta() ? 'Cerrar edición' : 'Editar ' + que()"
          (click)="alternar.emit()"
        ></button>
        <button mvRowAction="pi-trash" danger [title]="'Eliminar ' + que()" (click)="eliminar.emit()"></button>
      </span>
    </div>
    <ng-content />
  `,
  host: {
    class: 'mb-3 block rounded-xl border border-surface-200 p-4 dark:border-surface-800',
    '[class]': "vigente() ? '' : 'bg-surface-50 dark:bg-surface-800/40'",
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilaEditable {
  /** "contrato" or "estudio". */
  readonly que = input.required<string>();
  readonly titulo = input.required<string>();
  /**
   * Chooses the badge and its colours, and greys the whole row when false.
   */
  readonly vigente = input.required<boolean>();
  /** What it is called when it is no longer in force. */
  readonly vencida = input.required<string>();
  /**
   * Zero hides the paperclip along with the number.
   */
  readonly archivos = input(0);
  /**
   * Changes just the icon and title of the button: showing the editor is up to the parent. The
   * bare attribute counts as true.
   */
  readonly abierta = input(false, { transform: booleanAttribute });
  readonly alternar = output();
  /**
   * A request and no more: the parent asks for confirmation and removes the row.
   */
  readonly eliminar = output();
}
