import { readAmount } from '@core/names/typed-numbers';
import { refuse } from './refusal';

interface Limits {
  min?: number;
  max?: number;
}

/** A number as people type it, "18.500.000" or "9,54", or a sentence on what is wrong with it. */
export function readNumber(value: unknown, what: string, { min = 0, max = Infinity }: Limits = {}): number {
  const number = readAmount(value);
  if (number === null) {
    const typed = typeof value === 'string' ? value.trim() : '';
    throw refuse(422, typed ? `${what}: «${typed}» no es un número.` : `${what}: escriba un número.`, { code: 'bad_number' });
  }
  if (number < min) throw refuse(422, `${what}: no puede ser menor que ${min}.`, { code: 'bad_number' });
  if (number > max) throw refuse(422, `${what}: no puede ser mayor que ${max}.`, { code: 'bad_number' });
  return number;
}

/** The same for what can only be counted, as days. */
export function readWhole(value: unknown, what: string, limits?: Limits): number {
  const number = readNumber(value, what, limits);
  if (!Number.isInteger(number)) throw refuse(422, `${what}: escriba un número entero.`, { code: 'bad_number' });
  return number;
}

/** A number, where the field may stay empty. */
export const readOptional = (value: unknown, what: string, limits?: Limits): number | null =>
  value === null || value === undefined || (typeof value === 'string' && !value.trim()) ? null : readNumber(value, what, limits);

/** What was typed, without the blanks around it. */
export const text = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

/** A day as YYYY-MM-DD, nothing, or a sentence on what is wrong with it. */
export function readDay(value: unknown, what: string): string | null {
  const day = text(value).slice(0, 10);
  if (!day) return null;
  const at = /^\d{4}-\d\d-\d\d$/.test(day) ? Date.parse(day) : NaN;
  // The platform takes 31 February for 3 March.
  if (Number.isNaN(at) || new Date(at).toISOString().slice(0, 10) !== day) throw refuse(422, `${what}: la fecha no es válida.`);
  return day;
}

/** A record as it is edited, with every typed number read. */
export type Read<T> = { [Field in keyof T]: number extends T[Field] ? number : T[Field] };
