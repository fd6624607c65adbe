import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';

/** Who or what a row is about: its picture, initials or icon, its name, and one line below it. */
@Component({
  selector: 'mv-identity',
  template: `
    @if (gone() ? '' : picture(); as address) {
      <img [src]="address" alt="" loading="lazy" class="size-9 shrink-0 rounded-full object-cover" (error)="gone.set(true)" />
    } @else {
      <span
        aria-hidden="true"
        class="grid size-9 shrink-0 place-items-center rounded-full bg-surface-100 text-xs font-semibold text-surface-600 dark:bg-surface-800 dark:text-surface-300"
      >
        @if (icon()) {
          <i class="pi {{ icon() }}"></i>
        } @else {
          {{ initials() }}
        }
      </span>
    }
    <span class="min-w-0">
      <span class="block truncate font-medium text-surface-900 dark:text-surface-0" [title]="name()">{{ name() }}</span>
      @if (line()) {
        <span class="tabular block truncate text-xs text-surface-500 dark:text-surface-400">{{ line() }}</span>
      }
    </span>
  `,
  host: { class: 'flex max-w-80 items-center gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Identity {
  readonly name = input.required<string>();
  readonly line = input('');
  readonly picture = input<string | null | undefined>('');
  readonly initials = input('');
  readonly icon = input('');

  /** The picture's file can't be had: initials or icon take its place. */
  protected readonly gone = linkedSignal({ source: this.picture, computation: () => false });
}
