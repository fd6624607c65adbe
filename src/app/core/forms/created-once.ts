import { defer, map, Observable, of, OperatorFunction, switchMap, tap } from 'rxjs';
import { mayBeStored } from './lost-answers';
import { Openings } from './openings';
import { Fields, isNothing, same, stands } from './same';

interface Search<Body, Answer> {
  create: (body: Body) => Observable<Answer>;
  /** The identifier of what is stored of an earlier try, if anything is. `shown`: the rows that stood there before it. */
  find: (sent: Body, shown: readonly object[]) => Observable<string | null | undefined>;
  /** The rows on the screen at the press, where equal ones may stand there on purpose. */
  shown?: readonly object[];
}

interface Correction<Body, Answer> extends Search<Body, Answer> {
  update: (id: string, body: Body) => Observable<Answer>;
  /** What an update leaves as it is, such as whose the record is: where that was corrected, the record is replaced. */
  fixed?: readonly (keyof Body)[];
  remove?: (id: string) => Observable<unknown>;
}

/** For what can't be corrected, or only in part. */
interface Replacement<Body, Answer> extends Search<Body, Answer> {
  /** It stands there as it is wanted: what its creation would have answered. */
  stands: (id: string) => Observable<Answer>;
}

interface Removal<Body, Answer> extends Replacement<Body, Answer> {
  /** Takes it out, before what is wanted by now is created. Without it, that is created beside it. */
  remove: (id: string) => Observable<unknown>;
  /** Nothing is taken out that may be somebody else's. */
  shown: readonly object[];
}

/**
 * Stores a new record once. After a try whose answer got lost it may be there, although it failed: so the next press of
 * the same opening looks for it, and corrects or replaces it in place of sending another one.
 *
 *   private readonly crear = createdOnce<Nota>(this.nota.openings);
 *   this.nota.save(this.crear(this.nota.form(), {
 *     create: this.api.crear,
 *     find: (sent) => this.api.notas().pipe(asSent(sent)),
 *     update: this.api.cambiar,
 *   }), …);
 */
export function createdOnce<Body extends object>(openings = new Openings()) {
  let tried: { opening: number; sent: Body; shown: readonly object[]; id?: string } | null = null;

  return <Answer>(body: Body, how: Correction<Body, Answer> | Replacement<Body, Answer> | Removal<Body, Answer>): Observable<Answer> =>
    defer(() => {
      const opening = openings.current();
      const before = tried?.opening === opening ? tried : null;
      const sent = structuredClone(body);
      const shown = before?.shown ?? how.shown ?? [];
      const send = (): Observable<Answer> =>
        defer(() => how.create(body)).pipe(
          tap({
            error: (error: unknown) => {
              if (mayBeStored(error)) tried = { opening, sent, shown };
            },
          }),
        );
      const replace = (id: string): Observable<Answer> => {
        const isFixed = (field: keyof Body): boolean => same(body[field], before?.sent[field]);
        if ('update' in how && (how.fixed ?? []).every(isFixed)) {
          // Corrected, it will no longer be as it was sent.
          if (before) before.id = id;
          return how.update(id, body);
        }
        if ('stands' in how && same(body, before?.sent)) return how.stands(id);
        // Gone, it is to be looked for no more by its identifier.
        if (before) delete before.id;
        return ('remove' in how && how.remove ? how.remove(id) : of(null)).pipe(switchMap(send));
      };
      const again = ({ id, sent: last }: NonNullable<typeof tried>): Observable<Answer> =>
        (id ? of(id) : how.find(last, shown)).pipe(switchMap((found) => (found ? replace(found) : send())));
      return (before ? again(before) : send()).pipe(
        // The next one is another, also where the form stays open.
        tap(() => (tried = null)),
      );
    });
}

const isBlank = (value: unknown): boolean =>
  isNothing(value) || (typeof value === 'object' && !(value instanceof Date) && Object.values(value).every(isBlank));

/** So far apart may the clocks of the console and its backend be. */
const CLOCKS_MS = 12 * 3_600_000;

/**
 * Out of a list, the identifier of the record that says all that was sent: the newest one, and none of another day.
 * What a list tells of none of its records doesn't count, as long as that isn't most of it.
 */
export function asSent(sent: object, shown: readonly object[] = []): OperatorFunction<{ items?: readonly object[] }, string | null> {
  const told = Object.entries(sent).filter(([name, value]) => name !== '_id' && !isBlank(value));
  const bornAt = ({ created_at, createdAt }: Fields): number => Date.parse(String(created_at ?? createdAt));
  const before = new Set(shown.map((row) => (row as Fields)['_id']));
  return map(({ items = [] }) => {
    const all = items as readonly Fields[];
    const known = told.filter(([name]) => all.some((row) => row[name] !== undefined));
    if (!known.length || known.length * 2 < told.length) return null;
    const isIt = (row: Fields): boolean =>
      !before.has(row['_id']) && !(bornAt(row) < Date.now() - CLOCKS_MS) && known.every(([name, value]) => stands(row[name], value));
    const rows = all.filter(isIt).sort((one, other) => (bornAt(other) || 0) - (bornAt(one) || 0));
    return (rows[0]?.['_id'] as string | undefined) ?? null;
  });
}
