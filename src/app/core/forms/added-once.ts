import { defer, Observable, of, switchMap, tap } from 'rxjs';
import { mayBeStored } from './lost-answers';

interface Addition<Row, Answer> {
  /** The identifier of the record to which it is added: another one may have a row of the same words. */
  record: string;
  /** The rows that stand on the screen, and as they are stored now. */
  shown: readonly Row[];
  read: () => Observable<readonly Row[]>;
  /** Whether a row says what is being added. */
  isIt: (row: Row) => boolean;
  add: () => Observable<Answer>;
}

/**
 * Adds a row to a record. After a try whose answer got lost, it is looked for before it is added again: found among the
 * rows that are new since then, it counts as added.
 *
 *   private readonly unaVez = addedOnce<Contacto>();
 *   this.saving.run(this.unaVez({ record: caso._id, shown: caso.contactos, read: …, isIt: ({ nota }) => nota === form.nota, add: … }), …);
 */
export function addedOnce<Row extends { readonly _id: string }>(): <Answer>(addition: Addition<Row, Answer>) => Observable<Answer | null> {
  /** The rows before a try that nobody answered. */
  let lost: { record: string; before: ReadonlySet<string> } | null = null;
  return ({ record, shown, read, isIt, add }) =>
    defer(() => {
      const isLost = lost?.record === record;
      const before = (isLost && lost?.before) || new Set(shown.map(({ _id }) => _id));
      const outcome = {
        next: () => {
          lost = null;
        },
        error: (error: unknown) => {
          if (mayBeStored(error)) lost = { record, before };
        },
      };
      const found = (rows: readonly Row[]): boolean => rows.some((row) => !before.has(row._id) && isIt(row));
      const work = isLost ? read().pipe(switchMap((rows) => (found(rows) ? of(null) : add()))) : add();
      return work.pipe(tap(outcome));
    });
}
