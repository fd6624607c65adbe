/*
 * Drives a route map and two geofence editors from signals. Buttons change the route, and the map
 * gets the new values through its inputs. The fence is one shared signal: the first editor writes
 * it, while the printed text and the read-only editor read it. The content is rendered only when
 * the placeholder comes into view. Positions and rings are arrays with the longitude first,
 * whereas stops, centre and pin are objects with named lat and lng, so values have to be swapped
 * on the way from one form to the other.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { Position } from '@core/maps/coordinates';
import { MapLoader } from '@core/maps/map-loader';
import { ExtraPin, GeofenceEditor, Ring } from '@shared/maps/geofence-editor';
import { PuntoRuta, RutaMapa } from '@shared/maps/ruta-mapa';
import { Button } from 'primeng/button';

/**
 * Each stop is a different case: markup in the name, coordinates as text, no usable location, no
 * name, and no passing time.
 */
const RUTA: PuntoRuta[] = [
  { nombre: 'Bodega <b>Yumbo</b>', lat: 3.585, lng: -76.495, pasado_at: '2026-03-02T13:10:00Z' },
  { nombre: 'Peaje CIAT', lat: '3.502', lng: '-76.353', pasado_at: '2026-03-02T13:55:00Z' },
  { nombre: 'Sin ubicación', lat: null, lng: '' },
  { lat: 3.9, lng: -76.298 },
  { nombre: 'Buenaventura, muelle 3', lat: 3.884, lng: -77.02 },
];

/**
 * Longitude first. It starts at the first stop, goes through the second, and ends at the place
 * where posicion starts.
 */
const RECORRIDO: Position[] = [
  [-76.495, 3.585],
  [-76.43, 3.55],
  [-76.39, 3.52],
  [-76.353, 3.502],
  [-76.335, 3.58],
  [-76.33, 3.67],
];

/**
 * Five corners, longitude first, with the first one not repeated at the end.
 */
const GEOCERCA: Ring = [
  [-76.5345, 3.4522],
  [-76.5308, 3.453],
  [-76.5296, 3.4509],
  [-76.5318, 3.4494],
  [-76.5343, 3.4502],
];

/** A map whose library never arrives. */
@Component({
  selector: 'mv-mapa-sin-red',
  imports: [RutaMapa],
  template: '<mv-ruta-mapa alto="220px" />',
  providers: [{ provide: MapLoader, useValue: { renderer: () => Promise.reject(new Error('Sin red')) } }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class MapaSinRed {}

/** Route map and geofence editor, with the values that they report. */
@Component({
  selector: 'mv-mapas-section',
  imports: [Button, GeofenceEditor, MapaSinRed, RutaMapa],
  template: `
    @defer (on viewport) {
      <h3 class="mb-2 font-medium">mv-ruta-mapa</h3>
      <mv-ruta-mapa [puntos]="puntos()" [recorrido]="recorrido()" [posicion]="posicion()" />
      <div class="mt-3 mb-8 flex flex-wrap gap-2">
        <p-button label="Avanzar" size="small" [outlined]="true" (onClick)="avanzar()" />
        <p-button label="Ruta vacía" size="small" [outlined]="true" (onClick)="vaciar()" />
      </div>

      <h3 class="mb-2 font-medium">mv-geofence-editor</h3>
      <mv-geofence-editor [coordinates]="geocerca()" [center]="sede" (coordinatesChange)="geocerca.set($event)" />
      <output class="tabular mt-3 mb-8 block text-xs break-all text-surface-500 dark:text-surface-400" data-testid="geocerca">{{
        texto(geocerca())
      }}</output>

      <h3 class="mb-2 font-medium">mv-geofence-editor, solo lectura, con un punto más</h3>
      <mv-geofence-editor height="320px" [readonly]="true" [coordinates]="geocerca()" [extraPin]="reporte" />

      <h3 class="mt-8 mb-2 font-medium">Sin conexión</h3>
      <mv-mapa-sin-red />
    } @placeholder {
      <div class="h-96"></div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapasSection {
  protected readonly puntos = signal(RUTA);
  protected readonly recorrido = signal(RECORRIDO);
  protected readonly posicion = signal<{ lat: number; lng: number } | null>({ lat: 3.67, lng: -76.33 });
  /**
   * Null stands for no fence, which the editor may report too, so texto accepts it.
   */
  protected readonly geocerca = signal<Ring | null>(GEOCERCA);
  protected readonly sede = { lat: 3.4512, lng: -76.532 };
  /**
   * Lies outside the starting fence: its latitude 3.4481 is below the lowest corner, 3.4494.
   */
  protected readonly reporte: ExtraPin = { lat: 3.4481, lng: -76.5299, label: 'Aquí se reportó la novedad' };

  /**
   * Moves one step and lengthens the track to match. From the start, 3.67 and -76.33 become 3.72
   * and -76.324. With no position, as after vaciar, it sets out from the first stop and reaches
   * 3.635 and -76.489; the starting point itself is not added to the track.
   */
  protected avanzar(): void {
    const { lat, lng } = this.posicion() ?? { lat: 3.585, lng: -76.495 };
    const siguiente = { lat: lat + 0.05, lng: lng + 0.006 };
    this.posicion.set(siguiente);
    // A new array is needed: pushing into the old one would return the same reference, and the
    // signal would tell nobody. Note the swap to longitude first.
    this.recorrido.update((recorrido) => [...recorrido, [siguiente.lng, siguiente.lat]]);
  }

  /**
   * Replaces the arrays instead of emptying them, because the signals start out holding the module
   * constants. The fence is left as it is.
   */
  protected vaciar(): void {
    this.puntos.set([]);
    this.recorrido.set([]);
    this.posicion.set(null);
  }

  /**
   * Templates cannot reach the global JSON, hence this method. Null is printed as the word null.
   */
  protected texto(ring: Ring | null): string {
    return JSON.stringify(ring);
  }
}
