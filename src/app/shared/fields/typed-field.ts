import { Directive, ElementRef, forwardRef, inject } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/**
 * A number that travels as it was typed, "18.500.000" or "9,54", because the backend reads it. What nobody touches
 * stays the number that came: `<input pInputText mvTyped [(ngModel)]="form.valor_mensual" />`
 */
@Directive({
  selector: 'input[mvTyped]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => TypedField), multi: true }],
  host: { autocomplete: 'off', inputmode: 'decimal', '(input)': 'changed(field.value)', '(blur)': 'touched()' },
})
export class TypedField implements ControlValueAccessor {
  protected readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  protected touched: () => void = () => undefined;
  protected changed: (value: string) => void = () => undefined;

  /** Decimals stand behind a comma: an 8.125 to which someone adds a digit would be read as thousands. */
  writeValue(value: number | string | null | undefined): void {
    this.field.value = typeof value === 'number' ? String(value).replace('.', ',') : (value ?? '');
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
