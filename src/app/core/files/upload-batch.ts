import { computed, DestroyRef, inject, signal, Signal } from '@angular/core';
import { UploadScope } from '@core/api/api-service';
import { friendlyHttpError } from '@core/api/http-errors';
import { Openings } from '@core/forms/openings';
import { Messages, tellFailure } from '@core/messages/messages';
import { chosenFiles } from './chosen-files';
import type { ArchivoConClave } from './archivo-con-clave';
import { Archivo, storedFile, storedWithKey } from './stored-file';
import { Uploads } from './uploads';

export type Told = readonly [summary: string, detail?: string];
/** A text is told once for all files of a choice, a function once for each. */
type PerFile = Told | ((file: File) => Told);

export interface UploadBatchOptions {
  /** The folder, or the one of each file. */
  scope: UploadScope | ((file: File) => UploadScope);
  /**
   * Takes each stored file, in the order chosen, also as records with a storage key have it, and as it was chosen:
   * some records keep the media type that the browser gave. The next one waits for what it returns.
   */
  add: (archivo: Archivo, conClave: ArchivoConClave, file: File) => unknown;
  /** Media types; one that ends in "/" stands for its kind, such as "image/". */
  types?: readonly string[];
  maxMb?: number;
  /** How many more files fit. */
  room?: () => number;
  /** A failed upload ends the choice; else the next file is tried. */
  stopAtFailure?: boolean;
  /** Those of the dialog in which the files are chosen: what one opening began never reaches the next. */
  openings?: Openings;
  texts?: {
    type?: PerFile;
    size?: PerFile;
    /** By itself it names the file, with the backend's reason if there is one. */
    failed?: Told | ((file: File, error: unknown) => Told);
    /** More files than the `free` places that are left, if any. */
    full?: (free: number) => Told | undefined;
  };
}

/** A file that was to go along with a save isn't stored. */
export class UploadFailed extends Error {}

/** The person has left the screen before its files were stored. It reads as a refusal, so that it is told like one. */
class ScreenLeft extends Error {
  readonly error = { detail: 'Salió de la pantalla antes de que terminara de subir el archivo.' };
}

interface Entry {
  file: File;
  opening: number;
}

export interface UploadBatch {
  /** How many files are still on their way. */
  readonly left: Signal<number>;
  readonly busy: Signal<boolean>;
  /** Takes the files of a choice, a drop or a paste, and answers how many were stored. */
  readonly take: (event: Event) => Promise<number>;
  readonly send: (files: readonly File[]) => Promise<number>;
  /**
   * For a save that waits for what is on its way. Fails with `UploadFailed`, which the person has been told of, when
   * one of these files wasn't stored. Fails otherwise, which is still to be told, when the dialog has gone on to another
   * opening and when the screen was left.
   */
  readonly settled: () => Promise<void>;
}

/**
 * Uploads files as they are chosen, one after another:
 *
 *   fotos = uploadBatch({
 *     scope: 'armas/fotos',
 *     types: IMAGENES,
 *     maxMb: 5,
 *     room: () => 6 - this.urls().length,
 *     add: ({ url }) => this.urls.update((urls) => [...urls, url]),
 *   });
 *
 *   <input type="file" multiple (change)="fotos.take($event)" />
 */
export function uploadBatch(options: UploadBatchOptions): UploadBatch {
  const uploads = inject(Uploads);
  const messages = inject(Messages);
  const openings = options.openings ?? new Openings();
  const { scope, texts = {}, maxMb = Infinity, room = () => Infinity, types } = options;

  const waiting = signal<readonly Entry[]>([]);
  const left = computed(() => waiting().filter(({ opening }) => opening === openings.current()).length);
  let last: { opening: number; end: Promise<unknown> } | null = null;
  let gone = false;
  let isCutShort = false;
  let failures = 0;
  inject(DestroyRef).onDestroy(() => {
    gone = true;
    isCutShort = left() > 0;
  });

  const refuse = (text: PerFile, files: readonly File[]): void => {
    const told = typeof text === 'function' ? files.map(text) : files.length ? [text] : [];
    for (const [summary, detail] of told) messages.warn(summary, detail);
  };

  const accepted = (files: readonly File[]): File[] => {
    const free = Math.max(0, room() - left());
    const full = files.length > free && texts.full ? texts.full(free) : undefined;
    if (full) messages.warn(...full);
    const fitting = files.slice(0, free);
    refuse(
      ({ name }) => ['Archivo vacío', `${name} no tiene contenido.`],
      fitting.filter(({ size }) => !size),
    );
    const filled = fitting.filter(({ size }) => size);
    const isKnown = ({ type }: File): boolean =>
      !types || types.some((known) => (known.endsWith('/') ? type.startsWith(known) : type === known));
    const isSmall = ({ size }: File): boolean => size <= maxMb * 1024 * 1024;
    refuse(
      texts.type ?? (({ name }) => ['Formato no válido', name]),
      filled.filter((file) => !isKnown(file)),
    );
    const known = filled.filter(isKnown);
    refuse(
      texts.size ?? (({ name }) => ['Archivo muy grande', `${name}: máximo ${maxMb} MB.`]),
      known.filter((file) => !isSmall(file)),
    );
    return known.filter(isSmall);
  };

  const send = (files: readonly File[]): Promise<number> => {
    const opening = openings.current();
    const here = (): boolean => !gone && opening === openings.current();
    const entries: Entry[] = accepted(files).map((file) => ({ file, opening }));
    waiting.update((list) => [...list, ...entries]);

    const upload = async (): Promise<number> => {
      let stored = 0;
      for (const entry of entries) {
        if (!here()) break;
        try {
          const folder = typeof scope === 'function' ? scope(entry.file) : scope;
          const answer = await uploads.answer(folder, entry.file);
          if (!here()) break;
          await options.add(storedFile(entry.file, answer), storedWithKey(entry.file, answer), entry.file);
          stored++;
        } catch (error) {
          if (!here()) break;
          failures++;
          const { failed = failureOf } = texts;
          tellFailure(error, () => {
            messages.error(...(typeof failed === 'function' ? failed(entry.file, error) : failed));
          });
          if (options.stopAtFailure) break;
        }
        waiting.update((list) => list.filter((other) => other !== entry));
      }
      waiting.update((list) => list.filter((other) => !entries.includes(other)));
      return stored;
    };
    const end = last?.opening === opening ? last.end.then(upload) : upload();
    last = { opening, end };
    return end;
  };

  return {
    left,
    busy: computed(() => left() > 0),
    send,
    take: (event) => send(chosenFiles(event)),
    settled: async () => {
      const opening = openings.current();
      const before = failures;
      while (left()) await last?.end;
      if (isCutShort) throw new ScreenLeft();
      if (opening !== openings.current()) throw new Error('The dialog went on to something else');
      if (failures !== before) throw new UploadFailed('A file was not stored');
    },
  };
}

function failureOf({ name }: File, error: unknown): Told {
  const reason = friendlyHttpError(error, '');
  return ['No se pudo subir', reason ? `${name}: ${reason}` : name];
}

/** The pictures that every part of the company's programs can show. */
export const IMAGENES = ['image/png', 'image/jpeg', 'image/jpg', 'image/webp'] as const;
