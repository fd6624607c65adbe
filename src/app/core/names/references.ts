/** A reference to another record: its identifier, or the record itself when the backend embeds it. */
export type Ref<Item> = string | Item | null | undefined;

interface Identified {
  _id?: string | null;
}

export function idOf(ref: unknown): string | null {
  if (typeof ref === 'string') return ref || null;
  return (typeof ref === 'object' && ref !== null && (ref as Identified)._id) || null;
}

/** The embedded record, or nothing when only its identifier came. */
export function recordOf<Item extends object>(ref: Ref<Item>): Item | null {
  return typeof ref === 'object' && ref !== null ? ref : null;
}

/** Display text of an embedded record, whichever of the usual fields holds it. */
export function labelOf(ref: unknown, fallback = '—'): string {
  const record = (typeof ref === 'object' && ref !== null ? ref : {}) as Record<string, unknown>;
  for (const field of ['nombre', 'label', 'titulo']) {
    const text = record[field];
    if (typeof text === 'string' && text.trim()) return text;
  }
  return fallback;
}

/** First names and surnames of an embedded person. */
export function fullNameOf(ref: unknown, fallback = '—'): string {
  const { nombres, apellidos } = (typeof ref === 'object' && ref !== null ? ref : {}) as {
    nombres?: string | null;
    apellidos?: string | null;
  };
  return `${nombres ?? ''} ${apellidos ?? ''}`.replace(/\s+/g, ' ').trim() || fallback;
}
