/*
 * Lets the user pick the point of a site on a map and shows its coordinates below. A picked point
 * goes to `store.ubicar`, which may also take over the address that was found, and comes back
 * through the form signal.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { MapboxPicker } from '../mapbox-picker';
import { UnFormStore } from './un-form-store';

/**
 * Six fixed decimals with the decimal comma of Colombia: 3.4 becomes "3,400000".
 */
const degrees = new Intl.NumberFormat('es-CO', { minimumFractionDigits: 6, maximumFractionDigits: 6 });

/** The point by which a guard's arrival is noticed. */
@Component({
  selector: 'mv-un-ubicacion-tab',
  imports: [MapboxPicker],
  template: `
    <h3 class="form-heading">Punto GPS</h3>
    <p class="section-note">
      Busca la dirección en el cuadro de arriba o haz clic en el mapa. El pin azul marca la ubicación de la UN — lo usamos para detectar al
      rondero cuando llega y para mostrar la UN en el listado por proximidad.
    </p>
    <mv-mapbox-picker class="min-h-[320px] flex-1" height="auto" [value]="punto()" (valueChange)="store.ubicar($event)" />
    @if (punto()) {
      <p class="mt-3 text-sm">
        📍 Coordenada actual: <b class="tabular">{{ coordenada() }}</b>
      </p>
    }
  `,
  host: { class: 'flex h-full flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UbicacionTab {
  protected readonly store = inject(UnFormStore);
  /**
   * Null covers a missing point, and the line with the coordinates is then hidden.
   */
  protected readonly punto = computed(() => this.store.form().gps_punto ?? null);
  protected readonly coordenada = computed(() => {
    // The zeros merely keep this computable without a point. Latitude comes first here, while the
    // rings of a fence hold longitude first.
    const { lat = 0, lng = 0 } = this.punto() ?? {};
    return `${degrees.format(lat)}, ${degrees.format(lng)}`;
  });
}
