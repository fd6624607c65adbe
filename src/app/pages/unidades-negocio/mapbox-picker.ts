/*
 * Shows a place on a Mapbox map and lets the user set it by search, press or drag. The spot is
 * held in one signal, which the input refills and the user's choices overwrite. Searches and
 * presses move the pin and are emitted, while a value from the page moves it silently. A pin can
 * be placed only once the map has opened, and that opening makes the effect run again for a value
 * that came earlier.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { Place, Position, positionOf } from '@core/maps/coordinates';
import type { OpenMap } from '@core/maps/map-loader';
import { MapCanvas } from '@shared/maps/map-canvas';
import type { Marker } from 'mapbox-gl';
import { BuscadorDireccion } from './buscador-direccion';
import type { FoundPlace } from '@core/maps/geocoding';

export interface PuntoElegido {
  lat: number;
  lng: number;
  /** Only of a place that was found by its address. */
  direccion?: string;
}

/**
 * Longitude comes first in a Position, the reverse of how the badge shows it.
 */
const CALI: Position = [-76.532, 3.4516];
const CLOSE = 15;

/** Where a site lies: found by its address, pressed on the map, or dragged there. */
@Component({
  selector: 'mv-mapbox-picker',
  imports: [BuscadorDireccion, MapCanvas],
  template: `
    <mv-map-canvas
      label="Mapa para ubicar"
      [center]="start().center"
      [zoom]="start().zoom"
      [fullscreen]="host"
      [styleSwitch]="true"
      (opened)="begin($event)"
    />
    @if (!readonly()) {
      <mv-buscador-direccion
        class="absolute top-3 left-3 z-[3] max-sm:top-14 w-[min(20rem,calc(100%-4.5rem))]"
        (chosen)="onFound($event)"
      />
    }
    @if (badge(); as text) {
      <span
        class="tabular pointer-events-none absolute bottom-3 left-3 z-[2] rounded-full bg-[#0F2A5C] px-3 py-1 text-xs font-medium text-white"
      >
        {{ text }}
      </span>
    }
  `,
  host: { class: 'relative block w-full overflow-hidden rounded-[14px]', '[style.height]': 'height()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapboxPicker {
  readonly height = input('420px');
  readonly value = input<Place | null>();
  /**
   * Read when the map opens and when a pin is made, so it has to be set by then to govern presses
   * and dragging.
   */
  readonly readonly = input(false);
  readonly valueChange = output<PuntoElegido>();
  readonly placeChosen = output<Required<PuntoElegido>>();

  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly open = signal<OpenMap | null>(null);
  private marker: Marker | null = null;

  /**
   * Holds the user's choice until the input changes, so the badge follows at once, without waiting
   * for the page.
   */
  private readonly at = linkedSignal(() => positionOf(this.value()));
  /**
   * Read untracked, so this is worked out once: later choices don't change the canvas's inputs.
   * Without a value it starts over CALI at zoom 12.
   */
  protected readonly start = computed(() => {
    const at = untracked(this.at);
    return { center: at ?? CALI, zoom: at ? CLOSE : 12 };
  });
  protected readonly badge = computed(() => {
    const at = this.at();
    return at ? `${at[1].toFixed(6)} , ${at[0].toFixed(6)}` : '';
  });

  constructor() {
    // Tracks the value and the opened map only; what follow reads, such as readonly, must not make
    // it run again.
    effect(() => {
      const at = positionOf(this.value());
      if (this.open()) untracked(() => this.follow(at));
    });
  }

  protected begin(open: OpenMap): void {
    if (!this.readonly()) {
      open.map.on('click', ({ lngLat }) => {
        this.choose({ lat: lngLat.lat, lng: lngLat.lng });
      });
    }
    this.open.set(open);
  }

  protected onFound({ center: [lng, lat], place_name: direccion }: FoundPlace): void {
    this.choose({ lat, lng, direccion });
    this.placeChosen.emit({ lat, lng, direccion });
  }

  /**
   * The pin is moved before the page is told. When the page hands the same place back, follow
   * finds the pin there already and doesn't cut the flight short with a jump.
   */
  private choose(punto: PuntoElegido): void {
    const at: Position = [punto.lng, punto.lat];
    this.at.set(at);
    this.place(at, true);
    this.valueChange.emit(punto);
  }

  /** The page hands the same place back many times: that moves nothing. */
  private follow(at: Position | null): void {
    // Without a pin this is undefined, which differs from any longitude, so the first place is
    // always drawn.
    const stands = this.marker?.getLngLat();
    if (!at) {
      this.marker?.remove();
      this.marker = null;
    } else if (stands?.lng !== at[0] || stands.lat !== at[1]) {
      this.place(at, false);
    }
  }

  private place(at: Position, animated: boolean): void {
    const open = this.open();
    if (!open) return;
    const { gl, map } = open;
    this.marker ??= this.newMarker(gl, map, at);
    this.marker.setLngLat(at);
    // Comes closer but never further away: from 12 it goes to 15, from 17 it stays at 17.
    const view = { center: at, zoom: Math.max(map.getZoom(), CLOSE) };
    if (animated) map.flyTo({ ...view, duration: 800, essential: true });
    else map.jumpTo(view);
  }

  private newMarker(gl: OpenMap['gl'], map: OpenMap['map'], at: Position): Marker {
    const draggable = !this.readonly();
    const marker = new gl.Marker({ color: '#0F2A5C', draggable }).setLngLat(at).addTo(map);
    if (draggable) {
      // The pin already lies where it was dropped, so the view stays put and no direccion is sent.
      marker.on('dragend', () => {
        const { lat, lng } = marker.getLngLat();
        this.at.set([lng, lat]);
        this.valueChange.emit({ lat, lng });
      });
    }
    return marker;
  }
}
