import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** A caption and its value, for sheets that are only read. */
@Component({
  // A list of such pairs holds nothing but `div`s.
  selector: 'div[mv-dato]',
  template: `
    <dt class="shrink-0 text-surface-500 dark:text-surface-400">{{ label() }}</dt>
    <dd class="tabular min-w-0 text-right font-medium" [class.capitalize]="caps()">
      @if (value(); as text) {
        {{ text }}
      } @else {
        <span class="font-normal text-surface-500 italic dark:text-surface-400">{{ none() }}</span>
      }
    </dd>
  `,
  host: { class: 'flex justify-between gap-4 border-b border-dashed border-surface-200 py-2 dark:border-surface-800' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Dato {
  readonly label = input.required<string>();
  readonly value = input<string | number | null | undefined>();
  readonly none = input('—');
  /** Each word with a capital, as it is shown. */
  readonly caps = input(false);
}
