import { booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';
import { ControlValueAccessor } from '@angular/forms';

/** A text field whose value is a number, or null while it is empty or unreadable. */
@Directive({ host: { autocomplete: 'off', '[attr.inputmode]': "signed() ? 'text' : 'decimal'", '(blur)': 'leave()' } })
export abstract class NumberField implements ControlValueAccessor {
  /** Can be below zero. Phones then show letters, too: their keypads for numbers have no minus. */
  readonly signed = input(false, { transform: booleanAttribute });

  protected readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  protected value: number | null = null;
  protected touched: () => void = () => undefined;
  private changed: (value: number | null) => void = () => undefined;

  /** Writes the value as people read it. */
  protected abstract show(): void;

  protected leave(): void {
    this.show();
    this.touched();
  }

  protected take(value: number | null): void {
    this.value = value;
    this.changed(value);
  }

  /** Some records keep their amounts as text. */
  protected abstract parse(text: string): number | null;

  writeValue(value: number | string | null | undefined): void {
    this.value = typeof value === 'string' ? this.parse(value) : (value ?? null);
    this.show();
  }

  registerOnChange(changed: (value: number | null) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.field.disabled = disabled;
  }
}
