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

/** The same where the field may stay empty. */
export const readOptional = (value: unknown, what: string, limits?: Limits): number | null =>
  value === null || value === undefined || (typeof value === 'string' && !value.trim()) ? null : readNumber(value, what, limits);

/** A record as it is edited, with every typed number read. */
export type Read<T> = { [Field in keyof T]: number extends T[Field] ? number : T[Field] };
