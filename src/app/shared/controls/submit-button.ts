/*
 * Styles a native button as the full-width submit button of a form, with its words projected and a
 * spinner or an icon after them.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The one main action of a form before the frame, which loads without the kit. */
@Component({
  selector: 'button[mv-submit]',
  template: `
    <ng-content />
    @if (busy()) {
      <span class="size-4 animate-spin rounded-full border-2 border-current border-t-transparent" aria-hidden="true"></span>
    } @else if (icon()) {
      <i class="pi {{ icon() }} text-sm transition-transform group-hover:translate-x-0.5" aria-hidden="true"></i>
    }
  `,
  host: {
    type: 'submit',
    class:
      'group flex h-11 w-full cursor-pointer items-center justify-center gap-2 rounded-lg bg-primary font-semibold text-primary-contrast transition-colors outline-offset-2 hover:bg-primary-emphasis focus-visible:outline-2 focus-visible:outline-primary disabled:cursor-default disabled:opacity-60',
    '[attr.aria-busy]': 'busy()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SubmitButton {
  /**
   * Replaces the icon with the spinner and sets `aria-busy`. It doesn't disable the button:
   * `disabled` is set separately by whoever uses it.
   */
  readonly busy = input(false);
  /**
   * Class that follows `pi`, such as `pi-check`; empty shows no icon.
   */
  readonly icon = input('');
}
