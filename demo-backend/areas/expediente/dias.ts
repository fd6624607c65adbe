import { dayParts, MESES, twoDigits } from '@core/days/days';

const DAY_MS = 86_400_000;

/* Days as texts, YYYY-MM-DD. */

export const diasEntre = (from: string, to: string): number => Math.round((Date.parse(to) - Date.parse(from)) / DAY_MS);
export const masDias = (day: string, days: number): string => new Date(Date.parse(day) + days * DAY_MS).toISOString().slice(0, 10);

/** The same day so many months later; of a shorter month its last one. */
export function masMeses(day: string, months: number): string {
  const [year = 0, month = 1, date = 1] = dayParts(day) ?? [];
  const last = new Date(Date.UTC(year, month - 1 + months + 1, 0)).getUTCDate();
  return new Date(Date.UTC(year, month - 1 + months, Math.min(date, last))).toISOString().slice(0, 10);
}

/** 05 mar 2026 */
export function diaEscrito(day: string): string {
  const [year, month = 1, date = 1] = dayParts(day) ?? [];
  return `${twoDigits(date)} ${MESES[month - 1]} ${year}`;
}
