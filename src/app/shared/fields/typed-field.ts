import { Directive, ElementRef, forwardRef, inject } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/** 685000 as "685.000". What already has marks, or is no number, stays. */
const withPoints = (text: string): string => text.replace(/^(-?[1-9]\d{3,})(?=,\d*$|$)/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, '.'));

/** "685.000" as 685000: a digit added behind our points would make another number of it. */
const withoutPoints = (text: string): string => (/^-?[1-9]\d{0,2}(\.\d{3})+(,\d*)?$/.test(text) ? text.replaceAll('.', '') : text);

/**
 * A number that travels as it was typed, "18.500.000" or "9,54", because the backend reads it. What nobody touches
 * stays the number that came: `<input pInputText mvTyped [(ngModel)]="form.valor_mensual" />`
 * Once the field is left its thousands have points, so that a zero too many is seen.
 */
@Directive({
  selector: 'input[mvTyped]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => TypedField), multi: true }],
  host: {
    autocomplete: 'off',
    inputmode: 'decimal',
    '(input)': 'changed(field.value)',
    '(focus)': 'enter()',
    '(blur)': 'leave()',
  },
})
export class TypedField implements ControlValueAccessor {
  protected readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  protected touched: () => void = () => undefined;
  protected changed: (value: string) => void = () => undefined;

  /** Decimals stand behind a comma: an 8.125 to which someone adds a digit would be read as thousands. */
  writeValue(value: number | string | null | undefined): void {
    const text = typeof value === 'number' ? String(value).replace('.', ',') : (value ?? '');
    this.field.value = this.field === document.activeElement ? text : withPoints(text);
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

  /** Once the browser has selected: who came by Tab has all of it selected, and replaces it with the first key. */
  protected enter(): void {
    queueMicrotask(() => {
      const { field } = this;
      const text = withoutPoints(field.value);
      if (text === field.value || field !== document.activeElement) return;
      const all = field.selectionStart === 0 && field.selectionEnd === field.value.length;
      field.value = text;
      if (all) field.select();
    });
  }

  protected leave(): void {
    this.field.value = withPoints(this.field.value);
    this.touched();
  }
}
