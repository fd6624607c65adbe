/*
 * Draws three numbered circles joined by two lines, all derived from one number. Circles below it
 * are ticked, the equal one is marked as current for screen readers too, and those above stay
 * grey.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** How far the sign-in has come. */
@Component({
  selector: 'mv-step-dots',
  template: `
    <ol class="flex items-center gap-2.5" aria-label="Paso {{ step() }} de 3">
      @for (dot of [1, 2, 3]; track dot) {
        <li
          class="grid size-7 place-items-center rounded-full text-xs font-semibold transition-colors duration-300 {{
            dot < step()
              ? 'bg-verde text-white'
              : dot === step()
                ? 'bg-primary text-primary-contrast'
                : 'bg-surface-100 text-surface-500 dark:bg-surface-800 dark:text-surface-400'
          }}"
          [attr.aria-current]="dot === step() ? 'step' : null"
        >
          @if (dot < step()) {
            <i class="pi pi-check text-[.65rem]" role="img" aria-label="Listo"></i>
          } @else {
            {{ dot }}
          }
        </li>
        @if (dot < 3) {
          <li
            aria-hidden="true"
            class="h-0.5 w-10 rounded transition-colors duration-300 {{ dot < step() ? 'bg-verde' : 'bg-surface-200 dark:bg-surface-700' }}"
          ></li>
        }
      }
    </ol>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StepDots {
  /**
   * Expected from 1 to 3. With 2, the first circle and the line after it are green, the second is
   * highlighted, and the second line and third circle are grey.
   */
  readonly step = input.required<number>();
}
