import { Directive, forwardRef, input } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { readDecimal } from '@core/names/typed-numbers';
import { NumberField } from './number-field';

/**
 * Weight, height, hours: `<input pInputText [mvDecimal]="1" formControlName="peso_kg" />` takes point and comma,
 * typed or pasted, with so many decimals. Nothing is clamped: limits are the form's.
 */
@Directive({
  selector: 'input[mvDecimal]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DecimalField), multi: true }],
  host: { '(input)': 'read()' },
})
export class DecimalField extends NumberField {
  readonly mvDecimal = input(2);

  protected read(): void {
    const value = readDecimal(this.field.value);
    this.take(value === null ? null : Number(value.toFixed(this.mvDecimal())));
  }

  protected override parse(text: string): number | null {
    return readDecimal(text);
  }

  /** Without marks for thousands: a point typed here is a decimal one. */
  protected override show(): void {
    const shown = this.value?.toLocaleString('es-CO', { useGrouping: false, maximumFractionDigits: this.mvDecimal() });
    this.field.value = shown ?? '';
  }
}
