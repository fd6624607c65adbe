import { booleanAttribute, Directive, forwardRef, input } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { readMoney } from '@core/names/typed-numbers';
import { groupedNumber } from '@core/names/words';
import { NumberField } from './number-field';

/**
 * Whole Colombian pesos: `<input pInputText mvMoney formControlName="salario" />` shows "$ 1.423.500" and groups
 * while one types; with `signed` a minus counts. Cents may be typed or pasted; they are dropped, or with `rounds` rounded,
 * and never make the amount a hundredfold.
 */
@Directive({
  selector: 'input[mvMoney]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => MoneyField), multi: true }],
  host: { '(input)': 'read($event)' },
})
export class MoneyField extends NumberField {
  /** Half a peso and more is one. */
  readonly rounds = input(false, { transform: booleanAttribute });

  protected read(event: Event): void {
    const { inputType = '', data = null } = event as Partial<InputEvent>;
    const typed = inputType.startsWith('delete') || inputType === 'insertText' || inputType === 'insertCompositionText';
    if (typed) {
      this.group(data === '.');
    } else {
      this.take(this.parse(this.field.value));
      this.show();
    }
  }

  protected override parse(text: string): number | null {
    const read = readMoney(text);
    const value = read === null ? null : read + Math.sign(read || 1) * this.rest(/[.,]\d{1,2}$/.exec(text.trim())?.[0]);
    return value === null || this.signed() ? value : Math.abs(value);
  }

  /** The peso that the cents make, or none. */
  private rest(cents = ''): number {
    return this.rounds() && Number(cents.replace(/^./, '0.')) >= 0.5 ? 1 : 0;
  }

  protected override show(): void {
    const { value } = this;
    this.field.value = value === null ? '' : `${value < 0 ? '-' : ''}$ ${groupedNumber(Math.round(Math.abs(value)))}`;
  }

  /**
   * The points in the field are ours. A mark that someone types stands as a comma: up to two digits after it
   * are cents, and with the third it was a mark for thousands.
   */
  private group(pointTyped: boolean): void {
    const { field } = this;
    const caret = field.selectionStart ?? field.value.length;
    const before = field.value.slice(0, caret);
    const after = field.value.slice(caret);
    const text = (pointTyped ? before.replace(/\.$/, ',') : before) + after;
    const [, whole = '', cents = ''] = /^(.*?)(,\d{0,2})?$/.exec(text.replace(/[^\d,]/g, '')) ?? [];
    const digits = whole.replace(/,/g, '').slice(0, 15);
    // A second minus takes the first one back.
    const isNegative = this.signed() && text.split('-').length % 2 === 0;

    this.take(digits ? Number(digits) * (isNegative ? -1 : 1) : null);
    this.show();
    if (!digits && isNegative) field.value = '-';
    if (digits) field.value += cents;
    if (digits && this.rest(cents)) this.take((Number(digits) + 1) * (isNegative ? -1 : 1));
    this.placeCaret(after.replace(/[^\d,]/g, '').length);
  }

  /** The caret keeps what stood behind it, and stays before our point, so that the next key deletes a digit. */
  private placeCaret(behind: number): void {
    const { value } = this.field;
    let caret = value.length;
    for (let left = behind; caret > 0 && (left > 0 || value.charAt(caret - 1) === '.'); caret--) {
      if (value.charAt(caret - 1) !== '.') left--;
    }
    this.field.setSelectionRange(caret, caret);
  }
}
