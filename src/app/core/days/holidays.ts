import { instantOf, noonDate, toIsoDay } from './days';

/* Colombia's public holidays and working days, for the console and the demo backend. Days are local dates at noon. */

const day = (year: number, month: number, date: number): Date => new Date(year, month - 1, date, 12);

export function sumarDias(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(moved.getDate() + days);
  return moved;
}

/** A Monday stays; any other day moves on to the next one. */
const siguienteLunes = (date: Date): Date => sumarDias(date, (8 - date.getDay()) % 7);

/** Easter Sunday, by the Gregorian reckoning of Meeus, Jones and Butcher. */
export function fechaPascua(year: number): Date {
  const div = (value: number, by: number): number => Math.floor(value / by);
  const golden = year % 19;
  const century = div(year, 100);
  const inCentury = year % 100;
  const shift = div(century - div(century + 8, 25) + 1, 3);
  const moon = (19 * golden + century - div(century, 4) - shift + 15) % 30;
  const weekday = (32 + 2 * (century % 4) + 2 * div(inCentury, 4) - moon - (inCentury % 4)) % 7;
  const late = div(golden + 11 * moon + 22 * weekday, 451);
  const days = moon + weekday - 7 * late + 114;
  return day(year, div(days, 31), (days % 31) + 1);
}

const FIJOS = [
  [1, 1],
  [5, 1],
  [7, 20],
  [8, 7],
  [12, 8],
  [12, 25],
] as const;
/** Kept on the Monday after them. */
const TRASLADADOS = [
  [1, 6],
  [3, 19],
  [6, 29],
  [8, 15],
  [10, 12],
  [11, 1],
  [11, 11],
] as const;
/** Thursday and Friday before Easter, and three Mondays after it. */
const DESDE_PASCUA = [-3, -2, 43, 64, 71] as const;

const years = new Map<number, ReadonlySet<string>>();

/** The holidays of a year as YYYY-MM-DD. */
export function festivosColombia(year: number): ReadonlySet<string> {
  const known = years.get(year);
  if (known) return known;
  const easter = fechaPascua(year);
  const days = [
    ...FIJOS.map(([month, date]) => day(year, month, date)),
    ...TRASLADADOS.map(([month, date]) => siguienteLunes(day(year, month, date))),
    ...DESDE_PASCUA.map((days) => sumarDias(easter, days)),
  ];
  const holidays = new Set(days.map(toIsoDay));
  years.set(year, holidays);
  return holidays;
}

export const esFestivo = (date: Date): boolean => festivosColombia(date.getFullYear()).has(toIsoDay(date));

/** Monday to Saturday without the holidays, from one day to another, both included. */
export function contarDiasHabiles(from: Date | null | undefined, to: Date | null | undefined): number {
  const last = noonDate(instantOf(to));
  let count = 0;
  for (let date = noonDate(instantOf(from)); date && last && date <= last; date = sumarDias(date, 1)) {
    if (date.getDay() !== 0 && !esFestivo(date)) count++;
  }
  return count;
}
