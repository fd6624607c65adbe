import { HttpErrorResponse } from '@angular/common/http';
import { idOf } from '@core/names/references';
import { map, mergeMap, Observable, of, OperatorFunction, switchMap, tap, throwError } from 'rxjs';
import { agreed, AskedFirst, changedByBoth } from './asked-first';
import { forgetLost, rememberLost, Versions, withoutOwn } from './lost-answers';
import { namedRows, Rows, ThreeLists } from './named-rows';
import { Fields, isFields, isPlain, itemsIn, namesOf, same } from './same';

export { same } from './same';

/** What a record doesn't tell by itself. Names hold at any depth. */
export interface Merging {
  /** What tells the record from others: its identifier, or a name of its own where there is only one. */
  record?: string | symbol;
  /** By what the rows of a list are told apart, where it isn't their `_id`: `{ medios: 'medio_id' }`. */
  keys?: Readonly<Record<string, string>>;
  /** Fields that count as one value: `[['inicio', 'fin'], ['archivo_url', 'archivo_nombre'], ['geocerca']]`. */
  together?: readonly (readonly string[])[];
  /** Texts of which nobody's words may get lost: where two people wrote one, both stay. */
  written?: readonly string[];
  /** What holds as a whole, such as a text that is published: `askedFirst({ … })`. */
  asked?: AskedFirst;
  /** Texts that hold a list, with what stands between its items: `{ categorias: '|' }`. */
  joined?: Readonly<Record<string, string>>;
}

/**
 * Lays what was changed from `before` to `after` over the stored record, nested records and rows of lists field by
 * field. One's own save, whose answer got lost, is no one else's change.
 */
export function withChanges<Body extends object>(stored: Body, before: Body, after: Body, merging: Merging = {}): Body {
  return laidOver(withoutOwn({ stored, before, after } as Versions<Fields>, merging), merging) as Body;
}

const laidOver = ({ stored, before, after }: Versions<Fields>, merging: Merging): Fields => overlay(stored, before, after, merging);

function overlay(stored: Fields, before: Fields, after: Fields, merging: Merging, inside = false): Fields {
  const result: Record<string, unknown> = { ...stored };
  /** What was taken out is cleared: left out, the backend would keep it. What lies inside a field it takes whole. */
  const set = (name: string, value: unknown): void => {
    if (inside && value === undefined) Reflect.deleteProperty(result, name);
    else result[name] = value ?? null;
  };
  for (const name of namesOf(before, after)) {
    const group = merging.together?.find((names) => names.includes(name));
    if ((group ?? [name]).every((member) => same(before[member], after[member]))) continue;
    const [kept, old, now] = [stored[name], before[name], after[name]];
    const mark = merging.joined?.[name];
    if (group) set(name, now);
    else if (mark) {
      const items = { kept: itemsIn(kept, mark), old: itemsIn(old, mark), now: itemsIn(now, mark) };
      result[name] = mergeRows(items, '_id', merging).join(mark);
    }
    // A reference is replaced whole.
    else if (isPlain(kept) && isFields(old) && isPlain(now) && !idOf(now)) result[name] = overlay(kept, old || {}, now, merging, true);
    else if (Array.isArray(kept) && Array.isArray(now))
      result[name] = mergeRows({ kept, old: Array.isArray(old) ? old : [], now }, merging.keys?.[name] ?? '_id', merging);
    else set(name, merging.written?.includes(name) ? wordsOfBoth(kept, old, now) : now);
  }
  return result;
}

/**
 * Theirs, then what was written here, unless one has taken in the other. Where both only wrote on, what stood
 * there before stands there once. The blank parts them where a field has one line.
 */
function wordsOfBoth(kept: unknown, old: unknown, now: unknown): unknown {
  if (typeof kept !== 'string' || !kept.trim() || same(kept, old)) return now;
  if (typeof now !== 'string' || !now.trim() || wordsOf(kept).includes(wordsOf(now))) return kept;
  if (wordsOf(now).includes(wordsOf(kept))) return now;
  const added = typeof old === 'string' && kept.startsWith(old) && now.startsWith(old) ? now.slice(old.length) : '';
  const mine = /^\s/.test(added) ? added.trim() : now;
  return wordsOf(kept).endsWith(wordsOf(mine)) ? kept : `${kept} \n${mine}`;
}

