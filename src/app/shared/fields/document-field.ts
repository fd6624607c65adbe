import { Directive, ElementRef, forwardRef, inject, input, numberAttribute } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { documentoNormal, documentoSinPuntos } from '@core/names/documents';

/**
 * A document number, which people write in groups of three: `<input pInputText mvDocument [(ngModel)]="form.cedula" />`
 * makes 31874520 of "31.874.520". With a length it is a code of so many digits, such as a school's: points and blanks
 * then go at once, however they stand. What is stored and untouched stays as it is.
 */
@Directive({
  selector: 'input[mvDocument]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DocumentField), multi: true }],
  host: { autocomplete: 'off', '(input)': 'read()', '(change)': 'show()', '(blur)': 'touched()' },
})
export class DocumentField implements ControlValueAccessor {
  readonly mvDocument = input(0, { transform: numberAttribute });

  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  protected touched: () => void = () => undefined;
  private changed: (value: string) => void = () => undefined;

  protected read(): void {
    const { field } = this;
    const length = this.mvDocument();
    if (length) {
      const caret = documentoNormal(field.value.slice(0, field.selectionStart ?? undefined)).length;
      field.value = documentoNormal(field.value).slice(0, length);
      field.setSelectionRange(caret, caret);
    }
    this.changed(documentoSinPuntos(field.value));
  }

  protected show(): void {
    this.field.value = documentoSinPuntos(this.field.value);
  }

  writeValue(value: string | number | null | undefined): void {
    this.field.value = String(value ?? '');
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
}
