import { drawable, Position, positionOf } from '@core/maps/coordinates';
import { recordOf } from '@core/names/references';
import type { Feature, FeatureCollection } from 'geojson';
import type { FillLayerSpecification, LineLayerSpecification } from 'mapbox-gl';
import type { PuntoRonda, PuntoTrack, Ronda } from '../ronda';

/* What the map of a round shows, and how far it can be trusted. */

/** From so many metres on, a position only says where somebody was about. */
const IMPRECISO_M = 75;
/** Metres of a degree of latitude. */
const GRADO_M = 111_320;

/** How far off a scan may lie, where that is too far for the line; nothing for an exact one. */
export function impreciseAcc({ gps }: Pick<PuntoRonda, 'gps'>): number | null {
  return typeof gps?.accuracy === 'number' && gps.accuracy > IMPRECISO_M ? Math.round(gps.accuracy) : null;
}

/** Latitude and longitude, or nothing where the phone sent just a half of them. */
export function coordenadas({ gps }: Pick<PuntoRonda, 'gps'>): string {
  const [lng, lat] = positionOf(gps) ?? [];
  return lat === undefined || lng === undefined ? '' : `${lat.toFixed(5)}, ${lng.toFixed(5)}`;
}

/** For the order of time; what has none comes last. */
const tsOrLast = (time: string | null | undefined): number => Date.parse(time ?? '') || Infinity;

const enOrden = <Item>(items: readonly Item[], timeOf: (item: Item) => string | null | undefined): Item[] =>
  items
    .map((item) => ({ item, at: tsOrLast(timeOf(item)) }))
    .sort((a, b) => (a.at === b.at ? 0 : a.at - b.at))
    .map(({ item }) => item);

/** A phone without a fix reports zeros. */
function lugarDe(place: { lat: number; lng: number } | null | undefined): Position | null {
  return place?.lat && place.lng ? positionOf(place) : null;
}

export interface Escaneo {
  punto: PuntoRonda;
  en: Position;
}

export interface Recorrido {
  /** What was scanned somewhere, in the order of time. */
  escaneos: Escaneo[];
  track: Position[];
  /** The site's geofence, closed. */
  geocerca: Position[];
}

/** `servidor`: the fixes that the backend keeps apart; without any, those of the round itself count. */
export function recorridoDe(ronda: Ronda, servidor: readonly PuntoTrack[] = []): Recorrido {
  const lugares = (fixes: readonly PuntoTrack[]): Position[] => fixes.map(lugarDe).filter((en) => en !== null);
  const track = lugares(enOrden(servidor, ({ ts }) => ts));
  const poligono = recordOf(ronda.un_id)?.gps_coordenadas;
  return {
    escaneos: enOrden(ronda.puntos ?? [], ({ timestamp }) => timestamp).flatMap((punto) => {
      const en = lugarDe(punto.gps);
      return en ? [{ punto, en }] : [];
    }),
    track: track.length ? track : lugares(ronda.track_gps ?? []),
    geocerca: poligono?.type === 'Polygon' ? drawable((poligono.coordinates as Position[][] | null | undefined)?.[0]) : [],
  };
}

export const hasGpsData = ({ escaneos, track, geocerca }: Recorrido): boolean => escaneos.length + track.length + geocerca.length > 0;

/** Around a scan of which only so much is known. */
export function accuracyCircle([lng, lat]: Position, metros: number): Position[] {
  const paralelo = GRADO_M * Math.cos((lat * Math.PI) / 180) || 1;
  return Array.from({ length: 49 }, (_, k) => {
    const angle = (k / 48) * 2 * Math.PI;
    return [lng + (Math.cos(angle) * metros) / paralelo, lat + (Math.sin(angle) * metros) / GRADO_M];
  });
}

export interface Capa {
  id: string;
  data: Feature | FeatureCollection;
  fill?: FillLayerSpecification['paint'];
  line: LineLayerSpecification['paint'];
}

const NAVY = '#0F2A5C';
const ORO = '#F4C430';

const linea = (coordinates: Position[]): Feature => ({ type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates } });
const poligono = (ring: Position[]): Feature => ({ type: 'Feature', properties: {}, geometry: { type: 'Polygon', coordinates: [ring] } });

/** From the lowest to the highest. */
export function capasDe({ escaneos, track, geocerca }: Recorrido): Capa[] {
  const vagos = escaneos.filter(({ punto }) => impreciseAcc(punto) !== null);
  const exactos = escaneos.filter(({ punto }) => impreciseAcc(punto) === null).map(({ en }) => en);
  const circulos = vagos.map(({ punto, en }) => poligono(accuracyCircle(en, punto.gps?.accuracy ?? 0)));
  const capas: (Capa | false)[] = [
    geocerca.length >= 4 && {
      id: 'un-geocerca',
      data: poligono(geocerca),
      fill: { 'fill-color': NAVY, 'fill-opacity': 0.08 },
      line: { 'line-color': NAVY, 'line-width': 2.5, 'line-opacity': 0.7, 'line-dasharray': [3, 2] },
    },
    track.length >= 2 && {
      id: 'track',
      data: linea(track),
      line: { 'line-color': ORO, 'line-width': 5, 'line-opacity': 0.95, 'line-dasharray': [2, 1.3] },
    },
    exactos.length >= 2 && {
      id: 'qr-route',
      data: linea(exactos),
      line: { 'line-color': NAVY, 'line-width': 4.5, 'line-opacity': 0.85 },
    },
    circulos.length > 0 && {
      id: 'qr-imprecise',
      data: { type: 'FeatureCollection', features: circulos },
      fill: { 'fill-color': ORO, 'fill-opacity': 0.1 },
      line: { 'line-color': '#B57E00', 'line-width': 1.4, 'line-opacity': 0.45, 'line-dasharray': [2, 2] },
    },
  ];
  return capas.filter((capa) => capa !== false);
}
