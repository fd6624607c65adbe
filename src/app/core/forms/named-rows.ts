import { Fields, identityOf, isPlain, namesOf, same, stands } from './same';

export type Rows = readonly unknown[];

/** A list as it is stored, as the form was filled with it, and as it is now. */
export interface ThreeLists {
  readonly kept: Rows;
  readonly old: Rows;
  readonly now: Rows;
}

/**
 * The three lists by names, in their order: the same row has one name. New rows are the same only by a key of their
 * own, so that two people's rows of the same words both stay.
 */
export function namedRows({ kept, old, now }: ThreeLists, key: string): readonly [Named, Named, Named] {
  const isKeyless = (row: unknown): row is Fields => isPlain(row) && identityOf(row, key) === row;
  const alike = (one: unknown, other: unknown): boolean => same(identityOf(one, key), identityOf(other, key));
  /** Stored meanwhile, which may have given it a key. */
  const stillStands = (row: unknown, was: unknown): boolean => isKeyless(was) && stands(row, was);

  /** The place in `old` of each row that was there. */
  const placesOf = (rows: Rows, ...ways: (typeof alike)[]): (number | undefined)[] => {
    const free = new Set(old.keys());
    const places: (number | undefined)[] = rows.map(() => undefined);
    for (const way of ways) {
      for (const [index, row] of rows.entries()) {
        const place = places[index] ?? [...free].find((one) => way(row, old[one]));
        if (place !== undefined) free.delete((places[index] = place));
      }
    }
    return places;
  };
  const [theirs, mine] = [placesOf(kept, alike, stillStands), placesOf(now, alike)];

  // A row without key that both changed is still one, as long as they changed different fields of it.
  for (const [place, was] of old.entries()) {
    if (!isKeyless(was) || theirs.includes(place) || mine.includes(place)) continue;
    const one = kept.findIndex((row, index) => theirs[index] === undefined && isVersion(row, was));
    const other = now.findIndex((row, index) => mine[index] === undefined && isVersion(row, was));
    const changed = changedIn(kept[one], was);
    if (one >= 0 && other >= 0 && !changedIn(now[other], was).some((name) => changed.includes(name))) theirs[one] = mine[other] = place;
  }

  const named = (rows: Rows, places: (number | undefined)[], side: string): Named => {
    const names = new Map<string, unknown>();
    for (const [index, row] of rows.entries()) {
      const isNew = isKeyless(row) ? `${side} ${index}` : JSON.stringify(identityOf(row, key));
      let name = String(places[index] ?? `new ${isNew}`);
      while (names.has(name)) name += ' again';
      names.set(name, row);
    }
    return names;
  };
  return [named(kept, theirs, 'there'), named(old, [...old.keys()], ''), named(now, mine, 'here')];
}

type Named = Map<string, unknown>;

const changedIn = (row: unknown, was: Fields): string[] =>
  isPlain(row) ? namesOf(row, was).filter((name) => name !== '_id' && !stands(row[name], was[name])) : [];

/** Most of it is still as it was. */
const isVersion = (row: unknown, was: Fields): boolean => isPlain(row) && changedIn(row, was).length * 2 <= Object.keys(was).length;
