/*
 * Builds a complete style for the renderer from one set of colours and one GeoJSON source. Each
 * layer picks its shapes from that source by their "clase" property, except the two backgrounds,
 * which need no shapes. Layers are painted in list order, so the ground comes first and the
 * borders and names lie over it; the satellite style stops at the ground.
 */
import type { ExpressionSpecification, LayerSpecification, StyleSpecification } from 'mapbox-gl';
import type { MapStyle } from './map-styles';

/*
 * The map that the console draws when no map service is set: Colombia and its neighbours by hand, no tiles.
 * Its geography lies in public/mapas; the colours of each base style stand here.
 */

/** A faint net of streets: close up it shows how far one moved, and in which direction. */
export const STREETS = 'calles';

interface Colours {
  land: string;
  colombia: string;
  sea: string;
  river: string;
  ridge: string;
  /** How much of the net of streets shows. */
  streets: number;
  /**
   * Shared by the lines of departments, neighbours and the country's own border.
   */
  border: string;
  text: string;
  /**
   * Also fills the city dots, whose ring takes the text colour.
   */
  halo: string;
}

/**
 * Hybrid and satellite share these. Satellite has none of the layers that read border, text and
 * halo.
 */
const FROM_ABOVE = {
  land: '#4c6148',
  colombia: '#5d7552',
  sea: '#24506b',
  river: '#3d6d86',
  ridge: '#8a8260',
  streets: 0.3,
  border: '#f4e9b8',
  text: '#ffffff',
  halo: '#26362a',
};

/**
 * Keyed by MapStyle, so a new base style doesn't compile until it has its colours.
 */
const COLOURS: Readonly<Record<MapStyle, Colours>> = {
  streets: {
    land: '#e9ece7',
    colombia: '#f8f7f2',
    sea: '#c9dfec',
    river: '#a9cde0',
    ridge: '#dcd9c6',
    streets: 0.55,
    border: '#8b9bb0',
    text: '#334155',
    halo: '#ffffff',
  },
  light: {
    land: '#eceef0',
    colombia: '#f8f9fa',
    sea: '#d6dde4',
    river: '#cbd5de',
    ridge: '#e6e8ea',
    streets: 0.55,
    border: '#a3afbd',
    text: '#475569',
    halo: '#ffffff',
  },
  hybrid: FROM_ABOVE,
  satellite: FROM_ABOVE,
};

/**
 * Lets a layer take several classes at once, as "mar" and "lago" share the sea's fill.
 */
const of = (...kinds: string[]): LayerSpecification['filter'] => ['in', ['get', 'clase'], ['literal', kinds]];
/**
 * The stops are pairs of zoom and value, in rising zoom. Base 1 is a straight line: 11, 0, 13,
 * 0.55 gives 0.275 at zoom 12. A higher base keeps the growth for the upper end of each interval.
 */
const byZoom = (base: number, ...stops: number[]): ExpressionSpecification =>
  ['interpolate', ['exponential', base], ['zoom'], ...stops] as unknown as ExpressionSpecification;

