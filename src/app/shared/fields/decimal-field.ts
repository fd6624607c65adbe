import { booleanAttribute, Directive, forwardRef, input, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { keepsForm } from '@core/forms/keeps-form';
import { readAmount, readDecimal } from '@core/names/typed-numbers';
import { NumberField } from './number-field';

/**
 * Weight, height, hours: `<input pInputText [mvDecimal]="1" formControlName="peso_kg" />` takes point and comma,
 * typed or pasted, with so many decimals. Nothing is clamped: limits are the form's. What is no number, and with 0 no
 * whole one, stays and keeps the form from being sent.
 *
 * A point before three digits groups thousands. Where three decimals are allowed it is the decimal one, as in the rate
 * 1.044, unless the field holds counts and measures: `[mvDecimal]="3" thousands`.
 */
@Directive({
  selector: 'input[mvDecimal]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DecimalField), multi: true }],
  host: { '(input)': 'read()', '[attr.aria-invalid]': 'why() && left() ? true : null' },
})
export class DecimalField extends NumberField {
  readonly mvDecimal = input(2);
  readonly thousands = input(false, { transform: booleanAttribute });

  protected readonly why = signal('');
  protected readonly left = signal(false);

  constructor() {
    super();
    keepsForm(() => this.field, this.why);
  }

  protected read(): void {
    const text = this.field.value.trim();
    const value = this.thousands() || this.mvDecimal() < 3 ? readAmount(text) : readDecimal(text);
    const whole = this.mvDecimal() === 0;
    const taken = value !== null && (!whole || Number.isInteger(value));
    this.take(taken ? Number(value.toFixed(this.mvDecimal())) : null);
    this.why.set(text && !taken ? `«${text}» no es un número${whole ? ' entero' : ''}.` : '');
    this.left.set(false);
  }

  protected override leave(): void {
    this.left.set(true);
    if (this.why()) this.touched();
    else super.leave();
  }

  protected override parse(text: string): number | null {
    return readDecimal(text);
  }

  /** Without marks for thousands, which would be in the way of whoever corrects a digit. */
  protected override show(): void {
    const shown = this.value?.toLocaleString('es-CO', { useGrouping: false, maximumFractionDigits: this.mvDecimal() });
    this.field.value = shown ?? '';
    this.why.set('');
  }
}
