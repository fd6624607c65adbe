import { errorStatus } from '@core/api/http-errors';
import { idOf } from '@core/names/references';
import { Fields, identityOf, isFields, isNothing, isPlain, itemsIn, namesOf, same, stands } from './same';
import type { Merging } from './save-whole';

/** Something as it is stored, as the form was filled with it, and as it is now. */
export interface Versions<Part> {
  readonly stored: Part;
  readonly before: Part;
  readonly after: Part;
}

/** What a save found, and what it sent in its place. */
interface Change<Part> {
  readonly read: Part;
  readonly sent: Part;
}

type Rows = readonly unknown[];

/** By what a save is known again: its record, and the form as it was filled, from which each press begins. */
interface Origin {
  readonly record: Merging['record'];
  readonly before: Fields;
}

/** Saves that may have been stored or not. */
let lost: readonly (Change<Fields> & Origin)[] = [];

const isFrom = ({ record, before }: Origin, other: Origin): boolean => record === other.record && same(before, other.before);

/** Only a refusal says for sure that nothing was stored. Before a new record is sent again, it has to be looked for. */
export function mayBeStored(error: unknown): boolean {
  const status = errorStatus(error);
  return !(status >= 400 && status < 500 && status !== 408);
}

export function rememberLost(save: (typeof lost)[number], error: unknown): void {
  if (!mayBeStored(error)) return;
  lost = [...lost.slice(-20), save];
}

/** What was sent of this form may be stored: it isn't unchanged even where it is as it was filled. */
export const isUnsettled = (before: object): boolean => lost.some((save) => save.before === before);

export function forgetLost(origin: Origin): void {
  lost = lost.filter((save) => !isFrom(save, origin));
}

/**
 * Tells one's own save, whose answer got lost, from what a colleague did. What stands there exactly as it was sent
 * is taken for what it was sent over: so it neither stays beside what was corrected since, nor outlives a change
 * that was taken back. New rows that have got their key meanwhile are known by it.
 */
export const withoutOwn = (versions: Versions<Fields>, merging: Merging, form = versions.before): Versions<Fields> =>
  lost
    .filter((save) => isFrom(save, { record: merging.record, before: form }))
    .reduceRight((rest, save) => fieldsWithoutOwn(rest, save, merging), versions);

function fieldsWithoutOwn(versions: Versions<Fields>, { read, sent }: Change<Fields>, merging: Merging): Versions<Fields> {
  const [stored, before, after] = [{ ...versions.stored }, { ...versions.before }, { ...versions.after }];
  const rest = { stored, before, after } as Versions<Record<string, unknown>>;
  for (const name of namesOf(read, sent)) {
    const group = merging.together?.find((names) => names.includes(name));
    const names = group ?? [name];
    if (names.every((member) => same(read[member], sent[member]))) continue;
    const [kept, old, now] = [stored[name], read[name], sent[name]];
    const [filled, typed, mark] = [before[name], after[name], merging.joined?.[name]];
    const isNested = !group && !idOf(now) && isPlain(kept) && isPlain(now) && isFields(old);
    if (isNested && isFields(filled) && (isPlain(typed) || (!filled && isNothing(typed)))) {
      const nested = { stored: kept, before: filled || {}, after: typed || {} };
      const part = fieldsWithoutOwn(nested, { read: old || {}, sent: now }, merging);
      [rest.stored[name], rest.before[name], rest.after[name]] = [part.stored, part.before, part.after];
    } else if (!group && Array.isArray(kept) && Array.isArray(now)) {
      const rows = { stored: kept, before: rowsOf(filled), after: rowsOf(typed) };
      const part = rowsWithoutOwn(rows, { read: rowsOf(old), sent: now }, merging.keys?.[name] ?? '_id', merging);
      [rest.stored[name], rest.before[name], rest.after[name]] = [part.stored, part.before, part.after];
    } else if (mark) {
      const [items, were, are] = [kept, filled, typed].map((text) => itemsIn(text, mark)) as [string[], string[], string[]];
      const change = { read: itemsIn(old, mark), sent: itemsIn(now, mark) };
      rest.stored[name] = rowsWithoutOwn({ stored: items, before: were, after: are }, change, '_id', merging).stored.join(mark);
    } else if (names.every((member) => stands(versions.stored[member], sent[member]))) rest.stored[name] = old ?? null;
  }
  return rest;
}

const rowsOf = (value: unknown): Rows => (Array.isArray(value) ? value : []);

function rowsWithoutOwn(rows: Versions<Rows>, { read, sent }: Change<Rows>, key: string, merging: Merging): Versions<Rows> {
  const hasKey = (row: unknown): row is Fields => isPlain(row) && !isNothing(row[key]);
  const alike = (one: unknown, other: unknown): boolean => same(identityOf(one, key), identityOf(other, key));
  const place = (list: Rows, row: unknown): number => list.findIndex((other) => alike(other, row));
  const has = (list: Rows, row: unknown): boolean => place(list, row) >= 0;
  if (same(rows.stored, sent)) return { ...rows, stored: read };

  const [stored, before, after] = [[...rows.stored], [...rows.before], [...rows.after]];
  for (const row of sent) {
    const own = has(read, row) ? -1 : stored.findIndex((other) => !has(read, other) && !has(before, other) && stands(other, row));
    const kept = stored[own];
    if (own >= 0 && hasKey(kept)) {
      const keyed = (mine: unknown): unknown => ({ ...(mine as Fields), [key]: kept[key] });
      before.splice(sent.indexOf(row), 0, keyed(row));
      // As it was sent, or else corrected since.
      const asSent = place(after, row);
      const mine = asSent >= 0 ? asSent : after.findIndex((other) => isPlain(other) && !hasKey(other) && !has(sent, other));
      if (mine >= 0 && !hasKey(row)) after[mine] = keyed(after[mine]);
    } else if (own >= 0) stored.splice(own, 1);
  }
  for (const [index, row] of read.entries()) if (!has(sent, row) && !has(stored, row)) stored.splice(index, 0, row);

  for (const [index, kept] of stored.entries()) {
    const [old, now] = [read[place(read, kept)], sent[place(sent, kept)]];
    if (!hasKey(kept) || !isPlain(old) || !isPlain(now)) continue;
    const [filled, typed] = [place(before, kept), place(after, kept)];
    const versions = { stored: kept, before: (before[filled] ?? {}) as Fields, after: (after[typed] ?? {}) as Fields };
    const part = fieldsWithoutOwn(versions, { read: old, sent: now }, merging);
    stored[index] = part.stored;
    if (filled >= 0) before[filled] = part.before;
    if (typed >= 0) after[typed] = part.after;
  }
  return { stored, before, after };
}
