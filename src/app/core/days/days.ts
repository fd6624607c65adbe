/** Short months, as the console writes them everywhere. */
export const MESES = ['ene', 'feb', 'mar', 'abr', 'may', 'jun', 'jul', 'ago', 'sep', 'oct', 'nov', 'dic'] as const;

/** The same in full, as sentences have them. */
export const MESES_COMPLETOS = [
  ...['enero', 'febrero', 'marzo', 'abril', 'mayo', 'junio'],
  ...['julio', 'agosto', 'septiembre', 'octubre', 'noviembre', 'diciembre'],
] as const;

export type DayParts = readonly [year: number, month: number, day: number];

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** The instant that a value names, in the platform's reading, or nothing. */
export function instantOf(value: unknown): Date | null {
  if (value === null || value === undefined || value === '') return null;
  const date = value instanceof Date ? value : typeof value === 'number' || typeof value === 'string' ? new Date(value) : null;
  return date && !Number.isNaN(date.getTime()) ? date : null;
}

/** A text that begins with a calendar day is that day, in every time zone; anything else is an instant. */
export function dayParts(value: unknown): DayParts | null {
  if (typeof value === 'string') {
    const day = /^(\d{4})-(\d{2})-(\d{2})/.exec(value.trim());
    if (day) return [Number(day[1]), Number(day[2]), Number(day[3])];
  }
  const instant = instantOf(typeof value === 'string' ? value.trim() : value);
  return instant && [instant.getFullYear(), instant.getMonth() + 1, instant.getDate()];
}

/** YYYY-MM-DD, or the empty text. */
export function toIsoDay(value: unknown): string {
  const parts = dayParts(value);
  return parts ? `${parts[0]}-${twoDigits(parts[1])}-${twoDigits(parts[2])}` : '';
}

/** An instant on the browser's clock, as YYYY-MM-DDTHH:MM. */
export const localClock = (instant: Date): string =>
  `${toIsoDay(instant)}T${twoDigits(instant.getHours())}:${twoDigits(instant.getMinutes())}`;

/** Today in the browser's time zone. */
export const todayIsoDay = (): string => toIsoDay(new Date());

/** Noon of the value's day, for date pickers: far from any change of day. */
export function noonDate(value: unknown): Date | null {
  const parts = dayParts(value);
  return parts && new Date(parts[0], parts[1] - 1, parts[2], 12);
}

/** A day without a time is that calendar day; anything else is an instant, read in the browser's zone. */
export const dayOrInstant = (value: unknown): Date | null =>
  typeof value === 'string' && value.length === 10 ? noonDate(value) : instantOf(value);

/** 24/12/2026, or the empty text. */
export function dayDmy(value: unknown): string {
  const day = dayOrInstant(value);
  return day ? `${twoDigits(day.getDate())}/${twoDigits(day.getMonth() + 1)}/${day.getFullYear()}` : '';
}

/** Midnight of the picked day in the browser's zone, as the records that keep timestamps store it. */
export function localMidnightIso(value: unknown): string | null {
  const parts = dayParts(value);
  return parts && new Date(parts[0], parts[1] - 1, parts[2]).toISOString();
}

/** The last instant of a picked day, for "until" filters. */
export function endOfDay(value: unknown): Date | null {
  const parts = dayParts(value);
  return parts && new Date(parts[0], parts[1] - 1, parts[2], 23, 59, 59, 999);
}
