/*
 * Draws grey blocks in the shape of the home screen. It takes no input and loads nothing: fixed
 * arrays of numbers drive the loops of the template, and what counts is their length. The outer
 * element has the role of a status with a label, so that assistive technology has words for what
 * is otherwise only coloured boxes.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';

const times = (count: number): number[] => Array.from({ length: count }, (_, index) => index);

/** The home screen before its first answer: the same layout in grey. */
@Component({
  selector: 'mv-dashboard-placeholder',
  template: `
    <div class="animate-pulse space-y-5" role="status" aria-label="Cargando">
      <div class="rounded-xl bg-surface-200 px-5 py-5 sm:px-7 sm:py-6 dark:bg-surface-800">
        <div class="h-6 w-64 max-w-full rounded bg-surface-0/60 dark:bg-surface-700"></div>
        <div class="mt-3 h-3 w-80 max-w-full rounded bg-surface-0/60 dark:bg-surface-700"></div>
        <div class="mt-6 grid grid-cols-2 gap-3 min-[900px]:grid-cols-4">
          @for (tile of tiles; track tile) {
            <div class="h-16 rounded-lg bg-surface-0/60 dark:bg-surface-700"></div>
          }
        </div>
      </div>
      <div class="grid grid-cols-2 gap-3 min-[1100px]:grid-cols-4">
        @for (card of cards; track card) {
          <div class="card h-40 space-y-4 p-5">
            <div class="h-3 w-1/2 rounded bg-surface-100 dark:bg-surface-800"></div>
            <div class="h-7 w-1/3 rounded bg-surface-100 dark:bg-surface-800"></div>
            <div class="h-2 rounded bg-surface-100 dark:bg-surface-800"></div>
            <div class="h-2 rounded bg-surface-100 dark:bg-surface-800"></div>
          </div>
        }
      </div>
      <div class="card h-[26rem] p-5"><div class="h-full rounded bg-surface-100 dark:bg-surface-800"></div></div>
      <div class="grid grid-cols-1 gap-5 min-[800px]:grid-cols-2">
        @for (list of tiles; track list) {
          <div class="card space-y-5 p-5">
            @for (row of rows; track row) {
              <div class="flex items-center gap-3">
                <span class="size-9 rounded-full bg-surface-100 dark:bg-surface-800"></span>
                <span class="h-3 flex-1 rounded bg-surface-100 dark:bg-surface-800"></span>
                <span class="h-3 w-16 rounded bg-surface-100 dark:bg-surface-800"></span>
              </div>
            }
          </div>
        }
      </div>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardPlaceholder {
  /**
   * Used twice, for the tiles in the heading and for the list cards at the bottom, so another
   * count changes both.
   */
  protected readonly tiles = times(4);
  /**
   * Eight cards fill two rows of four from 1100px on, and four rows of two below that.
   */
  protected readonly cards = times(8);
  protected readonly rows = times(5);
}
