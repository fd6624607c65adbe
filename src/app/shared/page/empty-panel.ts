import { booleanAttribute, ChangeDetectionStrategy, Component, input } from '@angular/core';

/** "Nothing there", said only after an answer said so. Its content is the way on, if there is one. */
@Component({
  selector: 'mv-empty-panel',
  template: `
    <div class="grid justify-items-center gap-1 px-6 py-10 text-center">
      <i class="pi {{ icon() }} mb-2 text-2xl text-surface-400 dark:text-surface-500" aria-hidden="true"></i>
      <p class="font-medium text-surface-700 dark:text-surface-200">{{ text() }}</p>
      @if (help()) {
        <p class="text-sm text-surface-500 dark:text-surface-400">{{ help() }}</p>
      }
      <ng-content />
    </div>
  `,
  host: { '[class]': "boxed() ? 'block rounded-xl border-2 border-dashed border-surface-200 dark:border-surface-700' : ''" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyPanel {
  readonly text = input.required<string>();
  readonly help = input('');
  readonly icon = input('pi-inbox');
  /** With a frame of its own, where no table or card is around it. */
  readonly boxed = input(false, { transform: booleanAttribute });
}
