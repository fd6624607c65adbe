/*
 * Turns the recorded stays of a person into one entry per site, measures distances, and writes
 * distances, durations and times as Spanish labels. The functions keep no state:
 * `unidadesVisitadas` builds the records that `estadiaLabel` later reads. The range choices stand
 * here too, with the special value that the stores compare against.
 */
import { instantOf } from '@core/days/days';
import { Position, positionOf } from '@core/maps/coordinates';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf, Ref } from '@core/names/references';
import { groupedNumber } from '@core/names/words';

/* One person's way over some time, and the sites on it. */

/** One stay inside a site, cut to the range that was asked for. */
export interface PresenciaHistorica {
  /**
   * A stay whose reference gives no record with an `_id` is left out of the grouping.
   */
  un_id?: Ref<{
    _id?: string;
    nombre?: string | null;
    direccion?: string | null;
    gps_punto?: { coordinates?: readonly unknown[] | null } | null;
  }>;
  recorte_desde?: string | null;
  recorte_hasta?: string | null;
  segundos_en_rango?: number | null;
  sigue_abierta?: boolean | null;
}

export interface UnidadVisitada {
  unId: string;
  nombre: string;
  /** Its place on the map, if it has one. */
  ll: Position | null;
  /** From 1, by the first entry. */
  orden: number;
  desde: string | null;
  hasta: string | null;
  segundos: number;
  ingresos: number;
  /**
   * True once one of the stays is still open; the label then leaves out `hasta`.
   */
  sigueAdentro: boolean;
}

/**
 * A value that gives no instant counts as 0 and so sorts before present-day times.
 */
const timeOf = (value: string | null | undefined): number => instantOf(value)?.getTime() ?? 0;

/** The stays of each site together, in the order in which the person came to them. */
export function unidadesVisitadas(presencias: readonly PresenciaHistorica[]): UnidadVisitada[] {
  const visited = new Map<string, UnidadVisitada>();
  for (const { un_id, recorte_desde = null, recorte_hasta = null, segundos_en_rango, sigue_abierta } of presencias) {
    const unidad = recordOf(un_id);
    if (!unidad?._id) continue;
    const before = visited.get(unidad._id);
    const point = unidad.gps_punto?.coordinates;
    // Each stay replaces its site's entry with one that includes it: two stays of 600 s give 1,200
    // s and 2 entries. `hasta` moves to the latest end, while `desde` stays that of the first stay
    // met, so the stays of a site have to come oldest first.
    visited.set(unidad._id, {
      unId: unidad._id,
      nombre: capitalizeUnitName(unidad.nombre || 'Sin nombre'),
      ll: point?.length === 2 ? positionOf({ lng: point[0] as number, lat: point[1] as number }) : null,
      orden: 0,
      desde: before ? before.desde : recorte_desde,
      hasta: before && timeOf(before.hasta) >= timeOf(recorte_hasta) ? before.hasta : recorte_hasta,
      segundos: (before?.segundos ?? 0) + (segundos_en_rango ?? 0),
      ingresos: (before?.ingresos ?? 0) + 1,
      sigueAdentro: !!before?.sigueAdentro || !!sigue_abierta,
    });
  }
  // Numbers are given only after sorting; until here `orden` is 0.
  return [...visited.values()].sort((a, b) => timeOf(a.desde) - timeOf(b.desde)).map((unidad, index) => ({ ...unidad, orden: index + 1 }));
}

const EARTH_KM = 6371;
const radians = (degrees: number): number => (degrees * Math.PI) / 180;

/**
 * Great-circle distance by the haversine formula; positions carry the longitude first. The cap at
 * 1 matters for points on opposite sides of the globe, where rounding could push the value above 1
 * and `asin` would return NaN.
 */
export function haversineKm([lngA, latA]: Position, [lngB, latB]: Position): number {
  const half = (a: number, b: number): number => Math.sin(radians(b - a) / 2) ** 2;
  const chord = half(latA, latB) + Math.cos(radians(latA)) * Math.cos(radians(latB)) * half(lngA, lngB);
  return 2 * EARTH_KM * Math.asin(Math.sqrt(Math.min(1, chord)));
}

/** "420 m", "12,30 km" */
export function distanciaLabel(kilometres: number): string {
  if (kilometres < 1) return `${Math.round(kilometres * 1000)} m`;
  // 1234.5 becomes "1234.50", is split at the dot, and only the whole part is grouped: "1.234,50
  // km".
  const [whole = '', fraction = ''] = kilometres.toFixed(2).split('.');
  return `${groupedNumber(Number(whole))},${fraction} km`;
}

/** Whole minutes first: 7,190 s are 2 hours, not 1 hour and 60 minutes. */
export function duracionLabel(seconds: number): string {
  if (seconds < 60) return 'menos de 1 min';
  const minutes = Math.round(seconds / 60);
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
  // A part that is zero drops out: 3,600 s give 1 and 0, which reads "1 h".
  return [hours ? `${hours} h` : '', rest ? `${rest} min` : ''].filter(Boolean).join(' ');
}

/** 08:05 a. m. */
export const horaCorta = (value: unknown): string =>
  instantOf(value)?.toLocaleTimeString('es-CO', { hour: '2-digit', minute: '2-digit', hour12: true }) ?? '—';

/** "08:05 a. m. — 09:10 a. m. · 1 h 5 min · 2 ingresos" */
export function estadiaLabel({ desde, hasta, segundos, ingresos, sigueAdentro }: UnidadVisitada): string {
  const stay = `${horaCorta(desde)} — ${sigueAdentro ? 'sigue adentro' : horaCorta(hasta)} · ${duracionLabel(segundos)}`;
  return ingresos > 1 ? `${stay} · ${ingresos} ingresos` : stay;
}

/**
 * Stands for two chosen dates in a field that otherwise holds minutes, so it has to be tested for
 * before anything is calculated with the value.
 */
export const CUSTOM_RANGE = -1;

export const RANGE_OPTIONS: readonly { label: string; value: number }[] = [
  { label: 'Últimos 5 min', value: 5 },
  { label: 'Últimos 10 min', value: 10 },
  { label: 'Últimos 30 min', value: 30 },
  { label: 'Últimos 45 min', value: 45 },
  { label: 'Última hora', value: 60 },
  { label: 'Últimas 2 horas', value: 120 },
  { label: 'Últimas 3 horas', value: 180 },
  { label: 'Últimas 4 horas', value: 240 },
  { label: 'Últimas 6 horas', value: 360 },
  { label: 'Últimas 12 horas', value: 720 },
  { label: 'Últimas 24 horas', value: 1440 },
  { label: 'Un día y una hora concretos…', value: CUSTOM_RANGE },
];
