import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { NgModel } from '@angular/forms';

/**
 * A select or switch that shows what is stored. A choice is only a wish: it shows once the bound value has changed.
 *
 *   <p-select mvValorGuardado [ngModel]="activa.estadoId" (ngModelChange)="moverEtapa($event)" … />
 */
@Directive({ selector: '[ngModel][mvValorGuardado]' })
export class ValorGuardado {
  constructor() {
    const campo = inject(NgModel);
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const elegido = campo.update.subscribe(() => {
      // Once the control has finished with the choice.
      queueMicrotask(() => {
        campo.viewModel = campo.model as unknown;
        campo.control.setValue(campo.model, { emitViewToModelChange: false });
        // The browser has turned its own switch already, and for Angular nothing has changed.
        const interruptor = host.querySelector<HTMLInputElement>('input[type=checkbox]');
        if (interruptor) interruptor.checked = !!campo.model;
      });
    });
    inject(DestroyRef).onDestroy(() => {
      elegido.unsubscribe();
    });
  }
}
