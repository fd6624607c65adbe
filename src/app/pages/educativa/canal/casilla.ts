/*
 * Wraps a native checkbox in a label, so that a press anywhere on the card toggles it. The
 * parent's value comes in through the checked model, and the box's change event writes the new one
 * back the same way.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';

/**
 * Whole class names, because Tailwind finds classes by scanning the source text and would miss
 * names put together at run time. The has-checked variants follow the box itself, with no extra
 * state.
 */
const TONES = {
  rojo: 'has-checked:border-red-500 has-checked:bg-red-50 dark:has-checked:bg-red-400/10',
  ambar: 'has-checked:border-amber-500 has-checked:bg-amber-50 dark:has-checked:bg-amber-400/10',
  azul: 'has-checked:border-primary has-checked:bg-primary/5',
} as const;

/** A box to tick, as large as a thumb needs it: `<mv-casilla label="Está pasando ahora mismo" help="…" tone="rojo" [(checked)]="…" />` */
@Component({
  selector: 'mv-casilla',
  template: `
    <label
      class="flex cursor-pointer items-start gap-3 rounded-xl border border-surface-300 px-4 py-3 transition-colors has-disabled:cursor-default has-disabled:opacity-50 has-focus-visible:ring-3 has-focus-visible:ring-primary/30 dark:border-surface-600 {{
        TONES[tone()]
      }}"
    >
      <input
        #box
        type="checkbox"
        autocomplete="off"
        class="mt-0.5 outline-none!"
        [checked]="checked()"
        [disabled]="disabled()"
        (change)="checked.set(box.checked)"
      />
      <span class="min-w-0">
        <span class="block font-medium">{{ label() }}</span>
        <span class="block text-sm text-surface-600 dark:text-surface-300">{{ help() }}<ng-content /></span>
      </span>
    </label>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Casilla {
  readonly label = input.required<string>();
  readonly help = input('');
  readonly tone = input<keyof typeof TONES>('azul');
  readonly disabled = input(false);
  readonly checked = model(false);

  /**
   * The template reaches the members of its class, not the constants of the module.
   */
  protected readonly TONES = TONES;
}
