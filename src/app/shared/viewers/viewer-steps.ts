/*
 * Draws two arrow buttons and reports which was pressed, without moving anything itself. The
 * parent owns the position: it changes the index in answer to an event, and the new index comes
 * back as an input that decides which arrow is disabled.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** The arrows over a viewer's stage, to what stands before and after. */
@Component({
  selector: 'mv-viewer-steps',
  template: `
    <button
      type="button"
      class="mv-viewer-step left-4"
      title="Anterior"
      [class]="size()"
      [attr.aria-label]="what() + ' anterior'"
      [disabled]="index() === 0"
      (click)="previous.emit()"
    >
      <i class="pi pi-chevron-left" aria-hidden="true"></i>
    </button>
    <button
      type="button"
      class="mv-viewer-step right-4"
      title="Siguiente"
      [class]="size()"
      [attr.aria-label]="what() + ' siguiente'"
      [disabled]="index() === count() - 1"
      (click)="following.emit()"
    >
      <i class="pi pi-chevron-right" aria-hidden="true"></i>
    </button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ViewerSteps {
  /**
   * Counts from 0: at 0 the left arrow is disabled, and with a count of 3 the right one is at 2.
   */
  readonly index = input.required<number>();
  readonly count = input.required<number>();
  /** "Imagen" or "Video". */
  readonly what = input.required<string>();
  /**
   * A class added to both buttons, next to their fixed ones.
   */
  readonly size = input('size-[48px]');
  readonly previous = output();
  readonly following = output();
}
