/*
 * Gives the polygon drawing tool its map layers, told apart by the geometry and the role of each
 * feature. Later layers lie over earlier ones, so the corners stay visible on top of outline and
 * fill.
 */
import type { LayerSpecification } from 'mapbox-gl';

const NAVY = '#0F2A5C';
const ROUND = { 'line-cap': 'round', 'line-join': 'round' } as const;

/** How the polygon tools draw, in place of their own colours. */
export function drawStyles(): object[] {
  // No layer names a source: the drawing tool adds its own to those that come without one.
  const layers: Omit<LayerSpecification, 'source'>[] = [
    { id: 'mv-draw-area', type: 'fill', filter: ['==', '$type', 'Polygon'], paint: { 'fill-color': NAVY, 'fill-opacity': 0.18 } },
    {
      id: 'mv-draw-outline',
      type: 'line',
      filter: ['==', '$type', 'Polygon'],
      layout: ROUND,
      paint: { 'line-color': NAVY, 'line-width': 2.5 },
    },
    {
      id: 'mv-draw-line',
      type: 'line',
      filter: ['==', '$type', 'LineString'],
      layout: ROUND,
      paint: { 'line-color': NAVY, 'line-width': 2 },
    },
    {
      id: 'mv-draw-vertex',
      type: 'circle',
      filter: ['all', ['==', '$type', 'Point'], ['==', 'meta', 'vertex']],
      paint: { 'circle-radius': 6, 'circle-color': '#F4C430', 'circle-stroke-color': NAVY, 'circle-stroke-width': 2 },
    },
  ];
  return layers;
}