export function plainStyle(key: MapStyle): StyleSpecification {
  const colour = COLOURS[key];
  const shape = { source: 'geografia' };
  const line = { ...shape, type: 'line', layout: { 'line-join': 'round', 'line-cap': 'round' } } as const;
  // The id doubles as the class to show, so renaming a label's layer changes what it selects. What
  // is in more is spread last and replaces whole properties, as the "ciudad" label does with its
  // filter; layout is merged key by key instead.
  const label = (id: string, size: unknown, more: Partial<LayerSpecification> = {}, layout = {}): LayerSpecification =>
    ({
      ...shape,
      id,
      type: 'symbol',
      filter: of(id),
      layout: {
        'text-field': ['get', 'nombre'],
        'text-font': ['Inter Variable', 'sans-serif'],
        'text-size': size,
        'text-max-width': 7,
        ...layout,
      },
      paint: { 'text-color': colour.text, 'text-halo-color': colour.halo, 'text-halo-width': 1.2 },
      ...more,
    }) as LayerSpecification;

  // The order matters: the sea comes after the ridges and the net of streets and hides both where
  // they reach over water. The ridge width goes from 3 at zoom 3 to 192 at zoom 9, six doublings.
  // Rivers of rank 1 show at every zoom, those of rank 2 from zoom 5.
  const ground: LayerSpecification[] = [
    { id: 'tierra', type: 'background', paint: { 'background-color': colour.land } },
    { ...shape, id: 'colombia', type: 'fill', filter: of('colombia'), paint: { 'fill-color': colour.colombia } },
    {
      ...line,
      id: 'sierra',
      filter: of('sierra'),
      // Doubles with each zoom level: as wide on the ground at every scale.
      paint: {
        'line-color': colour.ridge,
        'line-opacity': 0.55,
        'line-width': byZoom(2, 3, 3, 9, 192),
        'line-blur': byZoom(2, 3, 3, 9, 192),
      },
      maxzoom: 10,
    },
    {
      id: 'calles',
      type: 'background',
      minzoom: 11,
      paint: { 'background-pattern': STREETS, 'background-opacity': byZoom(1, 11, 0, 13, colour.streets) },
    },
    { ...shape, id: 'mar', type: 'fill', filter: of('mar', 'lago'), paint: { 'fill-color': colour.sea } },
    {
      ...line,
      id: 'rio',
      filter: ['all', of('rio'), ['<=', ['get', 'rango'], ['step', ['zoom'], 1, 5, 2]]] as never,
      paint: { 'line-color': colour.river, 'line-width': byZoom(1.6, 4, 0.8, 8, 2.5, 16, 24) },
    },
  ];
  // Dots and city names use the same rank steps, so that they appear together: rank 1 first, rank
  // 2 from zoom 5, rank 3 past 6.5. A dot without a rank counts as 2, which fits the neighbours'
  // names beginning at zoom 5. Where names collide, the lower rank is placed first and wins.
  const names: LayerSpecification[] = [
    {
      ...line,
      id: 'departamentos',
      filter: of('departamentos'),
      minzoom: 4.5,
      paint: { 'line-color': colour.border, 'line-opacity': 0.55, 'line-width': byZoom(1.6, 5, 0.6, 10, 1.6), 'line-dasharray': [3, 2] },
    },
    { ...line, id: 'vecinos', filter: of('vecinos'), paint: { 'line-color': colour.border, 'line-opacity': 0.5, 'line-width': 0.8 } },
    { ...line, id: 'frontera', filter: of('frontera'), paint: { 'line-color': colour.border, 'line-width': byZoom(1.6, 4, 1.2, 10, 3) } },
    label('nombre-mar', 12, { maxzoom: 8 }, { 'text-letter-spacing': 0.15 }),
    label('pais', 13, { maxzoom: 7 }, { 'text-letter-spacing': 0.1, 'text-transform': 'uppercase' }),
    label(
      'departamento',
      byZoom(1.6, 6, 10, 9, 13),
      { minzoom: 6.2, maxzoom: 11 },
      { 'text-transform': 'uppercase', 'text-letter-spacing': 0.06 },
    ),
    {
      ...shape,
      id: 'punto',
      type: 'circle',
      filter: [
        'all',
        of('ciudad', 'ciudad-vecina'),
        ['<=', ['coalesce', ['get', 'rango'], 2], ['step', ['zoom'], 1, 5, 2, 6.5, 3]],
      ] as never,
      maxzoom: 11,
      paint: {
        'circle-radius': byZoom(1.6, 4, 2, 9, 4),
        'circle-color': colour.halo,
        'circle-stroke-color': colour.text,
        'circle-stroke-width': 1.4,
      },
    },
    label('ciudad-vecina', 11, { minzoom: 5, maxzoom: 11 }, { 'text-offset': [0, 0.9], 'text-anchor': 'top' }),
    label(
      'ciudad',
      byZoom(1.6, 4, 11, 10, 16, 15, 22),
      { filter: ['all', of('ciudad'), ['<=', ['get', 'rango'], ['step', ['zoom'], 1, 5, 2, 6.5, 3]]] as never },
      {
        'text-variable-anchor': ['top', 'left', 'right', 'bottom'],
        'text-radial-offset': 0.6,
        'text-justify': 'auto',
        'symbol-sort-key': ['get', 'rango'],
      },
    ),
  ];
  // The data's address is resolved against the page's base, so it still holds when the console is
  // served from a subfolder.
  return {
    version: 8,
    sources: {
      geografia: { type: 'geojson', data: new URL('mapas/geografia.json', document.baseURI).href },
    },
    layers: key === 'satellite' ? ground : [...ground, ...names],
  };
}
