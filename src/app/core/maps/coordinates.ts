/** Longitude first, the order of the map's geometry. */
export type Position = [longitude: number, latitude: number];

/** A point as records and forms hold it: numbers, or texts that hold numbers. */
export interface Place {
  lat?: number | string | null;
  lng?: number | string | null;
}

/** Null and the empty text are no coordinates, though the platform reads both as 0. */
function degrees(value: unknown, limit: number): number | null {
  const number = typeof value === 'string' && value.trim() ? Number(value) : typeof value === 'number' ? value : NaN;
  return Math.abs(number) <= limit ? number : null;
}

/** Where a place lies, or nothing when a half of it is missing or beyond the globe. */
export function positionOf(place: Place | null | undefined): Position | null {
  const latitude = degrees(place?.lat, 90);
  const longitude = degrees(place?.lng, 180);
  return latitude === null || longitude === null ? null : [longitude, latitude];
}

/** The pairs of a stored line that can be drawn. */
export function drawable(line: readonly (readonly unknown[])[] | null | undefined): Position[] {
  return (line ?? []).flatMap((pair) => {
    const position = positionOf({ lng: pair[0] as number, lat: pair[1] as number });
    return position ? [position] : [];
  });
}

/** South-west and north-east corner of what holds every position. */
export function boxOf(positions: readonly Position[]): [Position, Position] | null {
  if (!positions.length) return null;
  const longitudes = positions.map((position) => position[0]);
  const latitudes = positions.map((position) => position[1]);
  return [
    [Math.min(...longitudes), Math.min(...latitudes)],
    [Math.max(...longitudes), Math.max(...latitudes)],
  ];
}

function isClosed(ring: readonly Position[]): boolean {
  const [first, last] = [ring[0], ring.at(-1)];
  return !!first && !!last && ring.length > 1 && first[0] === last[0] && first[1] === last[1];
}

/** As the map's geometry wants a polygon: the first point again at the end. */
export function closedRing(ring: readonly Position[]): Position[] {
  const [first] = ring;
  return first && !isClosed(ring) ? [...ring, first] : [...ring];
}

/** As the console stores and sends a geofence: each point once. */
export function openRing(ring: readonly Position[]): Position[] {
  return isClosed(ring) ? ring.slice(0, -1) : [...ring];
}
