/*
 * Draws label and value pairs as a definition list, in two columns or, on wider screens, four.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The facts of a copy or a validation, each in its box. */
@Component({
  selector: 'mv-cajas',
  template: `
    <dl class="grid grid-cols-2 gap-3 sm:grid-cols-4">
      @for (caja of cajas(); track caja[0]) {
        <div class="min-w-0 rounded-lg bg-surface-50 px-3 py-2 dark:bg-surface-800">
          <dt class="text-xs text-surface-600 dark:text-surface-300">{{ caja[0] }}</dt>
          <dd class="tabular font-medium break-words">{{ caja[1] }}</dd>
        </div>
      }
    </dl>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Cajas {
  /**
   * The label is the track key, so labels within one list should differ. With OnPush, changed
   * facts have to arrive as a new array.
   */
  readonly cajas = input.required<readonly (readonly [label: string, value: string])[]>();
}
