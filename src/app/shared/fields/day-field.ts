import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  forwardRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { instantOf, localMidnightIso, noonDate } from '@core/days/days';
import { DatePicker } from 'primeng/datepicker';

/** A day without a time is that calendar day; anything else is an instant, read in the browser's zone. */
const dayOf = (value: string | null | undefined): Date | null => (value?.length === 10 ? noonDate(value) : instantOf(value));

/**
 * A day as records keep it: an ISO text, midnight of the picked day. So a form holds its record as it travels,
 * and a day that nobody touches stays as it was stored:
 *
 *   <mv-day-field inputId="nacimiento" [(ngModel)]="form.fecha_nacimiento" />
 */
@Component({
  selector: 'mv-day-field',
  imports: [DatePicker, FormsModule],
  template: `
    <p-datepicker
      [inputId]="inputId()"
      [showIcon]="true"
      [showOnFocus]="false"
      [showClear]="showClear()"
      [fluid]="true"
      [disabled]="disabled()"
      [ngModel]="day()"
      (ngModelChange)="pick($event)"
      (onBlur)="touched()"
    />
  `,
  host: { class: 'block' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DayField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayField implements ControlValueAccessor {
  readonly inputId = input<string>();
  readonly showClear = input(false, { transform: booleanAttribute });

  private readonly picker = viewChild.required(DatePicker);
  protected readonly day = signal<Date | null>(null);
  protected readonly disabled = signal(false);
  protected touched: () => void = () => undefined;
  private changed: (value: string | null) => void = () => undefined;

  constructor() {
    // A day that is pasted with the mouse counts like one that is typed.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('input', () => (this.picker().isKeydown = true), {
      capture: true,
    });
  }

  writeValue(value: string | null | undefined): void {
    this.day.set(dayOf(value));
  }

  registerOnChange(changed: (value: string | null) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }

  protected pick(day: Date | null): void {
    this.day.set(day);
    this.changed(localMidnightIso(day));
  }
}
