/*
 * Draws a pulsing skeleton of as many lines as `rows` says, six by default, and names itself
 * "Cargando" to screen readers through its status role and label.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** Grey bars where rows will be. */
@Component({
  selector: 'mv-placeholder',
  template: `
    <div class="animate-pulse space-y-4 p-4" role="status" aria-label="Cargando">
      @for (row of list(); track row) {
        <div class="flex items-center gap-3">
          <span class="size-9 shrink-0 rounded-full bg-surface-100 dark:bg-surface-800"></span>
          <span class="h-3 flex-[3] rounded bg-surface-100 dark:bg-surface-800"></span>
          <span class="h-3 flex-[2] rounded bg-surface-100 dark:bg-surface-800"></span>
          <span class="hidden h-3 flex-1 rounded bg-surface-100 sm:block dark:bg-surface-800"></span>
        </div>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Placeholder {
  readonly rows = input(6);
  /**
   * Turns the count into indices for the loop to walk and track by: 3 gives 0, 1, 2, and 0 draws
   * no bars.
   */
  protected readonly list = computed(() => Array.from({ length: this.rows() }, (_, index) => index));
}
