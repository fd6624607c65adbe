/*
 * Answers map searches from a fixed list of Colombian cities and landmarks, by text or by
 * coordinates. For text, find looks for a known name first and otherwise places an address near
 * its city, and geocode wraps the result as GeoJSON. For coordinates, nearest picks the city and
 * reverseGeocode makes up a street in it. Invented details come from a hash of the input, so
 * nothing has to be remembered for the same question to get the same answer.
 */
import { foldForMatch } from '@core/lists/word-filter';
import { createHash } from 'node:crypto';

interface Place {
  nombre: string;
  ciudad: string;
  departamento: string;
  lat: number;
  lng: number;
}

/**
 * The order counts: the first city wins when an address names two, or when two are equally near.
 */
const CITIES: readonly [ciudad: string, departamento: string, lat: number, lng: number][] = [
  ['Bogotá', 'Cundinamarca', 4.6533, -74.0836],
  ['Medellín', 'Antioquia', 6.2442, -75.5812],
  ['Cali', 'Valle del Cauca', 3.4516, -76.532],
  ['Barranquilla', 'Atlántico', 10.9685, -74.7813],
  ['Cartagena', 'Bolívar', 10.391, -75.4794],
  ['Bucaramanga', 'Santander', 7.1193, -73.1227],
  ['Pereira', 'Risaralda', 4.8133, -75.6961],
  ['Manizales', 'Caldas', 5.0689, -75.5174],
  ['Armenia', 'Quindío', 4.5339, -75.6811],
  ['Ibagué', 'Tolima', 4.4389, -75.2322],
  ['Cúcuta', 'Norte de Santander', 7.8939, -72.5078],
  ['Neiva', 'Huila', 2.9273, -75.2819],
  ['Popayán', 'Cauca', 2.4448, -76.6147],
  ['Pasto', 'Nariño', 1.2136, -77.2811],
  ['Santa Marta', 'Magdalena', 11.2408, -74.199],
  ['Villavicencio', 'Meta', 4.142, -73.6266],
  ['Palmira', 'Valle del Cauca', 3.5394, -76.3036],
  ['Buenaventura', 'Valle del Cauca', 3.8801, -77.0312],
];

/**
 * A city carries its own name as `nombre` too, and find tells cities from landmarks by that.
 */
const city = ([ciudad, departamento, lat, lng]: (typeof CITIES)[number]): Place => ({ nombre: ciudad, ciudad, departamento, lat, lng });

/**
 * Cities stand first, and filtering keeps the order, so `Bogotá` gives the city before its square
 * and its airport.
 */
const PLACES: readonly Place[] = [
  ...CITIES.map(city),
  { nombre: 'Plaza de Bolívar', ciudad: 'Bogotá', departamento: 'Cundinamarca', lat: 4.5981, lng: -74.076 },
  { nombre: 'Aeropuerto El Dorado', ciudad: 'Bogotá', departamento: 'Cundinamarca', lat: 4.7016, lng: -74.1469 },
  { nombre: 'Parque de las Luces', ciudad: 'Medellín', departamento: 'Antioquia', lat: 6.2459, lng: -75.5716 },
  { nombre: 'Plaza de Caycedo', ciudad: 'Cali', departamento: 'Valle del Cauca', lat: 3.4517, lng: -76.5319 },
  { nombre: 'Parque del Perro', ciudad: 'Cali', departamento: 'Valle del Cauca', lat: 3.4297, lng: -76.5443 },
  { nombre: 'Torre del Reloj', ciudad: 'Cartagena', departamento: 'Bolívar', lat: 10.4228, lng: -75.5494 },
];

/** The same number from 0 to 1 for the same text, so that an address always lies at the same spot. */
function fraction(text: string): number {
  // The first four bytes of the hash as a whole number, divided by 2^32: 0 can come out, 1 can't.
  return createHash('sha1').update(text).digest().readUInt32BE() / 2 ** 32;
}

/**
 * The set drops the repeated name of a city: `Cali, Valle del Cauca, Colombia`.
 */
const fullName = ({ nombre, ciudad, departamento }: Place): string => [...new Set([nombre, ciudad, departamento, 'Colombia'])].join(', ');

interface Found {
  place: Place;
  label: string;
  kind: 'place' | 'poi' | 'address';
  relevance: number;
}

