/*
 * Two presentational pieces for the dashboard's figures: a card with a title, a large number and
 * projected content, and a labelled count with a proportional bar that can be placed in it.
 * Neither computes anything; the number and the percentage arrive ready from the parent.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** One of the company's figures, or a dash where the answer lacks it; what lies below it is content. */
@Component({
  selector: 'mv-cifra',
  template: `
    <div class="card flex h-full flex-col px-4 py-4 sm:px-5">
      <h2 class="text-xs font-medium text-surface-500 dark:text-surface-400">{{ title() }}</h2>
      <p class="mt-1 flex flex-wrap items-baseline gap-x-2">
        <span class="tabular text-[1.7rem] leading-9 font-semibold text-surface-900 dark:text-surface-0">{{ value() ?? '—' }}</span>
        <span class="text-xs text-surface-500 dark:text-surface-400">{{ help() }}</span>
      </p>
      <div class="mt-3 space-y-2.5 text-xs text-surface-600 dark:text-surface-300"><ng-content /></div>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Cifra {
  readonly title = input.required<string>();
  /**
   * Required, yet undefined is allowed: the parent must bind it even when the answer has no
   * figure. Only null and undefined become the dash; a 0 is shown as 0.
   */
  readonly value = input.required<number | undefined>();
  readonly help = input.required<string>();
}

/** A share of a figure: its name, its count, and how much of the whole it is. */
@Component({
  selector: 'mv-parte',
  template: `
    <div class="flex items-center gap-2">
      @if (dot()) {
        <span class="size-2 rounded-full {{ colour() }}"></span>
      }
      <span class="flex-1">{{ label() }}</span>
      <span class="tabular font-medium text-surface-800 dark:text-surface-100">{{ count() ?? '—' }}</span>
    </div>
    <div class="mt-1 h-1 overflow-hidden rounded-full bg-surface-100 dark:bg-surface-800">
      <div
        class="h-full rounded-full transition-[width] duration-500 motion-reduce:transition-none {{ colour() }}"
        [style.width.%]="percent()"
      ></div>
    </div>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Parte {
  readonly label = input.required<string>();
  readonly count = input.required<number | undefined>();
  /**
   * Used directly as the bar's width, so it runs from 0 to 100, not from 0 to 1. Anything above
   * 100 is clipped by the track.
   */
  readonly percent = input.required<number>();
  /**
   * A background class, shared by the bar and the optional dot.
   */
  readonly colour = input('bg-primary');
  readonly dot = input(false);
}
