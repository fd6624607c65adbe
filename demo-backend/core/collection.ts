import { randomBytes } from 'node:crypto';
import type { Demo } from './area';
import { answerList, embed, Fields, ListOptions, merge, pick, Stored } from './records';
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
  private readonly records: Map<string, T>;

  constructor(seed: readonly T[] = []) {
    this.records = new Map(seed.map((record) => [record._id, freeze(record)]));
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
    this.records.set(record._id, freeze(record));
    return record;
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

export interface CollectionRoutes<T extends Stored> extends ListOptions<T> {
  /** `/centros-costo` */
  path: string;
  records: Collection<T>;
  /** Who may read, and who may write: permissions of the area. */
  read: Who;
  write: Who;
  /** Where deleting asks for another permission. */
  remove?: Who;
  /** Begins the names of its events: `armas` gives `armas:insert`, `armas:update` and `armas:delete`. */
  name?: string;
  /** Further events after each write, as in `ausencias:changed`. */
  events?: readonly string[];
  /** Fields that are worked out for each answer. */
  computed?: Readonly<Record<string, (record: T) => unknown>>;
  /** Stored fields that only the backend changes: states, counts, records that hang under this one. */
  fixed?: readonly string[];
  /** What a new record has when nothing else was sent. */
  defaults?: () => Partial<T>;
  /** The last word before a record is stored: refuse it, or give it back completed. */
  check?: (next: T, stored: T | undefined) => T | undefined;
  /** Anyone signed in may pick from this list, and without the permission sees just these fields. */
  pickerFields?: readonly string[];
}

/** A plain collection: its list, one record, create, change and delete, with events and permissions. */
export function collectionRoutes<T extends Stored>({ api, auth, events }: Demo, options: CollectionRoutes<T>): void {
  const { path, records, read, write, name, computed = {}, fixed = [], references, check, pickerFields } = options;
  const ignored = [...fixed, ...Object.keys(computed)];
  const complete = (record: T): T => ({
    ...record,
    ...Object.fromEntries(Object.entries(computed).map(([field, work]) => [field, work(record)])),
  });
  const shown = (record: T): T => embed(complete(record), references);
  const readers: Who = pickerFields ? 'signed in' : read;

  const told = (what: 'insert' | 'update' | 'delete', record: T): { item: T } => {
    if (name) events.emit(`${name}:${what}`, { _id: record._id });
    for (const event of options.events ?? []) events.emit(event, { _id: record._id });
    return { item: shown(record) };
  };
  const store = (next: T, stored?: T): T => records.put(check?.(next, stored) ?? next);
  const now = (): string => new Date().toISOString();

  api.get(path, readers, ({ query, user }) => {
    const answer = answerList(records.all().map(complete), query, options);
    if (!pickerFields || auth.allows(user, read)) return answer;
    return { ...answer, items: answer.items.map((record) => pick(record, pickerFields)) };
  });
  api.get(`${path}/:id`, readers, ({ params, user }) => {
    const record = shown(records.need(params.id));
    if (auth.allows(user, read)) return { item: record };
    if (!pickerFields) throw forbidden();
    return { item: pick(record, pickerFields) };
  });
  api.post(path, write, ({ body }) => {
    const fresh = { _id: newId(), created_at: now(), ...options.defaults?.() } as Fields as T;
    return told('insert', store(merge(fresh, body, { references, fixed: ignored })));
  });
  api.put(`${path}/:id`, write, ({ params, body }) => {
    const stored = records.need(params.id);
    return told('update', store({ ...merge(stored, body, { references, fixed: ignored }), updated_at: now() }, stored));
  });
  api.delete(`${path}/:id`, options.remove ?? write, ({ params }) => {
    told('delete', records.remove(params.id));
    return { ok: true };
  });
}
