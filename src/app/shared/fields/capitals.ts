import { Directive, ElementRef, inject } from '@angular/core';

/** Turns a text into capitals while it is typed: `<input pInputText mvCapitals [(ngModel)]="form.placa" />` */
@Directive({ selector: 'input[mvCapitals]' })
export class Capitals {
  constructor() {
    const field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const raise = (event: Event): void => {
      // An accent that still waits for its letter would be lost.
      if ((event as InputEvent).isComposing) return;
      const { selectionStart, selectionEnd } = field;
      field.value = field.value.toLocaleUpperCase('es-CO');
      field.setSelectionRange(selectionStart, selectionEnd);
    };
    // On the way in, so that the form already reads the capitals.
    for (const typed of ['input', 'compositionend']) field.addEventListener(typed, raise, { capture: true });
  }
}
