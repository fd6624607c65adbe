/*
 * Turns what is known of an attached file, its size, type and name, into a short text and an icon
 * class.
 */
import type { ArchivoSubido } from '@company/unidad-negocio';

/** 2 KB, 1.5 MB; nothing where the size isn't known. */
export function pesoArchivo(bytes: number | null | undefined): string {
  // A size of 0 counts as unknown too.
  if (!bytes) return '';
  if (bytes < 1024) return `${bytes} B`;
  return bytes < 1024 ** 2 ? `${Math.round(bytes / 1024)} KB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}

/** The first that fits. */
const ICONOS: readonly (readonly [RegExp, string])[] = [
  [/pdf/, 'pi-file-pdf'],
  [/sheet|\.(xlsx?|csv)$/, 'pi-file-excel'],
  [/word|\.docx?$/, 'pi-file-word'],
  [/^image|\.(png|jpe?g|webp|heic)$/, 'pi-image'],
  [/audio|\.(m4a|mp3|wav|ogg)$/, 'pi-volume-up'],
];

export function iconoArchivo({ mime, nombre }: Partial<Pick<ArchivoSubido, 'mime' | 'nombre'>>): string {
  // The type stands first for `^image`, the name last for the `$` of the extensions: "Foto.HEIC"
  // without a type becomes " foto.heic" and gets `pi-image`.
  const kind = `${mime ?? ''} ${nombre ?? ''}`.toLowerCase();
  return ICONOS.find(([pattern]) => pattern.test(kind))?.[1] ?? 'pi-file';
}
