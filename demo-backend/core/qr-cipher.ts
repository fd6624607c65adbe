import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';

/** What a printed code says, to the backend alone. */
export interface QrPayload {
  un_id: string;
  tipo: 'un' | 'punto';
  nombre_ronda?: string;
  ts: string;
}

/** Codes that were printed stay readable for as long as the demo backend runs, also after a reset. */
const KEY = randomBytes(32);
const LEGACY = 'ZV1.';

/** The secure format. */
export function sealQr(payload: QrPayload): string {
  const iv = randomBytes(12);
  const cipher = createCipheriv('aes-256-gcm', KEY, iv);
  const sealed = Buffer.concat([cipher.update(JSON.stringify(payload), 'utf8'), cipher.final()]);
  return Buffer.concat([iv, cipher.getAuthTag(), sealed]).toString('base64url');
}

/** The format of the first years, which everybody could read: codes of that time still hang on some walls. */
export const legacyQr = (payload: QrPayload): string => LEGACY + Buffer.from(JSON.stringify(payload)).toString('base64url');

/** Nothing, when the text is no code of this company. */
export function openQr(text: string): { version: 1 | 2; payload: QrPayload } | null {
  try {
    if (text.startsWith(LEGACY)) {
      return { version: 1, payload: JSON.parse(Buffer.from(text.slice(LEGACY.length), 'base64url').toString()) as QrPayload };
    }
    const bytes = Buffer.from(text, 'base64url');
    const decipher = createDecipheriv('aes-256-gcm', KEY, bytes.subarray(0, 12), { authTagLength: 16 });
    decipher.setAuthTag(bytes.subarray(12, 28));
    const opened = Buffer.concat([decipher.update(bytes.subarray(28)), decipher.final()]);
    return { version: 2, payload: JSON.parse(opened.toString()) as QrPayload };
  } catch {
    return null;
  }
}
