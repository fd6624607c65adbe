/*
 * Turns a record of counts into coloured chips, in the order of SEVERIDADES. The chips signal
 * follows the input, and the template falls back to a green 0, or to nothing, when no chip is
 * left.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { Hallazgos, SEVERIDADES } from './analisis';

/**
 * The titles must differ from one another, as the template tracks the chips by them.
 */
const CHIPS = {
  criticos: ['Críticos', 'bg-[#7f1d1d] text-white'],
  altos: ['Altos', 'bg-[#fee2e2] text-[#b91c1c]'],
  medios: ['Medios', 'bg-[#fef3c7] text-[#92400e]'],
  bajos: ['Bajos', 'bg-[#dbeafe] text-[#1e40af]'],
  informativos: ['Informativos', 'bg-[#f1f5f9] text-[#475569]'],
} as const;

/** How many findings there are of each severity; those without any are left out. */
@Component({
  selector: 'mv-hallazgos-chips',
  template: `
    @for (chip of chips(); track chip.title) {
      <span class="tabular min-w-6 rounded-full px-2 py-0.5 text-center text-xs font-semibold {{ chip.colours }}" [title]="chip.title">
        {{ chip.count }}<span class="sr-only"> {{ chip.title.toLowerCase() }}</span>
      </span>
    } @empty {
      @if (zero()) {
        <span class="min-w-6 rounded-full bg-[#dcfce7] px-2 py-0.5 text-center text-xs font-semibold text-[#166534]">0</span>
      }
    }
  `,
  host: { class: 'inline-flex flex-wrap gap-1' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HallazgosChips {
  readonly hallazgos = input.required<Hallazgos | null | undefined>();
  /** Says it in green where there are none. */
  readonly zero = input(false);

  protected readonly chips = computed(() =>
    SEVERIDADES.flatMap((severidad) => {
      // A missing record or severity counts as zero, and zero yields an empty array, which flatMap
      // drops: { criticos: 2, medios: 0, informativos: 1 } gives two chips.
      const count = this.hallazgos()?.[severidad] ?? 0;
      const [title, colours] = CHIPS[severidad];
      return count ? [{ count, title, colours }] : [];
    }),
  );
}
