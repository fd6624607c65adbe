/*
 * Translates between text joined by "|" and the lines of a textarea, as the value accessor through
 * which Angular's forms reach the element. Values from the form go through `writeValue`; each
 * input event goes back through `read`, which leaves the element's own text alone, so a new, still
 * empty line survives while one types.
 */
import { Directive, ElementRef, forwardRef, inject } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/**
 * A list of choices that a settings record keeps as one text, "Hurto|Daño|Riña", with a line for each:
 * `<textarea pTextarea mvLines rows="5" [(ngModel)]="config.categorias"></textarea>`
 */
@Directive({
  selector: 'textarea[mvLines]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => LinesField), multi: true }],
  host: { '(input)': 'read()', '(blur)': 'touched()' },
})
export class LinesField implements ControlValueAccessor {
  private readonly field = inject<ElementRef<HTMLTextAreaElement>>(ElementRef).nativeElement;
  protected touched: () => void = () => undefined;
  private changed: (value: string) => void = () => undefined;

  protected read(): void {
    // A typed "|" parts choices as a line break does: "Hurto| Daño\n" gives "Hurto", "Daño" and
    // "", and is kept as "Hurto|Daño".
    const lines = this.field.value.split(/[\n|]/).map((line) => line.trim());
    this.changed(lines.filter(Boolean).join('|'));
  }

  writeValue(value: string | null | undefined): void {
    this.field.value = (value ?? '').split('|').join('\n');
  }

  registerOnChange(changed: (value: string) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.field.disabled = disabled;
  }
}
