/*
 * Shows an alert's last position as a list of values, a still map and a way to its earlier
 * positions. Everything is derived from the two inputs: the alert gives the position, and the
 * resolved address fills in where the position has none and adds the zone. The card opens nothing
 * itself; its two buttons only tell the parent, which has to show the large map or the history.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { AlertaSos } from '../alerta-sos';
import type { DireccionResuelta } from '../reverse-geocoding-service';
import { DatoSos } from './dato';
import { coordenadas, mapStaticUrl, metros, zonaDe } from './ubicacion';

/** Where the sender is, as far as the last position tells. */
@Component({
  selector: 'mv-ubicacion-card',
  imports: [DatoSos, FechaPipe],
  template: `
    <h3 class="sos-card-title"><i class="pi pi-map-marker" aria-hidden="true"></i>Ubicación</h3>
    @let gps = alerta().gps;
    <dl>
      <div mv-dato-sos label="Coordenadas" empty="Sin GPS" class="tabular" [value]="coordenadas(gps)"></div>
      <div mv-dato-sos label="Precisión" class="tabular" [value]="metros(gps?.accuracy || null)"></div>
      <div mv-dato-sos label="Altitud" class="tabular" [value]="metros(gps?.altitude, 'm s.n.m.')"></div>
      <div mv-dato-sos label="Fix GPS" [value]="gps?.ts | mvDate"></div>
      <div mv-dato-sos label="Dirección" empty="Resolviendo dirección…" [value]="gps?.address || direccion()?.direccion"></div>
      @if (zona()) {
        <div mv-dato-sos label="Zona" [value]="zona()"></div>
      }
    </dl>
    @if (mapa(); as url) {
      <div class="relative mt-3 overflow-hidden rounded-lg">
        <img
          class="block aspect-5/3 w-full bg-surface-100 object-cover dark:bg-surface-800"
          loading="lazy"
          crossorigin="anonymous"
          alt="Ubicación en Mapbox"
          [src]="url"
        />
        <button type="button" class="sos-map-button" title="Ampliar mapa a pantalla completa" (click)="enlarge.emit()">
          <i class="pi pi-window-maximize text-xs" aria-hidden="true"></i>Ampliar
        </button>
      </div>
    }
    @if (alerta().gps_historico?.length; as count) {
      <button
        type="button"
        class="tile mt-3 w-full cursor-pointer text-left hover:bg-surface-50 dark:hover:bg-surface-800"
        (click)="openHistory.emit()"
      >
        <i class="pi pi-history text-primary" aria-hidden="true"></i>
        <span class="min-w-0 flex-1">
          <b class="block font-semibold">Histórico de ubicaciones</b>
          <span class="text-sm text-surface-500 dark:text-surface-400">
            {{ count }} {{ count === 1 ? 'punto registrado' : 'puntos registrados' }} · ver trayectoria
          </span>
        </span>
        <i class="pi pi-chevron-right text-surface-400" aria-hidden="true"></i>
      </button>
    }
  `,
  styles: `
    .sos-map-button {
      position: absolute;
      right: 0.5rem;
      bottom: 0.5rem;
      display: flex;
      align-items: center;
      gap: 0.4rem;
      padding: 0.35rem 0.75rem;
      border-radius: 999px;
      font-size: 0.8rem;
      font-weight: 600;
      color: #fff;
      background: rgb(15 23 42 / 0.82);
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UbicacionCard {
  /**
   * Its `gps` may be missing: the helpers then return empty texts, the coordinates get 'Sin GPS'
   * as their empty text, and the map goes away together with its button.
   */
  readonly alerta = input.required<AlertaSos>();
  /** What was found for the position that is shown. */
  readonly direccion = input<DireccionResuelta>();
  readonly enlarge = output();
  /**
   * Can be emitted only when `gps_historico` has at least one point, since a count of 0 hides the
   * button.
   */
  readonly openHistory = output();

  protected readonly coordenadas = coordenadas;
  protected readonly metros = metros;
  /**
   * Drawn in the default 'card' view, whose 700 by 420 picture has the 5:3 shape that the image's
   * class sets. A change of one shape without the other would crop the map, because the image is
   * fitted with `object-cover`.
   */
  protected readonly mapa = computed(() => mapStaticUrl(this.alerta().gps));
  /**
   * Joins what is known of district and sector: "Comuna 19" alone stays without a dash, and with
   * neither the row is left out.
   */
  protected readonly zona = computed(() => zonaDe(this.direccion()));
}
