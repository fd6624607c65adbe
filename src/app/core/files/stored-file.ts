import { ArchivoSubido } from '@core/api/api-service';

/** A file of a record: where it is stored, and what it was called when it was chosen. */
export interface Archivo {
  url: string;
  nombre: string;
  mime: string;
  /** In bytes. */
  tamano: number;
}

/** The upload was answered, but no file is stored. */
export class NoAddress extends Error {}

/** What the backend answered to an upload; without an address there is no stored file. */
export function storedFile(file: File, answer: ArchivoSubido & Partial<Record<'publicUrl' | 'location' | 'publicURL', string>>): Archivo {
  const url = answer.url || answer.publicUrl || answer.location || answer.publicURL;
  if (!url) throw new NoAddress('The upload was answered without an address');
  return { url, nombre: file.name, mime: answer.mimetype || file.type, tamano: file.size };
}

/** Opens a stored address in a tab of its own, which gets no hold of the console. Only the web's own addresses open. */
export function openStored(url: string | null | undefined): void {
  if (!url || !URL.canParse(url, location.href)) return;
  const { protocol, href } = new URL(url, location.href);
  if (protocol === 'http:' || protocol === 'https:') window.open(href, '_blank', 'noopener');
}
