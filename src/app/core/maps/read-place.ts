export interface TypedPlace {
  lat: number;
  lng: number;
}

const NUMBER = String.raw`(-?\d{1,3}(?:\.\d+)?)`;
const WITH_COMMA = String.raw`(-?\d{1,3},\d+)`;

/** Where a text can hold a place, the surest first: in a link, the marked place comes before the middle of the picture. */
const PATTERNS = [
  `!3d${NUMBER}!4d${NUMBER}`,
  `[?&](?:q|query|ll|destination)=${NUMBER},\\s*${NUMBER}`,
  `@${NUMBER},${NUMBER}`,
  // "4,65" alone are no two numbers.
  `${NUMBER}\\s*[,;]\\s*${NUMBER}(?![.,]?\\d)`,
  `${WITH_COMMA}\\s*[,;]\\s*${WITH_COMMA}`,
].map((pattern) => new RegExp(pattern, 'g'));

/** With its islands. */
const isInColombia = ({ lat, lng }: TypedPlace): boolean => lat > -4.3 && lat < 16 && lng > -82 && lng < -66.8;

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/**
 * A place in Colombia as people type or paste it: "4.65, -74.10", "4,65; -74,10", or a link of a map service, which is
 * read and never opened. Nothing for any other text.
 */
export function readPlace(text: string): TypedPlace | null {
  const typed = decoded(text).replace(/[−–]/g, '-');
  const places = PATTERNS.flatMap((pattern) =>
    Array.from(typed.matchAll(pattern), ([, lat = '', lng = '']) => ({
      lat: Number(lat.replace(',', '.')),
      lng: Number(lng.replace(',', '.')),
    })),
  );
  return places.find(isInColombia) ?? null;
}

/** What is said where a text is no such place. */
export const PLACE_FORMAT = 'Formato: 4.65, -74.10';
