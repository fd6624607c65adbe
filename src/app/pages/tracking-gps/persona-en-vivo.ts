import { numberIn } from '@core/names/words';
import { instantOf, twoDigits } from '@core/days/days';
import { Position, positionOf } from '@core/maps/coordinates';
import { capitalizePersonName } from '@core/names/capitalize';

/* People who report where they are, as the live map reads them. */

/** The last report of one person. */
export interface PosicionEnVivo {
  employee_id: string;
  lat?: number | null;
  lng?: number | null;
  /** In place of the two numbers. */
  location?: { coordinates?: readonly unknown[] | null } | null;
  /** When the phone was there. */
  ts?: string | null;
  nombre?: string | null;
  apellidos?: string | null;
  role?: string | null;
  avatar_url?: string | null;
  /** Up to 1 a fraction, above it a percentage. */
  battery?: number | null;
  /** Metres a second. */
  speed?: number | null;
  is_moving?: boolean | null;
  /** The site in which the person is marked. */
  un_id?: string | null;
  /** The device says that it makes its place up. */
  mock?: boolean | null;
  /** Metres around the place. */
  accuracy?: number | null;
}

export type RoleKey = 'supervisor' | 'rondero' | 'portero' | 'otro';

/** How each role looks on the map and beside it. */
export interface RoleMarkerStyle {
  label: string;
  plural: string;
  color: string;
  /** On `color`. */
  fg: string;
  text: string;
  chipBg: string;
  /** A drawing 24 units wide, in the current colour. */
  icon: string;
}

const outline = (path: string): string =>
  `<path d="${path}" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/>`;

export const ROLE_STYLES = {
  supervisor: {
    label: 'Supervisor',
    plural: 'Supervisores',
    color: '#0F2A5C',
    fg: '#FFFFFF',
    text: '#0F2A5C',
    chipBg: 'rgba(15,42,92,0.10)',
    icon: outline('M5 19a3 3 0 1 0 0-6 3 3 0 0 0 0 6m14 0a3 3 0 1 0 0-6 3 3 0 0 0 0 6M5 16h6l3-6h4M8 10h4l2 0M16 6h2l1 7'),
  },
  rondero: {
    label: 'Rondero',
    plural: 'Ronderos',
    color: '#10B981',
    fg: '#FFFFFF',
    text: '#047857',
    chipBg: 'rgba(16,185,129,0.14)',
    icon: outline('M13 4.5v.01M8 21l3-6 2.5 2.5V21M7 12l2-3.5 4-.5 2 3 3 1M11 15l1-7'),
  },
  portero: {
    label: 'Portero',
    plural: 'Porteros',
    color: '#F4C430',
    fg: '#0F2A5C',
    text: '#B57E00',
    chipBg: 'rgba(244,196,48,0.20)',
    icon: '<path d="M12 2 4 5v6c0 5 3.4 9 8 11 4.6-2 8-6 8-11V5Z" fill="currentColor"/>',
  },
  otro: {
    label: 'Otro',
    plural: 'Otros',
    color: '#64748b',
    fg: '#FFFFFF',
    text: '#475569',
    chipBg: 'rgba(100,116,139,0.14)',
    icon: '<path d="M12 12a4.5 4.5 0 1 0 0-9 4.5 4.5 0 0 0 0 9m-8 9a8 8 0 0 1 16 0Z" fill="currentColor"/>',
  },
} as const satisfies Record<RoleKey, RoleMarkerStyle>;

export const ROLE_KEYS = Object.keys(ROLE_STYLES) as RoleKey[];

export function roleKeyOf(role: string | null | undefined): RoleKey {
  const text = role?.toLowerCase() ?? '';
  if (text.includes('super')) return 'supervisor';
  if (text.includes('rond')) return 'rondero';
  return text.includes('port') ? 'portero' : 'otro';
}

/** Where a record lies, whichever of its forms it has. */
export function placeOf({ lat, lng, location }: Pick<PosicionEnVivo, 'lat' | 'lng' | 'location'>): Position | null {
  const [own, [x, y]] = [[numberIn(lat), numberIn(lng)], (location?.coordinates ?? []).map(numberIn)];
  if (own[0] !== null && own[1] !== null) return positionOf({ lat: own[0], lng: own[1] });
  return typeof x === 'number' && typeof y === 'number' ? positionOf({ lat: y, lng: x }) : null;
}

/** As it is shown: an empty name reads "Sin Nombre". */
export const personName = ({ nombre, apellidos }: Pick<PosicionEnVivo, 'nombre' | 'apellidos'>): string =>
  capitalizePersonName(`${nombre ?? ''} ${apellidos ?? ''}`.trim() || 'Sin nombre');

export function bateriaPct(battery: number | null | undefined): number | null {
  const level = numberIn(battery);
  return level === null ? null : Math.round(level <= 1 ? level * 100 : level);
}

/** Only of somebody on the move. */
export function kmh({ speed, is_moving }: Pick<PosicionEnVivo, 'speed' | 'is_moving'>): number | null {
  const metres = numberIn(speed);
  return is_moving && metres !== null && metres >= 0 ? Math.round(metres * 36) / 10 : null;
}

/** 14:03, or a dash. */
export function clock(value: unknown): string {
  const instant = instantOf(value);
  return instant ? `${twoDigits(instant.getHours())}:${twoDigits(instant.getMinutes())}` : '—';
}

export function relTime(value: unknown, now: number): string {
  const instant = instantOf(value);
  if (!instant) return '—';
  const minutes = Math.floor((now - instant.getTime()) / 60_000);
  if (minutes < 1) return 'hace segundos';
  if (minutes < 60) return `hace ${minutes} min`;
  const hours = Math.floor(minutes / 60);
  return hours === 1 ? 'hace 1 hora' : `hace ${hours} horas`;
}

const ACTIVE_WINDOW_MS = 300_000;
const STALE_AFTER_MS = 180_000;

const ageOf = (ts: string | null | undefined, now: number): number => now - (instantOf(ts)?.getTime() ?? NaN);

/** Reported within 5 minutes. */
export const isActive = ({ ts }: Pick<PosicionEnVivo, 'ts'>, now: number): boolean => ageOf(ts, now) <= ACTIVE_WINDOW_MS;
/** Said nothing for more than 3. */
export const isStale = ({ ts }: Pick<PosicionEnVivo, 'ts'>, now: number): boolean => ageOf(ts, now) > STALE_AFTER_MS;
