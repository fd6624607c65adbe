/*
 * Wraps the kit's checkbox and a clickable label into one form control. A tick goes through `pick`
 * to the signal and on to the form, while a value from the form comes in through `writeValue` and
 * reaches the checkbox by the same signal.
 */
import { ChangeDetectionStrategy, Component, forwardRef, input, signal } from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';

/**
 * Shared by all instances, so that each label points to its own box: `casilla-1`, `casilla-2` and
 * so on.
 */
let fields = 0;

/** Yes or no, with its words beside it: `<mv-check label="Con hallazgos" [(ngModel)]="form.alertas" />` */
@Component({
  selector: 'mv-check',
  imports: [Checkbox, FormsModule],
  template: `
    <p-checkbox
      [binary]="true"
      [inputId]="id"
      [disabled]="disabled()"
      [ngModel]="value()"
      (ngModelChange)="pick($event)"
      (onBlur)="touched()"
    />
    <label [attr.for]="id" class="cursor-pointer">{{ label() }}</label>
  `,
  host: { class: 'inline-flex min-h-9 items-center gap-2' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => CheckField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckField implements ControlValueAccessor {
  readonly label = input.required<string>();

  protected readonly id = `casilla-${++fields}`;
  protected readonly value = signal(false);
  protected readonly disabled = signal(false);
  /**
   * Does nothing until a form registers its callback, so the field also works outside a form.
   */
  protected touched: () => void = () => undefined;
  private changed: (value: boolean) => void = () => undefined;

  protected pick(value: boolean): void {
    this.value.set(value);
    this.changed(value);
  }

  /**
   * Null and undefined count as unticked. The form isn't told, so a stored null stays null until
   * somebody ticks the box.
   */
  writeValue(value: boolean | null | undefined): void {
    this.value.set(!!value);
  }

  registerOnChange(changed: (value: boolean) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }
}
