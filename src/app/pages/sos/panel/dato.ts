import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** A label and what it says; what is missing is dimmed. Other content, such as a state, takes the value's place. */
@Component({
  // A list of such pairs holds nothing but `div`s.
  selector: 'div[mv-dato-sos]',
  template: `
    <dt class="text-xs text-surface-500 dark:text-surface-400">{{ label() }}</dt>
    <dd class="min-w-0 break-words">
      <ng-content>
        @if (value()) {
          @if (link()) {
            <a class="text-primary underline-offset-2 hover:underline" [href]="link() + value()">{{ value() }}</a>
          } @else {
            {{ value() }}
          }
        } @else {
          <span class="text-surface-500 dark:text-surface-400">{{ empty() }}</span>
        }
      </ng-content>
    </dd>
  `,
  host: { class: 'grid grid-cols-[6.25rem_minmax(0,1fr)] items-baseline gap-2 py-1' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DatoSos {
  readonly label = input.required<string>();
  readonly value = input<string | null | undefined>('');
  readonly empty = input('—');
  /** `tel:` or `mailto:` */
  readonly link = input('');
}
