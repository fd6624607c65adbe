import { DestroyRef, Directive, inject } from '@angular/core';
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
    const elegido = campo.update.subscribe(() => {
      // Once the control has finished with the choice.
      queueMicrotask(() => {
        campo.viewModel = campo.model as unknown;
        campo.control.setValue(campo.model, { emitViewToModelChange: false });
      });
    });
    inject(DestroyRef).onDestroy(() => {
      elegido.unsubscribe();
    });
  }
}
