import { matchesAllWords } from '@core/lists/word-filter';
import { alphabetically } from '@core/names/alphabet';

/*
 * What happens to records between the memory and the console, as plain functions: a page of a list, references
 * that travel embedded and are stored as identifiers, and a change laid over what is stored.
 */

export interface Stored {
  _id: string;
}
export type Fields = Readonly<Record<string, unknown>>;
export type Query = Readonly<Record<string, string | undefined>>;

/** Anything that knows a record by its identifier: a collection, or a part of its fields (`only`). */
export interface Lookup {
  get(id: string): object | undefined;
}

/** Field → where its identifier leads. Names lead into nested records and lists: `cursos.curso_id`. */
export type References = Readonly<Record<string, Lookup>>;

export interface ListOptions<T> {
  /** Where the words of `search` are looked for. */
  search?: readonly string[];
  /** Filters that mean something else than "this field has this value". */
  filters?: Readonly<Record<string, (record: T, value: string) => boolean>>;
  /** Parameters that choose no records. Any other one is a field, and asks for its value. */
  ignored?: readonly string[];
  references?: References;
  /** Order when none is asked for: `nombre`, or `-created_at` for the newest first. */
  sort?: string;
  /** Number of the first page. */
  firstPage?: 0 | 1;
}

export interface ListAnswer<T> {
  items: T[];
  total: number;
}

export const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value);
const isEmpty = (value: unknown): boolean =>
  value === null || value === undefined || value === '' || (Array.isArray(value) && !value.length);

/** What is stored of a value: of an embedded record its identifier. */
function unembedded(value: unknown): unknown {
  return isRecord(value) && typeof value['_id'] === 'string' ? value['_id'] : value;
}

/** A plain value as text, a reference as its identifier, a list as all its texts. */
export function textOf(value: unknown): string {
  const plain = unembedded(value);
  if (Array.isArray(plain)) return plain.map(textOf).join('\n');
  return typeof plain === 'string' || typeof plain === 'number' || typeof plain === 'boolean' ? String(plain) : '';
}

/** A copy in which what lies at the path is replaced; lists on the way are walked through. */
function replaceAt(value: unknown, path: readonly string[], replace: (value: unknown) => unknown): unknown {
  if (Array.isArray(value)) return value.map((item) => replaceAt(item, path, replace));
  const [name, ...rest] = path;
  if (name === undefined) return replace(value);
  if (!isRecord(value) || !(name in value)) return value;
  return { ...value, [name]: replaceAt(value[name], rest, replace) };
}

/** With the referenced records in place of their identifiers. */
export function embed<T extends object>(record: T, references: References = {}): T {
  let copy: unknown = record;
  for (const [name, lookup] of Object.entries(references)) {
    copy = replaceAt(copy, name.split('.'), (id) => (typeof id === 'string' ? (lookup.get(id) ?? id) : id));
  }
  return copy as T;
}

/** With identifiers in place of the records that were sent back embedded. */
export function collapse(record: Fields, references: References = {}): Fields {
  return Object.keys(references).reduce<unknown>((copy, name) => replaceAt(copy, name.split('.'), unembedded), record) as Fields;
}

/** Just some fields of the records behind references or in lists. */
export function only(lookup: Lookup, fields: readonly string[]): Lookup {
  return {
    get: (id) => {
      const record = lookup.get(id);
      return record && pick(record, fields);
    },
  };
}

export function pick(record: object, fields: readonly string[]): Stored {
  return Object.fromEntries(Object.entries(record).filter(([name]) => name === '_id' || fields.includes(name))) as unknown as Stored;
}

const OURS = ['_id', 'created_at', 'updated_at'];

/**
 * A change laid over what is stored: absent fields stay, null and "" clear, a nested record or list is replaced
 * whole. What the console may not change (`fixed`) is left out, so that whole rows can be sent back.
 */
export function merge<T extends object>(
  stored: T,
  body: unknown,
  { references, fixed = [] }: { references?: References; fixed?: readonly string[] } = {},
): T {
  const sent = collapse(isRecord(body) ? body : {}, references);
  const kept = Object.entries(sent).filter(([name]) => !OURS.includes(name) && !fixed.includes(name));
  return { ...stored, ...Object.fromEntries(kept.map(([name, value]) => [name, value === '' ? null : value])) };
}

/** What lies at a dotted name; references are followed, lists give all their values. */
export function valueAt(record: unknown, path: string, references: References = {}): unknown {
  const names = path.split('.');
  let value: unknown = record;
  for (const [index, name] of names.entries()) {
    if (Array.isArray(value)) value = value.flatMap((item) => (isRecord(item) ? item[name] : undefined));
    else value = isRecord(value) ? value[name] : undefined;
    const lookup = index < names.length - 1 ? references[names.slice(0, index + 1).join('.')] : undefined;
    if (lookup) value = Array.isArray(value) ? value.map((id) => lookup.get(textOf(id))) : lookup.get(textOf(value));
  }
  return value;
}

