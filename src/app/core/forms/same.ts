import { idOf } from '@core/names/references';

export type Fields = Readonly<Record<string, unknown>>;

export const isPlain = (value: unknown): value is Fields => (value as object | null | undefined)?.constructor === Object;
export const isNothing = (value: unknown): boolean => value === null || value === undefined || value === '';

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

/** By what a row of a list is known: its key, or its value where it has none or is no record. */
export const identityOf = (row: unknown, key: string): unknown => (isPlain(row) ? (idOf(row[key]) ?? row[key] ?? row) : row);
