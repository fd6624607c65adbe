import { Directive, DoCheck, inject } from '@angular/core';
import { GoneOn } from '@core/lists/gone-on';
import { FOCUSABLE } from '@core/lost-focus';
import { Dialog } from 'primeng/dialog';
import { Leave } from './leave';

/** How every dialog treats whoever is quick with keyboard and mouse. */
// eslint-disable-next-line @angular-eslint/directive-selector -- it belongs to the kit's own element
@Directive({ selector: 'p-dialog' })
export class QuickHands implements DoCheck {
  private readonly dialog = inject(Dialog);
  private readonly goneOn = inject(GoneOn);
  private wasVisible = false;

  constructor() {
    // The kit would set the focus some time after the opening, into whatever is being typed.
    this.dialog.focusOnShow = false;
    this.dialog.onShow.subscribe(() => {
      const dialog = this.dialog.container();
      if (dialog && !dialog.contains(document.activeElement)) this.focusFirst(dialog);
    });
  }

  /** While it fades out, it takes no more presses: the second half of a double click would save once more. */
  ngDoCheck(): void {
    const { visible } = this.dialog;
    if (visible && !this.wasVisible) this.goneOn.steps++;
    this.wasVisible = visible;
    const dialog = this.dialog.container();
    if (dialog) dialog.inert = !visible;
  }

  /** The first field, or else a button below the fields, or else the cross. */
  private focusFirst(dialog: HTMLElement): void {
    for (const part of ['.p-dialog-content', '.p-dialog-footer', '.p-dialog-header']) {
      for (const element of dialog.querySelectorAll<HTMLElement>(`:scope > ${part} :is(${FOCUSABLE})`)) {
        // What isn't shown doesn't take it.
        element.focus();
        if (document.activeElement === element) return;
      }
    }
  }
}

/** The kit's dialog, as all of ours are: `imports: [DIALOG]`. */
export const DIALOG = [Dialog, Leave, QuickHands] as const;

// Where the compiler looks for it.
export { Dialog, Leave };
