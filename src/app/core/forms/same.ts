import { toIsoDay } from '@core/days/days';
import { idOf } from '@core/names/references';
import { readAmount } from '@core/names/typed-numbers';
import { textOf } from '@core/names/words';

export type Fields = Readonly<Record<string, unknown>>;

export const isPlain = (value: unknown): value is Fields => (value as object | null | undefined)?.constructor === Object;
export const isNothing = (value: unknown): value is '' | null | undefined => value === null || value === undefined || value === '';
/** A nested record, or none so far. */
export const isFields = (value: unknown): value is Fields | '' | null | undefined => isNothing(value) || isPlain(value);

/** Equal for the backend: an embedded record and its bare identifier are the same reference; nothing is nothing. */
export function same(one: unknown, other: unknown): boolean {
  if (isNothing(one) || isNothing(other)) return isNothing(one) && isNothing(other);
  if (one instanceof Date || other instanceof Date) return isoOf(one) === isoOf(other);
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((item, index) => same(item, other[index]));
  if (isPlain(one) && isPlain(other)) return namesOf(one, other).every((name) => same(one[name], other[name]));
  if (isPlain(one) || isPlain(other)) return idOf(one) !== null && idOf(one) === idOf(other);
  return one === other;
}

const isoOf = (value: unknown): unknown => (value instanceof Date && !Number.isNaN(value.getTime()) ? value.toISOString() : value);
export const namesOf = (...records: Fields[]): string[] => [...new Set(records.flatMap((record) => Object.keys(record)))];

/** The items of a text that holds a list. */
export const itemsIn = (text: unknown, mark: string): string[] =>
  textOf(text)
    .split(mark)
    .map((item) => item.trim())
    .filter(Boolean);

/** By what a row of a list is known: its key, or its value where it has none or is no record. */
export const identityOf = (row: unknown, key: string): unknown => (isPlain(row) ? (idOf(row[key]) ?? row[key] ?? row) : row);

/** As it was sent, give or take what a backend makes of it: numbers and days out of texts, and some fields of its own. */
export function stands(stored: unknown, sent: unknown): boolean {
  if (same(stored, sent)) return true;
  if (Array.isArray(stored) && Array.isArray(sent))
    return stored.length === sent.length && sent.every((item, index) => stands(stored[index], item));
  if (isPlain(stored) && isPlain(sent)) {
    const told = Object.keys(sent).filter((name) => !isNothing(sent[name]));
    const added = Object.keys(stored).filter((name) => name !== '_id' && !isNothing(stored[name]) && !told.includes(name));
    return told.length > 0 && added.length <= told.length && told.every((name) => stands(stored[name], sent[name]));
  }
  const [one, other] = [textOf(stored).trim(), textOf(sent).trim()];
  if (!one || !other) return false;
  const isDay = one.length === 10 || other.length === 10;
  return one === other || (readAmount(one) ?? one) === readAmount(other) || (isDay && (toIsoDay(one) || one) === toIsoDay(other));
}
