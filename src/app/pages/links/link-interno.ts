/** A shortcut to one of the platform's portals. */
export interface LinkInterno {
  _id: string;
  titulo: string;
  /** Older ones may lack it. */
  url?: string | null;
  descripcion?: string | null;
  /** Smaller numbers come first. */
  orden?: number | null;
}

/** As people type an address, it often lacks its beginning. */
export const conEsquema = (url: string): string => (/^https?:\/\//i.test(url.trim()) ? url.trim() : `https://${url.trim()}`);

/** An address as it is read: without scheme and one closing slash. */
export const prettyUrl = (url: string | null | undefined): string =>
  (url ?? '')
    .trim()
    .replace(/^https?:\/\//i, '')
    .replace(/\/$/, '');

export const siguienteOrden = (links: readonly LinkInterno[]): number => Math.max(0, ...links.map(({ orden }) => orden ?? 0)) + 1;
