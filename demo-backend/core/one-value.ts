import { Fields, isRecord } from './records';
import { Refusal, refuse } from './refusal';

const other = (name: string): Refusal =>
  refuse(422, `El dato «${name}» debe ser un solo valor.`, { code: 'validation_error', detail: { [name]: 'Debe ser un solo valor.' } });

const isOne = (value: unknown): boolean => typeof value !== 'object' || value === null;

/** Lists show them, so everybody loads them. */
const NAMES = ['titulo', 'nombre', 'label', 'url'];
const LONGEST = 2000;

/**
 * Refuses a list or an object where one identifier belongs, however deep it stands. The record itself may come in its
 * place. Read in one way, such a value would name nobody, and pass; read in another, it would name somebody. Titles
 * and addresses have a length, too.
 */
export function needSound(body: unknown): void {
  const rest: unknown[] = [body];
  while (rest.length) {
    const value = rest.pop();
    if (Array.isArray(value)) for (const item of value) rest.push(item);
    if (!isRecord(value)) continue;
    for (const [name, inner] of Object.entries(value)) {
      const isReference = isRecord(inner) && typeof inner['_id'] === 'string';
      if (name.endsWith('_id') && !isOne(inner) && !isReference) throw other(name);
      if (typeof inner === 'string' && inner.length > LONGEST && NAMES.includes(name)) {
        throw refuse(422, `El dato «${name}» es demasiado largo.`, { code: 'text_too_long' });
      }
      rest.push(inner);
    }
  }
}

/** What one field holds in all records that have it. */
export type Kinds = ReadonlyMap<string, 'text' | 'one' | 'any'>;

export function kindsIn(records: Iterable<object>): Kinds {
  const kinds = new Map<string, 'text' | 'one' | 'any'>();
  for (const record of records) {
    for (const [name, value] of Object.entries(record)) {
      if (value === null || value === undefined) continue;
      const kind = !isOne(value) ? 'any' : typeof value === 'string' ? 'text' : 'one';
      const before = kinds.get(name) ?? kind;
      kinds.set(name, before === kind ? kind : before === 'any' || kind === 'any' ? 'any' : 'one');
    }
  }
  return kinds;
}

/** A number where the others have a text becomes one; a list or an object where they have one value is refused. */
export function likeTheOthers<T extends object>(record: T, kinds: Kinds): T {
  const numbers: [string, string][] = [];
  for (const [name, value] of Object.entries(record as Fields)) {
    const kind = kinds.get(name) ?? 'any';
    if (!isOne(value) && kind !== 'any') throw other(name);
    if (typeof value === 'number' && kind === 'text') numbers.push([name, String(value)]);
  }
  return numbers.length ? { ...record, ...Object.fromEntries(numbers) } : record;
}
