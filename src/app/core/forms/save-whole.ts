import { HttpErrorResponse } from '@angular/common/http';
import { idOf } from '@core/names/references';
import { mergeMap, Observable, of, OperatorFunction, switchMap, throwError } from 'rxjs';

type Fields = Readonly<Record<string, unknown>>;

const isPlain = (value: unknown): value is Fields => (value as object | null | undefined)?.constructor === Object;
const isNothing = (value: unknown): boolean => value === null || value === undefined || value === '';

/** Equal for the backend: an embedded record and its bare identifier are the same reference; nothing is nothing. */
function same(one: unknown, other: unknown): boolean {
  if (isNothing(one) || isNothing(other)) return isNothing(one) && isNothing(other);
  if (one instanceof Date || other instanceof Date) return isoOf(one) === isoOf(other);
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((item, index) => same(item, other[index]));
  if (isPlain(one) && isPlain(other)) return namesOf(one, other).every((name) => same(one[name], other[name]));
  if (isPlain(one) || isPlain(other)) return idOf(one) !== null && idOf(one) === idOf(other);
  return one === other;
}

const isoOf = (value: unknown): unknown => (value instanceof Date && !Number.isNaN(value.getTime()) ? value.toISOString() : value);
const namesOf = (...records: Fields[]): string[] => [...new Set(records.flatMap((record) => Object.keys(record)))];

/** Lays what was changed from `before` to `after` over the stored record, nested records field by field. */
export function withChanges<Body extends object>(stored: Body, before: Body, after: Body): Body {
  return overlay(stored as Fields, before as Fields, after as Fields) as Body;
}

function overlay(stored: Fields, before: Fields, after: Fields): Fields {
  const result: Record<string, unknown> = { ...stored };
  for (const name of namesOf(before, after)) {
    const [kept, old, now] = [stored[name], before[name], after[name]];
    if (same(old, now)) continue;
    // A reference is replaced whole, and what was taken out is cleared: left out, the backend would keep it.
    if (isPlain(kept) && isPlain(old) && isPlain(now) && !idOf(now)) result[name] = overlay(kept, old, now);
    else result[name] = Array.isArray(kept) && Array.isArray(now) ? mergeRows(kept, Array.isArray(old) ? old : [], now) : (now ?? null);
  }
  return result;
}

/** A list keeps the rows that another person added, changed or took out meanwhile. What both changed is as it was left here. */
function mergeRows(kept: readonly unknown[], old: readonly unknown[], now: readonly unknown[]): readonly unknown[] {
  if (same(kept, old)) return now;
  const has = (rows: readonly unknown[], row: unknown): boolean => rows.some((other) => same(other, row));
  const replaced = old.filter((row) => !has(now, row));
  if (replaced.some((row) => isPlain(row) && !has(kept, row))) return now;
  const merged = kept.filter((row) => !has(replaced, row));
  for (const [place, row] of now.entries()) if (!has(old, row) && !has(merged, row)) merged.splice(place, 0, row);
  return merged;
}

/**
 * Saves a record that the backend takes only whole: reads the stored one again and lays over it just
 * what was changed here, so that the second person's save doesn't take back the first one's. When the
 * reading fails, the save has failed.
 */
export function saveWhole<Body extends object, Answer>(save: {
  /** The stored record, as a body to send. */
  read: () => Observable<Body>;
  /** The body as the form was filled, and as it is now. */
  before: Body;
  after: Body;
  write: (body: Body) => Observable<Answer>;
}): Observable<Answer> {
  return save.read().pipe(switchMap((stored) => save.write(withChanges(stored, save.before, save.after))));
}

/** The stored record out of its list, where it has no address of its own. Gone from there, it counts as not found. */
export function recordIn<Item extends { _id?: string | null }>(id: string): OperatorFunction<{ items?: Item[] }, Item> {
  return mergeMap(({ items = [] }) => {
    const item = items.find(({ _id }) => _id === id);
    return item ? of(item) : throwError(() => new HttpErrorResponse({ status: 404 }));
  });
}
