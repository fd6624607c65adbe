/*
 * Draws the numbers 1 to 5 as buttons and reports the one that is pressed. It keeps no choice of
 * its own: the mark moves only when the parent passes another chosen, so a press that the parent
 * ignores changes nothing.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** Five round buttons, of which one is chosen. */
@Component({
  selector: 'mv-escala',
  template: `
    <div role="group" class="flex gap-1.5" [attr.aria-label]="label()">
      @for (valor of [1, 2, 3, 4, 5]; track valor) {
        <button
          type="button"
          class="tabular grid size-8 shrink-0 place-items-center rounded-full border text-sm font-semibold enabled:cursor-pointer disabled:opacity-70 {{
            valor === chosen()
              ? 'border-marca bg-marca text-white dark:border-surface-400'
              : 'border-surface-300 text-surface-600 enabled:hover:border-primary enabled:hover:text-primary dark:border-surface-600 dark:text-surface-300'
          }}"
          [disabled]="disabled()"
          [attr.aria-pressed]="valor === chosen()"
          (click)="pressed.emit(valor)"
        >
          {{ valor }}
        </button>
      }
    </div>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Escala {
  /**
   * Read out as the name of the group but not drawn; a visible caption is up to the parent.
   */
  readonly label = input.required<string>();
  /**
   * With null or undefined no button is marked.
   */
  readonly chosen = input<number | null | undefined>();
  /**
   * Disables the buttons themselves, so pressed doesn't emit either.
   */
  readonly disabled = input(false);
  /** Also of the one that is chosen. */
  readonly pressed = output<number>();
}
