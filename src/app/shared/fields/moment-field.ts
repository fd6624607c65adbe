import { Directive, ElementRef, forwardRef, inject, input } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { instantInColombia, nowInColombia } from '@core/days/colombia';
import { instantOf, localClock } from '@core/days/days';

/**
 * Date and time, kept as the ISO text of the instant, by the browser's clock or by Colombia's:
 *
 *   <mv-field label="Inicio"><input pInputText mvMoment [(ngModel)]="form.inicio" /></mv-field>
 *   <mv-field label="Salida"><input pInputText mvMoment="colombia" [(ngModel)]="form.salida" /></mv-field>
 */
@Directive({
  selector: 'input[mvMoment]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => MomentField), multi: true }],
  // Without a last one, years could have six digits.
  host: { type: 'datetime-local', max: '9999-12-31T23:59', '(input)': 'read()', '(blur)': 'touched()' },
})
export class MomentField implements ControlValueAccessor {
  readonly mvMoment = input<'' | 'colombia'>('');

  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  protected touched: () => void = () => undefined;
  private changed: (value: string | null) => void = () => undefined;

  protected read(): void {
    const clock = this.field.value;
    const instant = this.mvMoment() === 'colombia' ? instantInColombia(clock) : instantOf(clock);
    this.changed(instant?.toISOString() ?? null);
  }

  writeValue(value: string | null | undefined): void {
    const instant = instantOf(value);
    if (!instant) this.field.value = '';
    else this.field.value = this.mvMoment() === 'colombia' ? nowInColombia(instant.getTime()) : localClock(instant);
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
