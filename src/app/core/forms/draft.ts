import { Signal, signal } from '@angular/core';
import { Turns } from '@core/lists/turns';
import { idOf } from '@core/names/references';
import { defer, Observable, tap } from 'rxjs';
import { changedByBoth } from './asked-first';
import { isUnsettled, Versions } from './lost-answers';
import type { Fields } from './same';
import { Merging, same, saveWhole, withChanges } from './save-whole';

/** A stored record that people edit while it is read again, and that the backend takes only whole. */
export interface Draft<Form extends object> {
  /** What the fields change in place; null before the first reading, so that nothing unread is ever saved. */
  readonly form: Signal<Form | null>;
  /** Another record, or a new one: nothing typed before counts any more. */
  readonly start: (stored: Form) => void;
  /** The same record, read again: edits that aren't saved yet are laid over it. */
  readonly take: (stored: Form) => void;
  /** Lays changes over the form, where others are worked out from them. */
  readonly patch: (changes: Partial<Form>) => void;
  /** Nothing is being edited. */
  readonly clear: () => void;
  /** Whether there is something to save. */
  readonly isChanged: () => boolean;
  /** Sends the whole record, with what others changed meanwhile. Once that has worked, its edits count as stored. */
  readonly save: <Answer>(requests: { read: () => Observable<Form>; write: (body: Form) => Observable<Answer> }) => Observable<Answer>;
}

/**
 * Keeps what is being typed through every reload, and the other person's work through every save:
 *
 *   protected readonly parametros = draft<Parametros>();
 *   …
 *   this.parametros.take(answer.parametros);
 *   this.guardar.run(this.parametros.save({ read: this.api.leer, write: this.api.guardar }), …);
 */
export function draft<Form extends object>(merging: Merging = {}): Draft<Form> {
  const form = signal<Form | null>(null);
  /** As it would be if nobody had typed anything since the last save. */
  let before = {} as Form;
  /** A save that is answered late says nothing about the record that came after its own. */
  const records = new Turns();
  let isThisOne = records.next();
  let record: string | symbol = Symbol();

  const fill = (stored: Form): void => {
    before = structuredClone(stored);
    form.set(structuredClone(stored));
  };
  return {
    form: form.asReadonly(),
    start: (stored) => {
      isThisOne = records.next();
      record = idOf(stored) ?? Symbol();
      fill(stored);
    },
    take: (stored) => {
      const typed = form();
      const edited = typed && structuredClone(withChanges(stored, before, typed, { ...merging, record }));
      // What is to be asked first still differs from what was seen.
      const versions = { stored, before, after: typed ?? before } as Versions<Fields>;
      const unseen = changedByBoth(versions, merging).map((name): [string, unknown] => [name, versions.before[name]]);
      fill(stored);
      before = { ...before, ...Object.fromEntries(unseen) };
      if (edited) form.set(edited);
    },
    patch: (changes) => {
      form.update((typed) => typed && { ...typed, ...changes });
    },
    clear: () => {
      isThisOne = records.next();
      record = Symbol();
      form.set(null);
    },
    isChanged: () => !same(before, form() ?? before) || isUnsettled(before),
    save: (requests) => {
      // As it stands at the press: when its turn comes, another record may be open.
      const [filled, sent, isStill, origin] = [before, structuredClone(form() ?? before), isThisOne, { ...merging, record }];
      let whole = sent;
      const write = (body: Form): ReturnType<typeof requests.write> => requests.write((whole = body));
      return defer(() => saveWhole({ ...origin, read: requests.read, before: filled, after: sent, write })).pipe(
        tap(() => {
          const typed = form();
          if (!isStill() || !typed) return;
          if (same(whole, sent)) {
            // Read again meanwhile, it is another one by now.
            before = withChanges(before, filled, sent, origin);
          } else {
            // What others had written went along: it is shown, or the next save would take it for something new.
            before = structuredClone(whole);
            form.set(structuredClone(withChanges(whole, sent, typed, merging)));
          }
        }),
      );
    },
  };
}
