/*
 * Renders labelled values as a description list, with a muted placeholder wherever a value is
 * null, undefined or an empty string.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** A caption, its value, and what stands there without one. */
export type DatoUn = readonly [label: string, value: string | null | undefined, none?: string];

@Component({
  selector: 'mv-lista-datos',
  template: `
    <dl>
      @for (dato of datos(); track dato[0]) {
        <div class="flex justify-between gap-4 border-b border-dashed border-surface-200 py-2 dark:border-surface-800">
          <dt class="shrink-0 text-surface-500 dark:text-surface-400">{{ dato[0] }}</dt>
          <dd class="min-w-0 text-right font-medium wrap-anywhere">
            @if (dato[1]; as text) {
              {{ text }}
            } @else {
              <span class="font-normal text-surface-500 italic dark:text-surface-400">{{ dato[2] ?? '—' }}</span>
            }
          </dd>
        </div>
      }
    </dl>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListaDatos {
  /**
   * Rows are tracked by their label, so labels have to differ within one list. The dash appears
   * only if a row has no third entry.
   */
  readonly datos = input.required<readonly DatoUn[]>();
}