/** Places by name, and any address with a known city in it, at a spot of its own near the centre. */
function find(text: string): Found[] {
  // The country goes first, because `Cali, Colombia` is not a piece of `Cali, Valle del Cauca,
  // Colombia`.
  const wanted = foldForMatch(text.replace(/,?\s*colombia\s*$/i, ''));
  // An empty text is part of every name, so a search for just `Colombia` would otherwise return
  // the whole list.
  if (!wanted) return [];
  const named = PLACES.filter((place) => foldForMatch(fullName(place)).includes(wanted));
  if (named.length) {
    return named.map((place) => ({ place, label: fullName(place), kind: place.nombre === place.ciudad ? 'place' : 'poi', relevance: 1 }));
  }
  // The spaces around both texts make the city match as whole words only, so `calima` doesn't
  // count as Cali.
  const around = CITIES.map(city).find(({ ciudad }) => ` ${wanted} `.includes(` ${foldForMatch(ciudad)} `));
  // Without a digit it isn't taken for an address.
  if (!around || !/\d/.test(wanted)) return [];
  // At most 0.025 degrees either way, under 3 km: a fraction of 0.75 gives 0.0125. The seed makes
  // latitude and longitude move independently.
  const offset = (seed: string): number => (fraction(seed + wanted) - 0.5) * 0.05;
  const place = { ...around, lat: around.lat + offset('lat'), lng: around.lng + offset('lng') };
  // Only the part before the first comma is kept from the search, followed by the city's full
  // name: `Calle 5 # 10-20, Cali` ends as `Calle 5 # 10-20, Cali, Valle del Cauca, Colombia`.
  return [{ place, label: `${text.split(',')[0]?.trim() ?? ''}, ${fullName(around)}`, kind: 'address', relevance: 0.9 }];
}

/** The answer of a forward search, with the fields of both forms that the map service has. */
export function geocode(text: string, limit = 5): object {
  // GeoJSON wants longitude before latitude, the reverse of the order in CITIES.
  const features = find(text)
    .slice(0, limit)
    .map(({ place, label, kind, relevance }, index) => ({
      type: 'Feature',
      id: `${kind}.${index}`,
      relevance,
      text: place.nombre,
      place_name: label,
      place_type: [kind],
      center: [place.lng, place.lat],
      geometry: { type: 'Point', coordinates: [place.lng, place.lat] },
      properties: {
        name: label.split(',')[0],
        full_address: label,
        place_formatted: label.split(', ').slice(1).join(', '),
        feature_type: kind,
        coordinates: { longitude: place.lng, latitude: place.lat },
      },
    }));
  return { type: 'FeatureCollection', query: [text], features };
}

export function nearest(lat: number, lng: number): Place {
  // Squared degrees are enough to compare, and this near the equator a degree measures almost the
  // same in both directions.
  const distance = (place: Place): number => (place.lat - lat) ** 2 + (place.lng - lng) ** 2;
  // There is no largest distance, so even a point abroad gets one of these cities.
  return CITIES.map(city).reduce((best, other) => (distance(other) < distance(best) ? other : best));
}

/** The answer of a reverse search: a street of the nearest city. */
export function reverseGeocode(lat: number, lng: number): object {
  const { ciudad, departamento } = nearest(lat, lng);
  // Four decimals are about 11 metres; points that round alike share one address.
  const spot = `${lat.toFixed(4)},${lng.toFixed(4)}`;
  // A whole number from 1 to `most`: a fraction of 0.5 with 120 gives 1 + 60 = 61. Each seed draws
  // its own number for the same spot.
  const number = (seed: string, most: number): number => 1 + Math.floor(fraction(seed + spot) * most);
  const road = `${number('way', 2) === 1 ? 'Carrera' : 'Calle'} ${number('road', 120)}`;
  const house_number = `${number('corner', 99)}-${number('door', 89)}`;
  const suburb = `Comuna ${number('suburb', 20)}`;
  const address = { road, house_number, suburb, city: ciudad, state: departamento, country: 'Colombia', country_code: 'co' };
  return {
    lat: String(lat),
    lon: String(lng),
    display_name: [road, house_number, suburb, ciudad, departamento, 'Colombia'].join(', '),
    address,
  };
}
