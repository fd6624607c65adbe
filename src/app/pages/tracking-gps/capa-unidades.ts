/*
 * Draws the sites as one symbol layer and reports which pin the pointer is over, or null when it
 * leaves. A feature's number is its index in the stored pins, and that is how an event leads back
 * to its site. The pins are kept here so that mount can fill a new style with them.
 */
import type { GeoJSONSource, Map as GlMap } from 'mapbox-gl';
import { hasStyle } from '@core/maps/map-styles';
import { pinDeUnidad } from './dibujos';
import { UnPin } from './presencia';

/** The sites, as grey pins under the people. */
export class CapaUnidades {
  private pins: readonly UnPin[] = [];

  constructor(
    private readonly map: GlMap,
    over: (pin: UnPin | null) => void,
  ) {
    map.on('mousemove', 'unidades', ({ features, originalEvent: { target } }) => {
      // When the pointer is on an element above the map, the target is not the canvas and the
      // answer is null.
      over((target === map.getCanvas() && this.pins[Number(features?.[0]?.id)]) || null);
    });
    map.on('mouseleave', 'unidades', () => {
      over(null);
    });
  }

  mount(): void {
    const { map } = this;
    if (map.getSource('unidades')) return;
    map.addImage('unidad', pinDeUnidad(), { pixelRatio: 2 });
    map.addSource('unidades', { type: 'geojson', data: this.points() });
    // Anchored at the bottom, the tip of the pin marks the place. Overlap is allowed, so crowded
    // pins are not left out.
    map.addLayer({
      id: 'unidades',
      type: 'symbol',
      source: 'unidades',
      layout: { 'icon-image': 'unidad', 'icon-anchor': 'bottom', 'icon-allow-overlap': true, 'icon-ignore-placement': true },
      paint: { 'icon-opacity': 0.85 },
    });
  }

  show(pins: readonly UnPin[]): void {
    // Stored even without a style; mount then draws them.
    this.pins = pins;
    if (hasStyle(this.map)) this.map.getSource<GeoJSONSource>('unidades')?.setData(this.points());
  }

  private points() {
    // The id must remain the array index, or the pointer handler would name the wrong site.
    const features = this.pins.map(({ lng, lat }, id) => ({
      type: 'Feature' as const,
      id,
      properties: {},
      geometry: { type: 'Point' as const, coordinates: [lng, lat] },
    }));
    return { type: 'FeatureCollection' as const, features };
  }
}
