import { HttpErrorResponse } from '@angular/common/http';
import { inject, Signal, signal, WritableSignal } from '@angular/core';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { Refusals, refusalText } from '@core/api/refusals';
import { Messages } from '@core/messages/messages';
import { Question, Questions } from '@core/messages/questions';
import { defer, finalize, firstValueFrom, map, Observable, of, throwError } from 'rxjs';
import { asSent, createdOnce } from './created-once';
import { mayBeStored } from './lost-answers';
import { Openings } from './openings';
import { Operation, operation } from './operation';
import { Merging, saveWhole } from './save-whole';

type Words = readonly [summary: string, detail?: string];

export interface RecordFormOptions<Row extends object, Form extends object> extends Merging {
  /** What a new record starts with. */
  blank?: () => Form;
  /** A stored record as the form edits it and as it is sent, such as references reduced to their identifiers. */
  editable?: (row: Row) => Form;
  /** What is missing or wrong: the first finding is told, and nothing is sent. */
  check?: (form: Form) => Words | null;
  /** Makes the body out of the form. Files that are part of it are stored here. */
  body?: (form: Form) => Form | Promise<Form>;
  create?: (body: Form) => Observable<unknown>;
  /**
   * The list in which a new record appears. After a try whose answer got lost it is looked for there, and corrected,
   * before another one is created.
   */
  rows?: (sent: Form) => Observable<{ items?: readonly Row[] }>;
  /** What stands there already, where equal records may be wanted. */
  shown?: () => readonly Row[];
  update?: (id: string, body: Form) => Observable<unknown>;
  /** What is chosen for a new record and no update changes, such as whose it is. Takes `remove`, and `shown`. */
  fixed?: readonly (keyof Form)[];
  /** Where an update replaces the whole record: reads the stored one, and only what was changed here goes over it. */
  stored?: (id: string) => Observable<Row>;
  remove?: (id: string) => Observable<unknown>;
  /** By what a record is known, where it isn't `_id`. */
  key?: string;
  /** After each save and each try to delete: the list is read again. */
  changed?: () => void;
  /** What is told. */
  created?: Words;
  updated?: Words;
  removed?: Words;
  notSaved?: Refusals | ((error: unknown) => Words);
  notRemoved?: Refusals | ((error: unknown) => Words);
  /** What is asked before a deletion, as far as it differs. */
  question?: (row: Row) => Partial<Question>;
}

export interface RecordForm<Row extends object, Form extends object = Partial<Row>> {
  readonly visible: WritableSignal<boolean>;
  /** The record that is edited, or none: it is a new one. */
  readonly record: Signal<Row | null>;
  /** What the fields change in place: `@let form = sede.form();` and `[(ngModel)]="form.nombre"`. */
  readonly form: Signal<Form>;
  readonly saving: Operation;
  /** For uploads in the dialog: `uploadBatch({ openings: sede.openings, … })` */
  readonly openings: Openings;
  /** Opens the dialog for a new record, some of its fields filled. */
  readonly create: (start?: Partial<Form>) => void;
  readonly edit: (row: Row) => void;
  /** Lays changes over the form, where others are worked out from them. */
  patch(changes: Partial<Form>): void;
  readonly save: () => void;
  /** Asks first. */
  remove(row: Row): void;
}

const failureOf = (words: Refusals | ((error: unknown) => Words), error: unknown): Words =>
  typeof words === 'function' ? words(error) : ['Error', refusalText(words, error)];

const notOffered = (): Observable<never> => throwError(() => new Error('The record form was given no such request'));

/**
 * Creates, edits and deletes plain records in a dialog, `mv-record-dialog`, which holds their fields:
 *
 *   protected readonly sede = recordForm<Sede>({
 *     create: this.sedes.create,
 *     rows: ({ nombre }) => this.sedes.list({ search: nombre }),
 *     update: this.sedes.update,
 *     stored: this.sedes.get,
 *     remove: this.sedes.remove,
 *     check: ({ nombre }) => (nombre ? null : ['Falta el nombre', 'El nombre es obligatorio.']),
 *     changed: () => this.lista.reload(),
 *   });
 *
 * One press is one request, what was typed stays when it fails, and the outcome is told.
 */
