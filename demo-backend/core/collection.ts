import { randomBytes } from 'node:crypto';
import { idOf } from '@core/names/references';
import type { Demo } from './area';
import type { SignedIn } from './auth';
import { Kinds, kindsIn, likeTheOthers } from './one-value';
import { answerList, answerPicker, embed, Fields, ListOptions, merge, pick, Stored } from './records';
import { forbidden, notFound } from './refusal';
import type { Who } from './routes';

export const newId = (): string => randomBytes(12).toString('hex');

function freeze<T>(value: T): T {
  if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return value;
  Object.values(value).forEach(freeze);
  return Object.freeze(value);
}

/** Records in memory. They never change in place: `update` lays a new one over the old. */
export class Collection<T extends Stored> {
  private made?: Map<string, T>;
  /** As the company's first records have them. */
  private kinds?: Kinds;

  /** A large seed comes as a function: it runs when somebody first asks for a record. */
  constructor(private readonly seed: readonly T[] | (() => readonly T[]) = []) {}

  private get records(): Map<string, T> {
    const seed = (): readonly T[] => (typeof this.seed === 'function' ? this.seed() : this.seed);
    return (this.made ??= new Map(seed().map((record) => [record._id, freeze(record)])));
  }

  get size(): number {
    return this.records.size;
  }

  all(): T[] {
    return [...this.records.values()];
  }

  get(id: string): T | undefined {
    return this.records.get(id);
  }

  /** The record, or a refusal that tells the person that it is gone. */
  need(id: string): T {
    const record = this.records.get(id);
    if (!record) throw notFound();
    return record;
  }

  find(test: (record: T) => boolean): T | undefined {
    for (const record of this.records.values()) if (test(record)) return record;
    return undefined;
  }

  filter(test: (record: T) => boolean): T[] {
    return this.all().filter(test);
  }

  /** Adds a record, or puts it in place of the one with its identifier. */
  put(record: T): T {
    const sound = freeze(this.sound(record));
    this.records.set(sound._id, sound);
    return sound;
  }

  /** As a record has to be, or a refusal: one value where the others have one. `put` does it by itself. */
  sound(record: T): T {
    return likeTheOthers(record, (this.kinds ??= kindsIn(this.records.values())));
  }

  add(record: Omit<T, '_id'>): T {
    return this.put({ _id: newId(), created_at: new Date().toISOString(), ...record } as unknown as T);
  }

  update(id: string, change: Partial<T>): T {
    return this.put({ ...this.need(id), ...change, updated_at: new Date().toISOString() });
  }

  remove(id: string): T {
    const record = this.need(id);
    this.records.delete(id);
    return record;
  }
}

/** What a route is asked about one record: `id` is its own, every other name a field by which it hangs under another. */
type Place = Readonly<Record<string, string>>;

export interface CollectionRoutes<T extends Stored> extends ListOptions<T> {
  /** `/centros-costo`, or `/employees/:employee_id/documents` for the records with that `employee_id`. */
  path: string;
  records: Collection<T>;
  /** Who may read, and who may write: permissions of the area. */
  read: Who;
  write: Who;
  /** Where creating or deleting asks for another permission. */
  create?: Who;
  remove?: Who;
  /** Whose records someone finds here, as in `(arma, user) => seesCentre(user, arma.centro_id)`. Nobody stores one out of his own sight. */
  visible?: (record: T, user: SignedIn) => boolean;
  /** Begins the names of its events: `armas` gives `armas:insert`, `armas:update` and `armas:delete`. */
  name?: string;
  /** Further events after each write, as in `ausencias:changed`. */
  events?: readonly string[];
  /** Fields that are worked out for each answer. */
  computed?: Readonly<Record<string, (record: T) => unknown>>;
  /** Stored fields that only the backend changes: states, counts, records that hang under this one. */
  fixed?: readonly string[];
  /** What a new record has when nothing else was sent. */
  defaults?: (user: SignedIn) => Partial<T>;
  /** The last word before a record is stored: refuse it, or give it back completed. */
  check?: (next: T, stored: T | undefined, user: SignedIn) => T | undefined;
  /** The last word before a record is deleted: throw a refusal to keep it. */
  checkRemoval?: (record: T, user: SignedIn) => void;
  /** After a write: what else follows from it. */
  written?: (record: T, what: 'insert' | 'update' | 'delete') => void;
  /** Anyone signed in may pick from this list, and without the permission sees just these fields. */
  pickerFields?: readonly string[];
}

/** A plain collection: its list, one record, create, change and delete, with events and permissions. */
export function collectionRoutes<T extends Stored>({ api, auth, events }: Demo, options: CollectionRoutes<T>): void {
  const { path, records, read, write, name, computed = {}, fixed = [], references, check, pickerFields } = options;
  const { visible = () => true } = options;
  const untouched = [...fixed, ...Object.keys(computed)];
  const readers: Who = pickerFields ? 'signed in' : read;
  const now = (): string => new Date().toISOString();

  const complete = (record: T): T => {
    const worked = Object.entries(computed).map(([field, work]) => [field, work(record)] as const);
    return { ...record, ...Object.fromEntries(worked) };
  };
  const hangsUnder = (place: Place) => (record: T) =>
    Object.entries(place).every(([field, id]) => field === 'id' || idOf((record as Fields)[field]) === id);
  const need = (params: unknown, user: SignedIn): T => {
    const place = params as Place;
    const record = records.need(place['id'] ?? '');
    if (!hangsUnder(place)(record) || !visible(record, user)) throw notFound();
    return record;
  };
  const store = (next: T, stored: T | undefined, user: SignedIn): T => {
    const sound = records.sound(next);
    const checked = check?.(sound, stored, user) ?? sound;
    if (!visible(checked, user)) throw forbidden();
    return records.put(checked);
  };
  const told = (what: 'insert' | 'update' | 'delete', record: T): { item: T } => {
    options.written?.(record, what);
    if (name) events.emit(`${name}:${what}`, { _id: record._id });
    for (const event of options.events ?? []) events.emit(event, { _id: record._id });
    return { item: embed(complete(records.get(record._id) ?? record), references) };
  };

  api.get(path, readers, ({ params, query, user }) => {
    const here = records.filter(hangsUnder(params as Place)).filter((record) => visible(record, user));
    const isPicker = pickerFields && !auth.allows(user, read);
    return isPicker ? answerPicker(here, query, options, pickerFields) : answerList(here.map(complete), query, options);
  });
  api.get(`${path}/:id`, readers, ({ params, user }) => {
    const record = embed(complete(need(params, user)), references);
    return { item: !pickerFields || auth.allows(user, read) ? record : pick(record, pickerFields) };
  });
  api.post(path, options.create ?? write, ({ params, body, user }) => {
    const fresh = { ...options.defaults?.(user), created_at: now() } as Fields as T;
    const sent = merge(fresh, body, { references, fixed: untouched });
    return told('insert', store({ ...sent, ...(params as Place), _id: newId() }, undefined, user));
  });
  api.put(`${path}/:id`, write, ({ params, body, user }) => {
    const stored = need(params, user);
    const next = merge(stored, body, { references, fixed: [...untouched, ...Object.keys(params)] });
    return told('update', store({ ...next, updated_at: now() }, stored, user));
  });
  api.delete(`${path}/:id`, options.remove ?? write, ({ params, user }) => {
    const record = need(params, user);
    options.checkRemoval?.(record, user);
    told('delete', records.remove(record._id));
    return { ok: true };
  });
}
