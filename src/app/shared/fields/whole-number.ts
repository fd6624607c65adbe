import { Directive, inject } from '@angular/core';
import { NgModel } from '@angular/forms';

/**
 * The kit's number field hears single keys, which neither phones nor dictation send, and learns what stands in it
 * only when it is left. With this its model follows the text at once. For whole numbers
 * without a sign; limits are still the kit's, when the field is left:
 *
 *   <p-inputnumber mvWhole [min]="1" [max]="3650" [(ngModel)]="dias" />
 */
@Directive({ selector: 'p-inputnumber[mvWhole]', host: { '(input)': 'read($event)', '(focusout)': 'read($event)' } })
export class WholeNumber {
  private readonly model = inject(NgModel, { self: true });

  protected read({ target }: Event): void {
    if (!(target instanceof HTMLInputElement)) return;
    const digits = target.value.replace(/\D/g, '');
    const value = digits ? Number(digits) : null;
    if (value !== (this.model.viewModel ?? null)) this.model.viewToModelUpdate(value);
  }
}