/** For comparing whole words: "serial 12" isn't in "serial 123". The mark at a word's end doesn't count. */
const wordsOf = (text: string): string =>
  ` ${text
    .trim()
    .replace(/[.,;:]*\s+|[.,;:]+$/g, ' ')
    .trim()} `;

/**
 * A list keeps the rows that another person added, changed or took out meanwhile, and of a row that both
 * changed the fields that only the other one did. Where rows have no key of their own, both people's stay.
 */
function mergeRows({ kept, old, now }: ThreeLists, key: string, merging: Merging): Rows {
  const isPlace = [kept, old, now].some((rows) => rows.some((row) => typeof row === 'number' || Array.isArray(row)));
  if (isPlace || same(kept, old)) return now;
  const [stored, filled, typed] = namedRows({ kept, old, now }, key);

  const theirs = [...stored.keys()].filter((name) => typed.has(name) || !filled.has(name));
  const mine = [...typed.keys()].filter((name) => stored.has(name) || !same(filled.get(name), typed.get(name)));
  const before = [...filled.keys()].filter((name) => typed.has(name));
  const moved = [...typed.keys()].filter((name) => filled.has(name)).some((name, place) => before[place] !== name);
  const [merged, others, places] = moved ? [mine, theirs, [...stored.keys()]] : [theirs, mine, [...typed.keys()]];
  for (const name of others) if (!merged.includes(name)) merged.splice(places.indexOf(name), 0, name);
  return merged.map((name) => {
    const [row, was = {}, after] = [stored.get(name), filled.get(name), typed.get(name)];
    return isPlain(row) && isPlain(was) && isPlain(after) ? overlay(row, was, after, merging, true) : (after ?? row);
  });
}

/**
 * Saves a record that the backend takes only whole: reads the stored one again and lays over it just
 * what was changed here, so that the second person's save doesn't take back the first one's. When the
 * reading fails, the save has failed. After a lost answer the next press finds out whether it was stored.
 */
export function saveWhole<Body extends object, Answer>(
  save: Merging & {
    record: string | symbol;
    /** The stored record, as a body to send. */
    read: () => Observable<Body>;
    /** The body as the form was filled, and as it is now. */
    before: Body;
    after: Body;
    /** The form as it was filled, where `before` depends on what is stored: by it another press is known. */
    form?: object;
    write: (body: Body) => Observable<Answer>;
  },
): Observable<Answer> {
  const [before, after] = [save.before as Fields, save.after as Fields];
  const form = (save.form as Fields | undefined) ?? before;
  const origin = { record: save.record, before: form };
  return save.read().pipe(
    switchMap((read) =>
      agreed(withoutOwn({ stored: read as Fields, before, after }, save, form), save).pipe(map((versions) => ({ read, versions }))),
    ),
    switchMap(({ read, versions }) => {
      const sent = laidOver(versions, save);
      // The rows are those of the form: people go on typing in them.
      // Whoever has agreed to replace another's version isn't asked for it again.
      const replaced = Object.fromEntries(changedByBoth(versions, save).map((name) => [name, versions.before[name]]));
      const change = structuredClone({ read: { ...(read as Fields), ...replaced }, sent });
      return save.write(sent as Body).pipe(
        tap({
          next: () => {
            forgetLost(origin);
          },
          error: (error: unknown) => {
            rememberLost({ ...origin, ...change }, error);
          },
        }),
      );
    }),
  );
}

/**
 * The stored record out of its list, where it has no address of its own: by `_id`, or by the field named.
 * Gone from there, it counts as not found.
 */
export function recordIn<Item extends object>(id: string, key = '_id'): OperatorFunction<{ items?: Item[] }, Item> {
  return mergeMap(({ items = [] }) => {
    const item = items.find((one) => idOf((one as Fields)[key]) === id);
    return item ? of(item) : throwError(() => new HttpErrorResponse({ status: 404 }));
  });
}
