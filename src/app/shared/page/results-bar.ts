import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** How many rows a list found, the way back from its filters, and what can be done with them all. */
@Component({
  selector: 'mv-results-bar',
  template: `
    <div
      class="flex min-h-11 flex-wrap items-center gap-x-3 gap-y-1 border-y border-surface-200 px-4 py-1.5 text-sm text-surface-500 dark:border-surface-800 dark:text-surface-400"
    >
      @if (count()) {
        <span
          role="status"
          class="tabular rounded-full bg-amber-100 px-2.5 py-0.5 font-medium whitespace-nowrap text-amber-900 dark:bg-amber-400/20 dark:text-amber-200"
          >{{ count() }}</span
        >
      }
      @if (filtered()) {
        <span class="whitespace-nowrap">con filtros aplicados</span>
        <button type="button" class="font-medium whitespace-nowrap text-primary hover:underline" (click)="clear.emit()">
          Limpiar filtros
        </button>
      }
      <span class="flex-1"></span>
      <ng-content />
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResultsBar {
  /** "286 empleados"; empty until the answer is here. */
  readonly count = input.required<string>();
  readonly filtered = input(false);
  readonly clear = output();
}
