/** The operating manual of one of the company's apps. */
export interface Manual {
  _id: string;
  app: string;
  titulo: string;
  version?: string | null;
  pdf_url?: string | null;
  /** In place of the PDF. */
  contenido_html?: string | null;
  /** Offered without a session. */
  publico?: boolean;
  /** Set by the backend. */
  fecha?: string | null;
}

/** An address that begins with http:// or https://, however it is written. */
export const esDireccionWeb = (address: string | null | undefined): boolean => /^https?:\/\//i.test(address?.trim() ?? '');

/** What keeps a manual from being stored. */
export function faltaEnManual({ titulo, pdf_url }: Partial<Manual>): [string, string] | null {
  if (!titulo) return ['Falta título', 'El título es obligatorio.'];
  if (pdf_url?.trim() && !esDireccionWeb(pdf_url)) return ['Dirección no válida', 'La URL del PDF debe empezar por http:// o https://.'];
  return null;
}
