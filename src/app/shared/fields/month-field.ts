import { booleanAttribute, Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/** Browsers without a month field take it as text: 2026-03, 3/2026. */
function readMonth(text: string): string | null {
  const iso = text.trim().replace(/^(\d{1,2})[/-](\d{4})$/, (_, month: string, year: string) => `${year}-${month.padStart(2, '0')}`);
  // While a year is typed, it begins as the year 2.
  return /^[12]\d{3}-(0[1-9]|1[0-2])$/.test(iso) ? iso : null;
}

/**
 * A month as YYYY-MM, for pages that show one: `<input pInputText mvMonth [max]="esteMes" [(ngModel)]="periodo" />`.
 * There is always one: emptied or outside `min` and `max`, the field gets its month back when it is left. With
 * `optional` it may stay empty (null).
 */
@Directive({
  selector: 'input[mvMonth]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => MonthField), multi: true }],
  host: { type: 'month', placeholder: 'AAAA-MM', '[min]': 'min()', '[max]': 'max()', '(input)': 'read()', '(blur)': 'leave()' },
})
export class MonthField implements ControlValueAccessor {
  readonly min = input('1900-01');
  readonly max = input('2999-12');
  readonly optional = input(false, { transform: booleanAttribute });

  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private month: string | null = null;
  private touched: () => void = () => undefined;
  private changed: (value: string | null) => void = () => undefined;

  protected read(): void {
    const { value } = this.field;
    const month = readMonth(value);
    const counts = month ? month >= this.min() && month <= this.max() : this.optional() && !value;
    if (!counts || month === this.month) return;
    this.month = month;
    this.changed(month);
  }

  protected leave(): void {
    this.field.value = this.month ?? '';
    this.touched();
  }

  writeValue(value: string | null | undefined): void {
    this.month = readMonth(value?.slice(0, 7) ?? '');
    this.field.value = this.month ?? '';
  }

  registerOnChange(changed: (value: string | null) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.field.disabled = disabled;
  }
}
