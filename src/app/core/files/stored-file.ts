import { ArchivoSubido } from '@core/api/api-service';
import type { ArchivoConClave } from './archivo-con-clave';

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

export type UploadAnswer = Sent & { item?: Sent | null };
/* Routes name the same things apart. */
type Sent = Partial<ArchivoSubido & Record<'publicUrl' | 'location' | 'publicURL' | 'mime', string> & { tamano: number }>;

/** What the backend answered to an upload, as it is or inside `item`; without an address there is no stored file. */
export function storedFile(file: File, sent: UploadAnswer): Archivo {
  const answer = { ...sent, ...sent.item };
  const url = answer.url || answer.publicUrl || answer.location || answer.publicURL;
  if (!url) throw new NoAddress('The upload was answered without an address');
  return { url, nombre: file.name, mime: answer.mimetype || answer.mime || file.type, tamano: file.size };
}

export function storedWithKey(file: File, sent: UploadAnswer): ArchivoConClave {
  const { nombre, url, mime } = storedFile(file, sent);
  const { key, size, tamano } = { ...sent, ...sent.item };
  return { nombre, url, key, size: size ?? tamano ?? file.size, mimetype: mime };
}

/** "archivos.co/a.pdf": as people type an address, and no path of the console. */
const WITHOUT_SCHEME = /^[\p{L}\d-]+(\.[\p{L}\d-]+)+(:\d+)?([/?#]|$)/u;

/** "www.empresa.co" → "https://www.empresa.co"; any other text stays as it is. */
export const withScheme = (address: string): string => (WITHOUT_SCHEME.test(address) ? `https://${address}` : address);

/** A stored address as a link may have it, or nothing: only the web's own addresses count. */
export function webAddress(url: string | null | undefined): string | null {
  const full = withScheme(url?.trim() ?? '');
  if (!full || !URL.canParse(full, location.href)) return null;
  const { protocol, href } = new URL(full, location.href);
  return protocol === 'http:' || protocol === 'https:' ? href : null;
}

/** Opens a stored address in a tab of its own, which gets no hold of the console. */
export function openStored(url: string | null | undefined): void {
  const address = webAddress(url);
  if (address) window.open(address, '_blank', 'noopener');
}
