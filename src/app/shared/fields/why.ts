import { Directive, ElementRef, inject, input } from '@angular/core';
import { keepsForm } from '@core/forms/keeps-form';

/**
 * A field whose text can't be sent as long as there is a reason. It is told when somebody tries:
 *
 *   <textarea pTextarea [mvWhy]="puntoSinLugar(form.puntos)" [(ngModel)]="form.puntos"></textarea>
 */
@Directive({ selector: '[mvWhy]' })
export class Why {
  readonly mvWhy = input('');

  constructor() {
    const field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    keepsForm(() => field, this.mvWhy);
  }
}
