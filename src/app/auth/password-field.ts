/*
 * Wraps a text input with a button that switches it between hidden and readable. Typing writes to
 * a two-way value, which the input shows in turn, so the parent and the field stay in step. The
 * switch changes only the input's type and leaves the value alone.
 */
import { ChangeDetectionStrategy, Component, input, model, signal } from '@angular/core';
import { TextField } from './text-field';

/** A password, hidden until the person asks to see it. */
@Component({
  selector: 'mv-password-field',
  imports: [TextField],
  template: `
    <input
      mvField
      class="pr-12"
      [id]="inputId()"
      [name]="inputId()"
      [type]="seen() ? 'text' : 'password'"
      [attr.autocomplete]="autocomplete()"
      [attr.aria-invalid]="error() ? true : null"
      [attr.aria-describedby]="error() ? inputId() + '-error' : null"
      [placeholder]="placeholder()"
      [value]="value()"
      (input)="value.set($any($event.target).value)"
      autocapitalize="none"
      spellcheck="false"
    />
    <button
      type="button"
      class="absolute top-0 right-0 grid size-11 cursor-pointer place-items-center rounded-lg text-surface-500 outline-offset-[-3px] hover:text-surface-800 focus-visible:outline-2 focus-visible:outline-primary dark:text-surface-400 dark:hover:text-surface-100"
      [attr.aria-label]="seen() ? 'Ocultar la contraseña' : 'Mostrar la contraseña'"
      [attr.aria-controls]="inputId()"
      (click)="seen.set(!seen())"
    >
      <i class="pi {{ seen() ? 'pi-eye-slash' : 'pi-eye' }}" aria-hidden="true"></i>
    </button>
    @if (error()) {
      <p [id]="inputId() + '-error'" class="mt-1.5 text-sm text-red-600 dark:text-red-400">{{ error() }}</p>
    }
  `,
  host: { class: 'relative block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordField {
  /**
   * Also the input's name and the stem of the error's id: "clave" gives "clave-error". It must
   * therefore be unique on the page.
   */
  readonly inputId = input.required<string>();
  readonly placeholder = input('');
  readonly autocomplete = input<'current-password' | 'new-password'>('current-password');
  /**
   * Null and an empty text both mean no error: no paragraph, and no ARIA attributes pointing to
   * it.
   */
  readonly error = input<string | null>(null);
  readonly value = model('');

  /**
   * Starts hidden for each new instance.
   */
  protected readonly seen = signal(false);
}