export function recordForm<Row extends object, Form extends object = Partial<Row>>(
  options: RecordFormOptions<Row, Form>,
): RecordForm<Row, Form> {
  const messages = inject(Messages);
  const questions = inject(Questions);
  const { editable = (row: Row) => ({ ...row }) as unknown as Form, key = '_id' } = options;
  const { stored, rows, create = notOffered, update = notOffered, remove = notOffered } = options;

  const openings = new Openings();
  const saving = operation(openings);
  const createOnce = createdOnce<Form>(openings);
  const removing = new Set<string>();
  const visible = signal(false);
  const record = signal<Row | null>(null);
  const form = signal({} as Form);
  /** The form as it was filled. */
  let before = {} as Form;

  const idOfRow = (row: Row): string => String((row as Readonly<Record<string, unknown>>)[key]);
  const open = (row: Row | null, filled: Form): void => {
    openings.next();
    record.set(row);
    // Fields change it in place, down to its lists: neither the row nor `before` may change with it.
    before = structuredClone(filled);
    form.set(structuredClone(filled));
    visible.set(true);
  };

  const find = (sent: Form, shown: readonly object[]): Observable<string | null> =>
    rows
      ? rows(sent).pipe(
          map(({ items = [] }) => ({ items: items.map((row) => ({ ...row, ...editable(row) })) })),
          asSent(sent, shown),
        )
      : of(null);

  const send = (row: Row | null, filled: Form, after: Form): Observable<unknown> => {
    if (!row) {
      const search = { create, find, shown: options.shown?.() ?? [] };
      const replacing = options.fixed && { fixed: options.fixed, remove };
      return createOnce<unknown>(after, options.update ? { ...search, update, ...replacing } : { ...search, stands: of });
    }
    const id = idOfRow(row);
    if (!stored) return update(id, after);
    return saveWhole({
      ...options,
      record: id,
      read: () => stored(id).pipe(map(editable)),
      before: filled,
      after,
      write: (whole) => update(id, whole),
    });
  };

  const askAndRemove = async (row: Row): Promise<void> => {
    const sure = await questions.ask({
      header: '¿Eliminar?',
      message: 'Esta acción no se puede deshacer.',
      icon: 'pi-trash',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
      ...options.question?.(row),
    });
    const id = idOfRow(row);
    if (!sure || removing.has(id)) return;
    removing.add(id);
    const request = defer(() => remove(id)).pipe(finalize(() => removing.delete(id)));
    request.subscribe({
      next: () => {
        if (record() === row) visible.set(false);
        messages.success(...(options.removed ?? ['Eliminado', 'Registro borrado.']));
        options.changed?.();
      },
      error: (error: unknown) => {
        messages.error(...failureOf(options.notRemoved ?? { other: 'No fue posible eliminar.' }, error));
        // It may be gone all the same: only the answer got lost, or a colleague was quicker.
        options.changed?.();
      },
    });
  };

  return {
    visible,
    record: record.asReadonly(),
    form: form.asReadonly(),
    saving,
    openings,
    create: (start = {}) => {
      open(null, { ...options.blank?.(), ...start } as Form);
    },
    edit: (row) => {
      open(row, editable(row));
    },
    patch: (changes) => {
      form.update((now) => ({ ...now, ...changes }));
    },
    save: () => {
      const [row, filled, typed] = [record(), before, structuredClone(form())];
      const finding = options.check?.(typed);
      if (finding) {
        messages.warn(...finding);
        return;
      }
      const work = async (): Promise<unknown> => firstValueFrom(send(row, filled, (await options.body?.(typed)) ?? typed));
      saving.run(work, {
        done: (_, here) => {
          if (here) visible.set(false);
          messages.success(...((row ? options.updated : options.created) ?? ['Listo', row ? 'Cambios guardados.' : 'Agregado.']));
          options.changed?.();
        },
        failed: (error) => {
          const [summary, detail] = failureOf(options.notSaved ?? { other: 'No fue posible guardar.' }, error);
          const isGone = row && errorStatus(error) === 404;
          messages.error(summary, isGone ? friendlyHttpError(error) : detail);
          // Stored all the same, perhaps: only the answer got lost. Or a colleague has deleted it.
          if (error instanceof HttpErrorResponse && (mayBeStored(error) || error.status === 404)) options.changed?.();
        },
      });
    },
    remove: (row) => {
      void askAndRemove(row);
    },
  };
}
