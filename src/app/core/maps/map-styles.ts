import { settings } from '@settings';
import type { Map as GlMap, StyleSpecification } from 'mapbox-gl';
import { plainStyle } from './plain-style';

/** The map service's name of each base style. */
const STYLES = {
  streets: 'streets-v12',
  hybrid: 'satellite-streets-v12',
  satellite: 'satellite-v9',
  light: 'light-v11',
} as const;

export type MapStyle = keyof typeof STYLES;

/** What the renderer is given for a base style: the map service's address, or the console's own plain map. */
export function styleOf(key: MapStyle): string | StyleSpecification {
  return settings.mapboxToken ? `mapbox://styles/mapbox/${STYLES[key]}` : plainStyle(key);
}

const changing = new WeakSet<GlMap>();

/**
 * Changes the base style. The renderer would patch the old style into the new one, which drops the page's
 * own layers without a word; loading it anew fires "style.load", upon which they are added again.
 */
export function changeStyle(map: GlMap, key: MapStyle): void {
  changing.add(map);
  map.once('style.load', () => {
    changing.delete(map);
  });
  map.setStyle(styleOf(key), { diff: false } as Parameters<GlMap['setStyle']>[1]);
}

/** Between two base styles a map takes no sources and layers; they are added when the new one has loaded. */
export const hasStyle = (map: GlMap): boolean => !changing.has(map);