/** "a" or "a,b"; `__none__` asks for records without a value. */
function hasValue(value: unknown, wanted: string): boolean {
  if (wanted === '__none__') return isEmpty(value);
  const texts = (Array.isArray(value) ? value : [value]).map(textOf);
  return texts.includes(wanted) || wanted.split(',').some((part) => part !== '' && texts.includes(part));
}

function compare(a: unknown, b: unknown): number {
  // Without a value: last, whichever way the list runs.
  if (typeof a === 'number' && typeof b === 'number') return a - b;
  return alphabetically(String(a), String(b));
}

const LABELS = ['nombre', 'label', 'titulo', 'municipio', 'apellidos', 'name'];

/** What people read in place of a reference, by which its column is sorted. */
function sortValue(record: unknown, path: string, references: References): unknown {
  const value = valueAt(record, path, references);
  const lookup = references[path];
  const target: unknown = lookup && typeof value === 'string' ? lookup.get(value) : value;
  return isRecord(target) ? LABELS.map((field) => target[field]).find((label) => !isEmpty(label)) : target;
}

export function sorted<T>(records: readonly T[], path: string, descending: boolean, references: References = {}): T[] {
  const rows = records.map((record) => ({ record, value: sortValue(record, path, references) }));
  const full = rows.filter(({ value }) => !isEmpty(value)).sort((a, b) => compare(a.value, b.value));
  // Of those stored within one millisecond, too, the newest comes first.
  if (descending) full.reverse();
  return [...full, ...rows.filter(({ value }) => isEmpty(value))].map(({ record }) => record);
}

const PAGING = ['page', 'limit', 'sort', 'order', 'search', 'q'];

/** Every record that a question asks for, in no particular order. */
export function filterRecords<T>(
  records: readonly T[],
  query: Query,
  { search = [], filters = {}, ignored = [], references = {} }: ListOptions<T>,
): T[] {
  const words = query['search'] ?? query['q'] ?? '';
  const others = [...PAGING, ...ignored];
  const wanted = Object.entries(query).filter(
    (entry): entry is [string, string] => !!entry[1] && (Object.hasOwn(filters, entry[0]) || !others.includes(entry[0])),
  );
  return records.filter(
    (record) =>
      wanted.every(([name, value]) => filters[name]?.(record, value) ?? hasValue(valueAt(record, name, references), value)) &&
      (!words || matchesAllWords(search.map((path) => textOf(valueAt(record, path, references))).join('\n'), words)),
  );
}

/** The page of a list that was asked for; everything when no `limit` was sent. */
export function answerList<T extends object>(records: readonly T[], query: Query, options: ListOptions<T> = {}): ListAnswer<T> {
  const { references = {}, sort = '', firstPage = 1 } = options;
  let rows = filterRecords(records, query, options);
  const asked = query['sort'] ?? '';
  const field = asked || sort;
  const descending = field.startsWith('-') !== (!!asked && ['desc', '-1'].includes(query['order'] ?? ''));
  if (field) rows = sorted(rows, field.replace(/^-/, ''), descending, references);
  const total = rows.length;
  const limit = Math.min(Math.floor(Number(query['limit'])) || total, 10_000);
  const page = Math.max((Math.floor(Number(query['page'])) || firstPage) - firstPage, 0);
  return { items: rows.slice(page * limit, (page + 1) * limit).map((record) => embed(record, references)), total };
}

/**
 * The same list for those who only pick from it: some fields of each record, and no question about any other, which
 * would tell what it holds. @param filters What else such a screen asks for.
 */
export function answerPicker<T extends Stored>(
  records: readonly T[],
  query: Query,
  { search = [], ...options }: ListOptions<T>,
  fields: readonly string[],
  filters: readonly string[] = [],
): ListAnswer<Stored> {
  const { sort = '', ...others } = query;
  const asked = Object.entries(others).filter(([name]) => [...PAGING, ...fields, ...filters].includes(name));
  const known = { ...Object.fromEntries(asked), ...(fields.includes(sort.replace(/^-/, '')) ? { sort } : {}) };
  const { items, total } = answerList(records, known, { ...options, search: search.filter((field) => fields.includes(field)) });
  return { items: items.map((record) => pick(record, fields)), total };
}

/** Filters for the two ends of a period. A day counts as a Colombian one, and the last one counts whole. */
export const since =
  (path: string) =>
  (record: unknown, day: string): boolean =>
    Date.parse(String(valueAt(record, path))) >= Date.parse(day.length === 10 ? `${day}T00:00:00-05:00` : day);

export const until =
  (path: string) =>
  (record: unknown, day: string): boolean =>
    Date.parse(String(valueAt(record, path))) <= Date.parse(day.length === 10 ? `${day}T23:59:59.999-05:00` : day);
