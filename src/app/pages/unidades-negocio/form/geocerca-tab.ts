/*
 * Connects the map editor with the fence in the store's form: the ring and the centre flow in, a
 * changed ring flows back. Whether a drawing is still unfinished goes to the store as well, which
 * refuses to save meanwhile.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { GeofenceEditor, Ring } from '@shared/maps/geofence-editor';
import { UnFormStore } from './un-form-store';

/** The fence inside which guards may start a round. */
@Component({
  selector: 'mv-un-geocerca-tab',
  imports: [GeofenceEditor],
  template: `
    <h3 class="form-heading">Geocerca (polígono)</h3>
    <p class="section-note">
      Dibuja el perímetro real de la UN con la herramienta de polígono (esquina superior izquierda del mapa). Los ronderos solo pueden
      iniciar ronda si están dentro de esta geocerca.
    </p>
    <mv-geofence-editor
      class="min-h-[320px] flex-1"
      height="auto"
      [coordinates]="geocerca()"
      [center]="centro()"
      (coordinatesChange)="onGeocerca($event)"
      (unfinished)="store.geocercaAMedias.set($event)"
    />
  `,
  host: { class: 'flex h-full flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GeocercaTab {
  protected readonly store = inject(UnFormStore);
  /**
   * The editor gets null for a missing fence and for a deleted one.
   */
  protected readonly geocerca = computed(() => this.store.form().gps_coordenadas ?? null);
  protected readonly centro = computed(() => this.store.form().gps_punto ?? null);

  protected onGeocerca(gps_coordenadas: Ring | null): void {
    // Replaces the ring as a whole. Null is kept as such: on a new site it means "deleted on
    // purpose", and the save accepts it.
    this.store.form.update((form) => ({ ...form, gps_coordenadas }));
  }
}
