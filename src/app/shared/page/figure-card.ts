import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { groupedNumber } from '@core/names/words';

export type FigureTone = 'marca' | 'oro' | 'verde' | 'rojo';

const EDGES: Readonly<Record<FigureTone, string>> = {
  marca: 'bg-marca dark:bg-primary-400',
  oro: 'bg-oro',
  verde: 'bg-verde',
  rojo: 'bg-rojo',
};

/** One figure of a page: what it counts, the number, and a word on it. Nothing stands there before the answer. */
@Component({
  selector: 'mv-figure-card',
  template: `
    <div class="card relative h-full overflow-hidden px-5 py-4">
      <span class="absolute inset-y-0 left-0 w-1 {{ edge() }}"></span>
      <div class="text-xs font-medium text-surface-500 dark:text-surface-400">{{ label() }}</div>
      <div class="tabular text-[1.7rem] leading-9 font-semibold text-surface-900 dark:text-surface-0">{{ shown() }}</div>
      <div class="text-xs text-surface-500 dark:text-surface-400">{{ help() }}</div>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FigureCard {
  readonly label = input.required<string>();
  readonly value = input.required<number | string | null | undefined>();
  readonly help = input('');
  readonly tone = input<FigureTone>('marca');

  protected readonly edge = computed(() => EDGES[this.tone()]);
  protected readonly shown = computed(() => {
    const value = this.value();
    return typeof value === 'number' ? groupedNumber(value) : (value ?? '—');
  });
}
