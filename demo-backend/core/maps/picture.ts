/*
 * Draws a static map as SVG text from the parts of its address. Streets and markers go through the
 * same projection, which puts the requested centre in the middle of the picture. An unreadable
 * view or size gives undefined.
 */
import { nearest } from './places';

/** What the address of a static map picture asks for. */
export interface PictureRequest {
  /** `pin-l+e63946(-76.53,3.45)`, several joined by commas; may be missing. */
  overlay: string;
  /** `-76.53,3.45,16,0` */
  view: string;
  /** `700x420@2x` */
  size: string;
}

/** One map unit is a world of 512 px at zoom 0. */
function project(lng: number, lat: number, zoom: number): { x: number; y: number } {
  // The world doubles in width with each zoom level.
  const scale = 512 * 2 ** zoom;
  const sine = Math.sin((lat * Math.PI) / 180);
  // Web Mercator: y grows towards the south, and the equator lies at half the scale.
  return { x: ((lng + 180) / 360) * scale, y: (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * scale };
}

/**
 * In pixels; streets closer together are left out, which also bounds how many lines get drawn.
 */
const SHORTEST_GAP = 14;

/** A plain picture of the surroundings: a net of streets, the nearest city's name and the markers. */
export function mapPicture({ overlay, view, size }: PictureRequest): string | undefined {
  const [lng = NaN, lat = NaN, zoom = NaN] = view.split(',').map(Number);
  const [, width = NaN, height = NaN] = (/^(\d{1,4})x(\d{1,4})(@2x)?$/.exec(size) ?? []).map(Number);
  if (![lng, lat, zoom, width, height].every(Number.isFinite)) return undefined;
  const centre = project(lng, lat, zoom);
  const at = (longitude: number, latitude: number): [x: number, y: number] => {
    const { x, y } = project(longitude, latitude, zoom);
    return [Math.round(x - centre.x + width / 2), Math.round(y - centre.y + height / 2)];
  };

  const streets = (step: number, stroke: number): string => {
    // Pixels between streets `step` degrees apart. At zoom 12, 0.002 degrees make 11.7 and are
    // dropped, while 0.01 make 58 and are drawn.
    const gap = (512 * 2 ** zoom * step) / 360;
    if (gap < SHORTEST_GAP) return '';
    // One more on each side, because snapping can move the middle line by half a step.
    const [columns, rows] = [Math.ceil(width / gap / 2) + 1, Math.ceil(height / gap / 2) + 1];
    // Streets sit on multiples of the step, so they keep their place on the ground when the view
    // moves.
    const snap = (value: number): number => Math.round(value / step) * step;
    const lines = [
      ...Array.from({ length: 2 * columns + 1 }, (_, k) => `M${at(snap(lng) + (k - columns) * step, lat)[0]} 0V${height}`),
      ...Array.from({ length: 2 * rows + 1 }, (_, k) => `M0 ${at(lng, snap(lat) + (k - rows) * step)[1]}H${width}`),
    ];
    return `<path d="${lines.join('')}" stroke="#dfe1dc" stroke-width="${stroke}"/>`;
  };
  const markers = [...overlay.matchAll(/pin-[sl][^(]*?(?:\+([0-9a-f]{3,6}))?\((-?[\d.]+),(-?[\d.]+)\)/g)].map(
    ([, colour = 'e63946', x, y]) => {
      const [left, top] = at(Number(x), Number(y));
      // The tip of the pin is the path's origin and lands on the coordinates; its round head is
      // centred 28 px above.
      return `<path transform="translate(${left} ${top})" d="M0 0C-4-10-14-16-14-28a14 14 0 0 1 28 0C14-16 4-10 0 0Z" fill="#${colour}" stroke="#fff" stroke-width="2"/><circle cx="${left}" cy="${top - 28}" r="5" fill="#fff"/>`;
    },
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<rect width="100%" height="100%" fill="#f8f7f2"/>${streets(0.002, 4)}${streets(0.01, 9)}
<text x="12" y="${height - 12}" font-family="sans-serif" font-size="14" fill="#64748b">${nearest(lat, lng).ciudad}</text>${markers.join('')}</svg>`;
}
