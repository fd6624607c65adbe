/*
 * Shows a warning with a retry button while the sites or the catalogue count as failed, and hides
 * it once neither does.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { SedesActivas } from './sedes-activas';

/** In a form whose choices can't be read: it says so, and asks again. */
@Component({
  selector: 'mv-listas-perdidas',
  template: `
    @if (perdidas()) {
      <p class="notice mt-0! mb-4" role="status">
        <i class="pi pi-exclamation-triangle" aria-hidden="true"></i>
        <span
          >No fue posible cargar las listas.
          <button type="button" class="cursor-pointer font-medium underline" (click)="reintentar()">Reintentar</button></span
        >
      </p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListasPerdidas {
  private readonly medios = inject(MediosTecnologicosService);
  private readonly uns = inject(SedesActivas).uns;
  protected readonly perdidas = computed(() => this.uns.failed() || this.medios.sinCatalogo());

  protected reintentar(): void {
    // Both are asked again, whichever of them failed. A second click does no harm to the
    // catalogue: `pedirCatalogo` returns at once while a request is under way.
    this.uns.retry();
    this.medios.pedirCatalogo();
  }
}
