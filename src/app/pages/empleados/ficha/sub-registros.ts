import { computed, effect, inject, signal, Signal, untracked, WritableSignal } from '@angular/core';
import { ListAnswer } from '@core/api/api-service';
import { errorStatus } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { NoAddress } from '@core/files/stored-file';
import { Uploads } from '@core/files/uploads';
import { asSent, createdOnce } from '@core/forms/created-once';
import { mayBeStored } from '@core/forms/lost-answers';
import { Openings } from '@core/forms/openings';
import { Operation, operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import type { Face } from '@core/lists/list-face';
import { WholeList, wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { firstValueFrom, map, Observable } from 'rxjs';
import { cambiosDeFila } from './cambios-de-fila';
import { Ficha } from './ficha';
import type { HvSection, ListaFicha } from './secciones';

/** Files chosen and not yet uploaded, by the field that will take their addresses. */
export type PendingFiles = Readonly<Record<string, readonly File[] | undefined>>;

/** A field of the record that keeps where files are stored. They go up with the save. */
export interface FileField<Row> {
  field: keyof Row;
  scope: string;
  /** The field is a list: new files join those that are stored. */
  many?: boolean;
  /** What is said when the upload fails, and when its answer names no address. */
  failed?: string;
  unprocessed?: string;
}

export interface SubRegistrosOptions<Row extends { _id: string }> {
  kind: ListaFicha;
  section: HvSection;
  /** "documento": for the title of the dialog. */
  noun: string;
  list: (empleado: string) => Observable<Partial<ListAnswer<Row>>>;
  /** Which of the rows that came are shown. */
  matches?: (row: Row) => boolean;
  add: (empleado: string, body: Partial<Row>) => Observable<unknown>;
  update: (empleado: string, id: string, body: Partial<Row>) => Observable<unknown>;
  remove: (empleado: string, id: string) => Observable<unknown>;
  /** What a new record starts with. */
  blank?: () => Partial<Row>;
  /** A row as the form edits it and as it is sent, such as references reduced to their identifiers. */
  editable?: (row: Partial<Row>) => Partial<Row>;
  /** What else the dialog needs when it opens. */
  opened?: (form: Partial<Row>) => void;
  /** Makes the body out of what was edited, before it is checked. */
  prepare?: (body: Partial<Row>) => Partial<Row>;
  /** What is missing or wrong: the first finding is told, and nothing is sent. */
  check?: (body: Partial<Row>) => readonly [summary: string, detail: string] | null;
  files?: readonly FileField<Row>[];
  /** After a save or a deletion, beside the reload of the lists of this kind. */
  changed?: () => void;
  /** Asked before a deletion. */
  warning?: string;
}

export interface SubRegistros<Row extends { _id: string }> {
  readonly list: WholeList<Row, object, string>;
  readonly subOpen: WritableSignal<boolean>;
  readonly subId: Signal<string | null>;
  /** What is edited, as it is stored: it names choices that aren't offered any more. */
  readonly subRow: Signal<Row | undefined>;
  readonly subDialogTitle: Signal<string>;
  readonly subForm: Signal<Partial<Row>>;
  readonly pending: WritableSignal<PendingFiles>;
  readonly saving: Operation;
  readonly openSubDialog: (row?: Row) => void;
  /** Lays changes over what is being edited. */
  readonly patch: (changes: Partial<Row>) => void;
  readonly submitSub: () => void;
  readonly confirmDel: (row: Pick<Row, '_id'>) => Promise<void>;
}

/** A file has no place: the text is meant for the person. */
class NotStored extends Error {}

/** Each time the section is chosen after its first, also where it is already shown. */
export function onVisit(section: HvSection, visited: () => void): void {
  const { eleccion } = inject(Ficha);
  let first = true;
  effect(() => {
    const { key } = eleccion();
    if (!first && key === section) untracked(visited);
    first = false;
  });
}

/** A list that came back empty, or didn't come, is asked for again. */
export function readAgainOnVisit(section: HvSection, list: { face: Signal<Face>; retry: () => void }, faces: readonly Face[]): void {
  onVisit(section, () => {
    if (faces.includes(list.face())) list.retry();
  });
}

/**
 * The records of one kind that hang under the employee shown: their list, the dialog that edits one, its
 * files, and the deletion. A section calls it once and gives the fields their place.
 */
export function subRegistros<Row extends { _id: string }>(options: SubRegistrosOptions<Row>): SubRegistros<Row> {
  const ficha = inject(Ficha);
  const messages = inject(Messages);
  const questions = inject(Questions);
  const uploads = inject(Uploads);
  const { kind, section, noun, files = [], editable = (row: Partial<Row>): Partial<Row> => ({ ...row }) } = options;
  /** A section lives as long as its employee is shown. */
  const empleado = untracked(ficha.empleado)?._id ?? '';

  const list = wholeList<Row, object, string>({
    load: options.list,
    matches: options.matches,
    wait: true,
    onError: () => {
      // What can't be read again after a change must not stand there as it was.
      if (list.face() !== 'failed') list.retry();
    },
  });
  list.ask(empleado);
  ficha.offerReload(kind, list.reload);
  readAgainOnVisit(section, list, ['none', 'failed']);

  const subOpen = signal(false);
  const subId = signal<string | null>(null);
  const subForm = signal<Partial<Row>>({});
  /** The form as it was filled. */
  let before: Partial<Row> = {};
  const pending = signal<PendingFiles>({});
  const openings = new Openings();
  const saving = operation(openings);
  const change = cambiosDeFila();
  const create = createdOnce<Partial<Row>>(openings);

  /** What a field holds once the files chosen for it are stored. */
  const upload = async ({ scope, many, ...texts }: FileField<Row>, before: unknown, chosen: readonly File[]): Promise<unknown> => {
    try {
      const urls = (await Promise.all(chosen.map((file) => uploads.send(scope, file)))).map(({ url }) => url);
      return many ? [...((before as string[] | undefined) ?? []), ...urls] : urls[0];
    } catch (error) {
      const { failed = 'No fue posible subir el archivo.', unprocessed = 'El archivo no se pudo procesar.' } = texts;
      throw new NotStored(error instanceof NoAddress ? unprocessed : failed);
    }
  };

  /** Somebody else may have corrected the same row meanwhile: only what was changed here goes over it. */
  const update = (id: string, before: Partial<Row>, after: Partial<Row>): Observable<unknown> =>
    saveWhole({
      record: id,
      written: ['notas', 'observaciones', 'restricciones', 'recomendaciones'],
      read: () => options.list(empleado).pipe(recordIn(id), map(editable)),
      before,
      after,
      write: (whole) => {
        const kept = Object.entries(whole).filter(([field]) => field in after || !(field in before));
        return options.update(empleado, id, Object.fromEntries(kept) as Partial<Row>);
      },
    });

  const add = (body: Partial<Row>): Observable<unknown> =>
    create(body, {
      create: (row) => options.add(empleado, row),
      shown: list.all(),
      find: (sent, shown) =>
        options.list(empleado).pipe(
          map(({ items = [] }) => ({ items: items.map(editable) })),
          asSent(sent, shown),
        ),
      update: (id, row) => options.update(empleado, id, row),
    });

  const store = async (id: string | null, before: Partial<Row>, body: Partial<Row>, chosen: PendingFiles): Promise<void> => {
    const stored = await Promise.all(
      files.map(async (place) => {
        const { field } = place;
        const added = chosen[field as string];
        return added?.length ? { [field]: await upload(place, body[field], added) } : {};
      }),
    );
    const whole = Object.assign({}, body, ...stored) as Partial<Row>;
    await firstValueFrom(id ? update(id, before, whole) : add(whole));
  };

  return {
    list,
    subRow: computed(() => list.all().find(({ _id }) => _id === subId())),
    subOpen,
    subId: subId.asReadonly(),
    subDialogTitle: computed(() => `${subId() ? 'Editar' : 'Agregar'} ${noun}`),
    subForm: subForm.asReadonly(),
    pending,
    saving,
    patch: (changes) => {
      subForm.update((form) => ({ ...form, ...changes }));
    },
    openSubDialog: (row) => {
      openings.next();
      subId.set(row?._id ?? null);
      pending.set({});
      const form = row ? editable(row) : (options.blank?.() ?? {});
      before = { ...form };
      subForm.set(form);
      options.opened?.(form);
      subOpen.set(true);
    },
    submitSub: () => {
      const id = subId();
      const edited = { ...subForm() };
      const body = options.prepare?.(edited) ?? edited;
      const finding = options.check?.(body);
      if (finding) {
        messages.warn(...finding);
        return;
      }
      saving.run(() => store(id, before, body, pending()), {
        done: (_, here) => {
          if (here) subOpen.set(false);
          ficha.reloadList(kind);
          options.changed?.();
          messages.success('Listo', id ? 'Cambios guardados.' : 'Agregado.');
        },
        failed: (error, here) => {
          const isGone = !!id && errorStatus(error) === 404;
          if (isGone || (mayBeStored(error) && !(error instanceof NotStored))) ficha.reloadList(kind);
          if (isGone && here) {
            subId.set(null);
            subForm.update((form) => ({ ...form, _id: undefined }));
            messages.warn('Alguien ya eliminó este registro', 'Lo que escribiste sigue aquí: puedes agregarlo como uno nuevo.');
            return;
          }
          messages.error('Error', error instanceof NotStored ? error.message : refusalText({ other: 'No fue posible guardar.' }, error));
        },
      });
    },
    confirmDel: async ({ _id }) => {
      const sure = await questions.ask({
        header: '¿Eliminar?',
        message: options.warning ?? 'Esta acción no se puede deshacer.',
        icon: 'pi-trash',
        accept: 'Sí, eliminar',
        reject: 'Cancelar',
        danger: true,
      });
      if (!sure) return;
      change(_id, {
        request: options.remove(empleado, _id),
        lists: [kind],
        then: options.changed,
        done: ['Eliminado', 'Registro borrado.'],
        failed: 'No fue posible eliminar.',
      });
    },
  };
}
