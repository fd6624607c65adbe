import { instantOf, MESES_COMPLETOS, twoDigits } from '@core/days/days';
import type { Reunion } from './reunion';

/* The calendar's arithmetic, by the browser's clock: days, periods, words, and where a meeting stands in its day. */

export type Vista = 'month' | 'week' | 'day';

const HORA_INICIO = 6;
const HORA_FIN = 22;
export const PX_POR_HORA = 54;
export const HORAS = Array.from({ length: HORA_FIN - HORA_INICIO }, (_, index) => HORA_INICIO + index);

const DIAS = ['Domingo', 'Lunes', 'Martes', 'Miércoles', 'Jueves', 'Viernes', 'Sábado'];
export const weekdayNames = ['Lun', 'Mar', 'Mié', 'Jue', 'Vie', 'Sáb', 'Dom'];

const mes = (day: Date): string => MESES_COMPLETOS[day.getMonth()] ?? '';
const conMayuscula = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

export const startOfDay = (day: Date): Date => new Date(day.getFullYear(), day.getMonth(), day.getDate());
export const addDays = (day: Date, count: number): Date => new Date(day.getFullYear(), day.getMonth(), day.getDate() + count);
const startOfWeek = (day: Date): Date => addDays(day, -((day.getDay() + 6) % 7));
export const sameDay = (one: Date, other: Date): boolean => startOfDay(one).getTime() === startOfDay(other).getTime();

/** The days that a view shows: a month brings the ends of its neighbours along. */
export function diasDe(vista: Vista, ref: Date): Date[] {
  const [first, count] =
    vista === 'day'
      ? [ref, 1]
      : vista === 'week'
        ? [startOfWeek(ref), 7]
        : [startOfWeek(new Date(ref.getFullYear(), ref.getMonth(), 1)), 42];
  return Array.from({ length: count }, (_, index) => addDays(first, index));
}

/** The period before or after the one that holds the day. */
export function moverA(vista: Vista, ref: Date, step: 1 | -1): Date {
  if (vista === 'month') return new Date(ref.getFullYear(), ref.getMonth() + step, 1);
  return addDays(ref, vista === 'week' ? 7 * step : step);
}

export function periodLabel(vista: Vista, ref: Date): string {
  if (vista === 'month') return `${conMayuscula(mes(ref))} ${ref.getFullYear()}`;
  if (vista === 'day') return `${DIAS[ref.getDay()]} ${ref.getDate()} ${conMayuscula(mes(ref))}`;
  const [monday, sunday] = [startOfWeek(ref), addDays(startOfWeek(ref), 6)];
  if (monday.getMonth() === sunday.getMonth()) {
    return `${monday.getDate()} – ${sunday.getDate()} ${conMayuscula(mes(monday))} ${monday.getFullYear()}`;
  }
  const short = (day: Date): string => `${day.getDate()} ${conMayuscula(mes(day).slice(0, 3))}`;
  return `${short(monday)} – ${short(sunday)} ${sunday.getFullYear()}`;
}

/** 8:05 a.m. */
export const hm = (instant: Date): string =>
  `${instant.getHours() % 12 || 12}:${twoDigits(instant.getMinutes())} ${mediodia(instant.getHours())}`;
/** 6 a.m. */
export const hourLabel = (hour: number): string => `${hour % 12 || 12} ${mediodia(hour)}`;
const mediodia = (hour: number): string => (hour < 12 ? 'a.m.' : 'p.m.');

/** 8a, 3:15p */
export function hmc(instant: Date): string {
  const minutes = instant.getMinutes();
  return `${instant.getHours() % 12 || 12}${minutes ? `:${twoDigits(minutes)}` : ''}${instant.getHours() < 12 ? 'a' : 'p'}`;
}

/** Lunes, 2 de marzo de 2026 */
export const fechaLarga = (day: Date): string => `${DIAS[day.getDay()]}, ${day.getDate()} de ${mes(day)} de ${day.getFullYear()}`;

/** A meeting in the calendar, on the day on which it starts. */
export interface Cita {
  reunion: Reunion;
  inicio: Date;
}

/** By day (`toDateString`), the earliest first. */
export function citasPorDia(reuniones: readonly Reunion[]): ReadonlyMap<string, Cita[]> {
  const days = new Map<string, Cita[]>();
  const citas = reuniones.flatMap((reunion) => {
    const inicio = instantOf(reunion.fecha_inicio);
    return inicio ? [{ reunion, inicio }] : [];
  });
  for (const cita of citas.sort((a, b) => a.inicio.getTime() - b.inicio.getTime())) {
    const day = cita.inicio.toDateString();
    days.set(day, [...(days.get(day) ?? []), cita]);
  }
  return days;
}

/** Where a meeting stands in the column of its day. */
export interface Bloque extends Cita {
  top: number;
  height: number;
  /** Percent of the column's width. */
  left: number;
  width: number;
}

const minutesOf = (instant: Date): number => instant.getHours() * 60 + instant.getMinutes();
export const topOf = (minutes: number): number => (Math.max(0, minutes - HORA_INICIO * 60) * PX_POR_HORA) / 60;
const PX_POR_MINUTO = PX_POR_HORA / 60;

/** Meetings that overlap share the width: each takes the first column that is free. */
export function positioned(citas: readonly Cita[]): Bloque[] {
  const timed = citas.map((cita) => {
    const desde = minutesOf(cita.inicio);
    const fin = instantOf(cita.reunion.fecha_fin) ?? new Date(cita.inicio.getTime() + 3_600_000);
    // An end on a later day counts by its clock; half an hour is always there to be pressed.
    const minutos = Math.max(30, minutesOf(fin) - desde);
    // What begins before the first hour is drawn at its top, and must not lie under what begins there.
    const visible = Math.max(desde, HORA_INICIO * 60);
    return { cita, desde: visible, hasta: visible + minutos, col: 0, cols: 1 };
  });
  timed.sort((a, b) => a.desde - b.desde || a.hasta - b.hasta);

  let group: typeof timed = [];
  let free: number[] = [];
  let end = -1;
  const close = (): void => {
    for (const one of group) one.cols = free.length;
    [group, free] = [[], []];
  };
  for (const one of timed) {
    if (one.desde >= end) close();
    const col = free.findIndex((until) => until <= one.desde);
    one.col = col < 0 ? free.length : col;
    free[one.col] = one.hasta;
    end = Math.max(end, one.hasta);
    group.push(one);
  }
  close();

  return timed.map(({ cita, desde, hasta, col, cols }) => ({
    ...cita,
    top: topOf(desde),
    height: (hasta - desde) * PX_POR_MINUTO - 2,
    left: (col * 100) / cols,
    width: 100 / cols,
  }));
}
