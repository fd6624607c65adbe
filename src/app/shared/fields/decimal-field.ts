import { Directive, forwardRef, input } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { NumberField } from './number-field';

/** A mark that comes twice groups thousands; the last single one is the decimal mark, point or comma. */
export function readDecimal(text: string): number | null {
  const typed = text.replace(/\s/g, '');
  if (!/^-?[\d.,]*\d[\d.,]*$/.test(typed)) return null;
  const last = Math.max(typed.lastIndexOf('.'), typed.lastIndexOf(','));
  const end = last >= 0 && typed.indexOf(typed.charAt(last)) === last ? last : typed.length;
  return Number(`${typed.slice(0, end).replace(/[.,]/g, '')}.${typed.slice(end + 1)}`);
}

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
