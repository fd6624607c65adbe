/*
 * Shows a notice with a retry button while the given list reports a failed load, and nothing
 * otherwise; the button calls the list's own load.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Oferta } from '../armamento-catalogos';

/** Below a field whose choices can't be read: it says so, and asks again. */
@Component({
  selector: 'mv-lista-fallida',
  template: `
    @if (lista().failed()) {
      <p class="notice" role="status">
        <i class="pi pi-exclamation-triangle" aria-hidden="true"></i>
        <span
          >No fue posible cargar la lista.
          <button type="button" class="cursor-pointer font-medium underline" (click)="lista().load()">Reintentar</button></span
        >
      </p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListaFallida {
  /**
   * Narrowed to the two members the template uses, so the type of the list's items doesn't matter
   * here.
   */
  readonly lista = input.required<Pick<Oferta<unknown>, 'failed' | 'load'>>();
}
