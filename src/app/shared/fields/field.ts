import { afterNextRender, ChangeDetectionStrategy, Component, effect, ElementRef, inject, input, signal } from '@angular/core';

let fields = 0;

/**
 * A control with its name above it, and a word of help below. It ties the three together, so no identifiers are
 * needed; the kit's selects, too, are found by their names:
 *
 *   <mv-field label="Nombres" required><input pInputText [(ngModel)]="form.nombres" /></mv-field>
 */
@Component({
  selector: 'mv-field',
  template: `
    <label class="field-label" [id]="id" [attr.for]="controlId()">
      {{ label() }}
      @if (required(); as why) {
        <span class="text-red-500" aria-hidden="true" [title]="why === true ? '' : why">*</span>
      }
    </label>
    <ng-content />
    @if (help()) {
      <p class="field-help">{{ help() }}</p>
    }
  `,
  host: { class: 'block min-w-0', '(focusin)': 'describe()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Field {
  readonly label = input.required<string>();
  readonly help = input('');
  /** Marks it; a text says why when one points at the mark. */
  readonly required = input(false, { transform: (value: boolean | string) => value === '' || value });

  /** Of the label: a control that comes later names itself by it. */
  readonly id = `campo-${++fields}`;
  protected readonly controlId = signal<string | null>(null);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly control = signal<HTMLElement | null>(null);

  constructor() {
    const { host } = this;
    afterNextRender(() => {
      const control = host.querySelector<HTMLElement>('[role="combobox"], input:not([type="file"]), textarea');
      if (!control) return;
      // The record is somebody else's: the browser has nothing to offer for it.
      if (!control.hasAttribute('autocomplete')) control.setAttribute('autocomplete', 'off');
      control.id ||= `${this.id}-control`;
      this.controlId.set(control.id);
      // The kit would name its selects by their value, and a label focuses only the browser's own fields.
      control.setAttribute('aria-labelledby', this.id);
      // What was chosen so far, in a field that takes several.
      host.querySelector('[role="listbox"]')?.setAttribute('aria-labelledby', this.id);
      host.querySelector('label')?.addEventListener('click', () => {
        control.focus();
      });
      this.control.set(control);
      this.describe();
    });
    effect(() => {
      if (this.required()) this.control()?.setAttribute('aria-required', 'true');
      else this.control()?.removeAttribute('aria-required');
    });
  }

  /** Help and reasons stand below the field, some only since it was left: whoever comes to it hears them. */
  protected describe(): void {
    const words = [...this.host.querySelectorAll('.field-help, .field-error')];
    for (const [index, text] of words.entries()) text.id ||= `${this.id}-ayuda-${index}`;
    if (words.length) this.control()?.setAttribute('aria-describedby', words.map(({ id }) => id).join(' '));
  }
}
