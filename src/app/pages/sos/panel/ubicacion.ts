import { positionOf } from '@core/maps/coordinates';
import { outsideServices, settings } from '@settings';
import type { PosicionSos } from '../alerta-sos';
import type { DireccionResuelta } from '../reverse-geocoding-service';

const VIEWS = { card: { zoom: 16, size: '700x420@2x' }, full: { zoom: 17, size: '1280x720@2x' } } as const;

/** Address of a picture of the map with the sender on it; empty without a position. */
export function mapStaticUrl(gps: PosicionSos | null | undefined, view: keyof typeof VIEWS = 'card'): string {
  const position = positionOf(gps);
  if (!position) return '';
  const place = position.join(',');
  const { zoom, size } = VIEWS[view];
  const token = encodeURIComponent(settings.mapboxToken);
  return `${outsideServices.mapImages}/styles/v1/mapbox/streets-v12/static/pin-l+e63946(${place})/${place},${zoom},0/${size}?access_token=${token}`;
}

/** 3,451600 */
const decimals = (value: number, places: number): string =>
  value.toLocaleString('es-CO', { minimumFractionDigits: places, maximumFractionDigits: places });

/** Latitude and longitude as operators read them out; empty without a position. */
export function coordenadas(gps: PosicionSos | null | undefined, between = ', '): string {
  const position = positionOf(gps);
  return position ? `${decimals(position[1], 6)}${between}${decimals(position[0], 6)}` : '';
}

/** "12,50 m", or nothing. */
export const metros = (value: number | null | undefined, unit = 'm'): string =>
  typeof value === 'number' ? `${decimals(value, 2)} ${unit}` : '';

/** The public map search at that place. */
export const mapSearchUrl = ({ lat, lng }: PosicionSos): string => `${outsideServices.mapSearch}?q=${lat},${lng}`;

/** "Comuna 19 - Sur" */
export const zonaDe = (direccion: DireccionResuelta | undefined): string =>
  [direccion?.comuna, direccion?.sector].filter(Boolean).join(' - ');
