import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { boxOf, closedRing, drawable, openRing, Place, Position, positionOf } from '@core/maps/coordinates';
import type { OpenMap } from '@core/maps/map-loader';
import { hasStyle } from '@core/maps/map-styles';
import { textMarker } from '@core/maps/text-marker';
import type MapboxDraw from '@mapbox/mapbox-gl-draw';
import type { Feature, Polygon } from 'geojson';
import type { Marker } from 'mapbox-gl';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { drawStyles } from './draw-styles';
import { MapCanvas } from './map-canvas';

/** A geofence: its points in drawing order, longitude first. */
export type Ring = Position[];

export interface ExtraPin extends Place {
  color?: string | null;
  label?: string | null;
}

const CALI: Position = [-76.532, 3.4516];
const FENCE = 'mv-fence-readonly';
const FENCE_FILL = 'mv-fence-readonly-fill';
const FENCE_LINE = 'mv-fence-readonly-line';
const NAVY = '#0F2A5C';

const polygonOf = (ring: Ring): Feature<Polygon> => ({
  type: 'Feature',
  properties: {},
  geometry: { type: 'Polygon', coordinates: [closedRing(ring)] },
});
const textOf = (ring: readonly Position[] | null): string => (ring ? JSON.stringify(ring) : '');

/** Shows the geofence of a site and, unless read-only, lets the person draw it, move its corners and delete it. */
@Component({
  selector: 'mv-geofence-editor',
  imports: [Button, MapCanvas, Tooltip],
  template: `
    <mv-map-canvas
      [center]="start().center"
      [zoom]="start().zoom"
      [fullscreen]="host"
      [styleSwitch]="true"
      [drawing]="!readonly()"
      (styled)="restore($event)"
      (opened)="begin($event)"
    />
    @if (lastVertexCount()) {
      <span
        class="tabular pointer-events-none absolute bottom-9 left-3 z-[2] rounded-full bg-[#0F2A5C] px-3 py-1 text-xs font-medium text-white"
        role="status"
      >
        Geocerca activa · {{ lastVertexCount() }} vértices
      </span>
    }
    @if (!readonly()) {
      <span class="absolute right-3 bottom-9 z-[2] rounded-full bg-white shadow">
        <p-button
          icon="pi pi-trash"
          severity="danger"
          [text]="true"
          [rounded]="true"
          ariaLabel="Borrar geocerca"
          pTooltip="Borrar geocerca"
          tooltipPosition="left"
          (onClick)="clearAll()"
        />
      </span>
    }
  `,
  host: {
    class: 'relative block w-full overflow-hidden rounded-[14px]',
    '[style.height]': 'height()',
    '(keydown.escape)': 'keepEscape($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GeofenceEditor {
  readonly height = input('420px');
  /** Open, or closed with its first point again at the end. Fewer than three points are no geofence. */
  readonly coordinates = input<readonly Position[] | null>(null);
  readonly center = input<Place | null>(null);
  readonly readonly = input(false);
  /** One more place to show, such as where an incident was reported. */
  readonly extraPin = input<ExtraPin | null>(null);
  /** The edited geofence, each point once; null when it was deleted. */
  readonly coordinatesChange = output<Ring | null>();
  /** The person has gone on to something else with one or two corners on the map; false once they are drawn to an end or given up. */
  readonly unfinished = output<boolean>();

  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly lastVertexCount = signal(0);
  /** Where the map opens. */
  protected readonly start = computed(() => {
    const center = positionOf(this.center());
    const ring = drawable(this.coordinates());
    return { center: center ?? ring[0] ?? CALI, zoom: center || ring.length >= 3 ? 16 : 12 };
  });

  private readonly open = signal<OpenMap | null>(null);
  private draw: MapboxDraw | null = null;
  private pin: Marker | null = null;
  private initialFitDone = false;
  private lastAppliedCoordsHash = '';
  private lastAppliedExtraPinHash = '';
  private lastCenter: Position | null = null;

  constructor() {
    effect(() => {
      const [coordinates, center, extraPin] = [this.coordinates(), this.center(), this.extraPin()];
      if (this.open()) untracked(() => this.follow(coordinates, positionOf(center), extraPin));
    });
    // Before the button that is pressed, such as "Guardar", has its turn.
    const leave = ({ target }: Event): void => {
      if (!this.host.contains(target as Node)) this.finish();
    };
    document.addEventListener('click', leave, true);
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('click', leave, true);
    });
  }

  protected begin(open: OpenMap): void {
    if (open.Drawing) this.addTools(open.map, open.Drawing);
    this.lastCenter = positionOf(this.center());
    this.open.set(open);
  }

  /** A new base style came without the read-only layers. The polygon tools bring back their own. */
  protected restore({ map }: OpenMap): void {
    const ring = drawable(this.coordinates());
    if (this.open() && this.readonly() && ring.length >= 3) this.drawFence(map, ring);
  }

  protected clearAll(): void {
    this.erase();
    this.tell(null);
  }

  /** Escape ends the drawing, not the dialog around it. */
  protected keepEscape(event: Event): void {
    if (this.draw?.getMode() === 'draw_polygon') event.stopPropagation();
  }

  /**
   * A polygon that lacks only its last click looks finished: whoever goes on means it so. One with too few corners stays
   * as it is, to be gone on with: the tool would drop it without a word.
   */
  private finish(): void {
    if (this.draw?.getMode() !== 'draw_polygon') return;
    const [corners = []] = this.polygons().at(-1)?.coordinates ?? [];
    // The tool counts the one that follows the pointer, and the first one again.
    const isShort = corners.length === 3 || corners.length === 4;
    if (!isShort) this.draw.changeMode('simple_select');
    this.unfinished.emit(isShort);
  }

  private follow(coordinates: readonly Position[] | null, center: Position | null, extraPin: ExtraPin | null): void {
    const text = textOf(coordinates);
    const moved = !!center && (center[0] !== this.lastCenter?.[0] || center[1] !== this.lastCenter[1]);
    this.lastCenter = center;
    // The page's echo of what was drawn here is neither loaded nor fitted again.
    if (text !== this.lastAppliedCoordsHash) {
      this.lastAppliedCoordsHash = text;
      const ring = drawable(coordinates);
      if (ring.length >= 3) {
        this.loadInitial(ring, !this.initialFitDone);
        this.initialFitDone = true;
      } else {
        this.clearPolygonFromMap();
      }
    } else if (moved) {
      this.open()?.map.flyTo({ center, zoom: 16 });
    }

    const key = extraPin ? [extraPin.lat, extraPin.lng, extraPin.color, extraPin.label].join(',') : '';
    if (key !== this.lastAppliedExtraPinHash) {
      this.lastAppliedExtraPinHash = key;
      this.renderExtraPin(extraPin);
    }
  }

  private loadInitial(ring: Ring, fit: boolean): void {
    const map = this.open()?.map;
    if (this.draw) {
      this.erase();
      this.draw.add(polygonOf(ring));
    } else if (map && hasStyle(map)) {
      this.removeFence();
      this.drawFence(map, ring);
    }
    this.lastVertexCount.set(ring.length);
    if (fit) this.fitToCoords(ring, 60, 500);
  }

  private drawFence(map: OpenMap['map'], ring: Ring): void {
    map.addSource(FENCE, { type: 'geojson', data: polygonOf(ring) });
    map.addLayer({ id: FENCE_FILL, type: 'fill', source: FENCE, paint: { 'fill-color': NAVY, 'fill-opacity': 0.18 } });
    map.addLayer({ id: FENCE_LINE, type: 'line', source: FENCE, paint: { 'line-color': NAVY, 'line-width': 2.5 } });
  }

  /** Behind another tab the map has no size to fit anything into: it waits until it is looked at. */
  private fitToCoords(positions: readonly Position[], padding: number, duration: number): void {
    const map = this.open()?.map;
    const box = boxOf(positions);
    if (!map || !box) return;
    if (map.getContainer().clientWidth) map.fitBounds(box, { padding, duration });
    else map.once('resize', () => this.fitToCoords(positions, padding, duration));
  }

  private clearPolygonFromMap(): void {
    this.erase();
    this.removeFence();
    this.lastVertexCount.set(0);
  }

  private removeFence(): void {
    const map = this.open()?.map;
    if (!map || this.draw || !hasStyle(map)) return;
    for (const layer of [FENCE_FILL, FENCE_LINE]) if (map.getLayer(layer)) map.removeLayer(layer);
    if (map.getSource(FENCE)) map.removeSource(FENCE);
  }

  private renderExtraPin(extraPin: ExtraPin | null): void {
    const open = this.open();
    const at = positionOf(extraPin);
    if (!open || !at) {
      this.pin?.remove();
      this.pin = null;
      return;
    }
    this.pin ??= textMarker(
      open,
      at,
      extraPin?.label || 'Ubicación',
      { color: extraPin?.color || '#E63946' },
      { offset: 18, closeButton: false },
    );
    this.pin.setLngLat(at);
    const ring = drawable(this.coordinates());
    if (ring.length >= 3) this.fitToCoords([...ring, at], 60, 400);
    else open.map.flyTo({ center: at, zoom: 16 });
  }

  private addTools(map: OpenMap['map'], Drawing: typeof MapboxDraw): void {
    const draw = new Drawing({ displayControlsDefault: false, controls: { polygon: true, trash: true }, styles: drawStyles() });
    this.draw = draw;
    map.addControl(draw, 'top-left');
    for (const [tool, title] of Object.entries({ polygon: 'Dibujar geocerca', trash: 'Borrar lo seleccionado' })) {
      const button = map.getContainer().querySelector(`.mapbox-gl-draw_${tool}`);
      button?.setAttribute('title', title);
      button?.setAttribute('aria-label', title);
    }
    // Around the button, so as to come before the tool's own listener.
    const trash = map.getContainer().querySelector('.mapbox-gl-draw_trash');
    trash?.parentElement?.addEventListener(
      'click',
      ({ target }) => {
        if (target === trash) this.chooseWhole(draw);
      },
      { capture: true },
    );
    map.on('draw.create', () => this.onCreate());
    map.on('draw.update', () => this.emit());
    map.on('draw.delete', () => this.emit());
    map.on('draw.modechange', () => {
      if (draw.getMode() !== 'draw_polygon') this.unfinished.emit(false);
    });
  }

  /** While the corners show, the tool deletes only a chosen corner; without one the person means the polygon. */
  private chooseWhole(draw: MapboxDraw): void {
    if (draw.getMode() !== 'direct_select' || draw.getSelectedPoints().features.length) return;
    draw.changeMode('simple_select', { featureIds: draw.getSelectedIds() });
  }

  /** There is one geofence: the polygon just drawn, the last of them, takes the place of the others. */
  private onCreate(): void {
    const others = this.draw?.getAll().features.slice(0, -1) ?? [];
    this.draw?.delete(others.map(({ id }) => String(id)));
    this.emit();
  }

  private polygons(): Polygon[] {
    return this.draw?.getAll().features.flatMap(({ geometry }) => (geometry.type === 'Polygon' ? [geometry] : [])) ?? [];
  }

  private emit(): void {
    const ring = openRing((this.polygons().at(-1)?.coordinates[0] ?? []) as Position[]);
    this.tell(ring.length >= 3 ? ring : null);
  }

  private tell(ring: Ring | null): void {
    this.lastVertexCount.set(ring?.length ?? 0);
    this.lastAppliedCoordsHash = textOf(ring);
    this.coordinatesChange.emit(ring);
  }

  private erase(): void {
    // A polygon half drawn is given up, or the tool would go on with one that is no longer there.
    if (this.draw?.getMode() === 'draw_polygon') this.draw.trash();
    this.draw?.deleteAll();
  }
}
