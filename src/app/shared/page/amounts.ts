import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** One amount, already written, and what it is. */
export interface Amount {
  label: string;
  valor: string;
  /** Classes for one that wants attention. */
  color?: string;
}

/** The amounts of a page above their names. However long, each stays on one line: it follows the width of its card. */
@Component({
  selector: 'mv-amounts',
  template: `
    <ul class="figures">
      @for (amount of of(); track amount.label) {
        <li class="card @container px-4 py-4">
          <strong
            class="tabular block text-[clamp(0.85rem,10.5cqi,1.25rem)]/7 font-semibold whitespace-nowrap {{
              amount.color || 'text-surface-900 dark:text-surface-0'
            }}"
            >{{ amount.valor }}</strong
          >
          <span class="text-xs text-surface-500 dark:text-surface-400">{{ amount.label }}</span>
        </li>
      }
    </ul>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Amounts {
  readonly of = input.required<readonly Amount[]>();
}
