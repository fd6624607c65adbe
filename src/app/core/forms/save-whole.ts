import { Observable, switchMap } from 'rxjs';
import { idOf } from '@core/names/references';

type Fields = Readonly<Record<string, unknown>>;

/** Equal for the backend: a reference is its identifier, whether the record is embedded or not; nothing is nothing. */
function same(one: unknown, other: unknown): boolean {
  const plain = (value: unknown): unknown => {
    if (value === undefined || value === '') return null;
    if (value instanceof Date) return value.toISOString();
    if (Array.isArray(value)) return value.map(plain);
    if (typeof value !== 'object' || value === null) return value;
    const id = idOf(value);
    if (id) return id;
    return Object.fromEntries(
      Object.entries(value)
        .filter(([, inner]) => plain(inner) !== null)
        .sort(([a], [b]) => (a < b ? -1 : 1))
        .map(([name, inner]) => [name, plain(inner)]),
    );
  };
  return JSON.stringify(plain(one)) === JSON.stringify(plain(other));
}

/** The fields that differ, with their new values. */
export function changedFields<Body extends object>(before: Body, after: Body): Partial<Body> {
  const old = before as Fields;
  return Object.fromEntries(Object.entries(after).filter(([name, value]) => !same(old[name], value))) as Partial<Body>;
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
  const changes = changedFields(save.before, save.after);
  return save.read().pipe(switchMap((stored) => save.write({ ...stored, ...changes })));
}
