import type { Estado } from '@core/names/words';

export interface DocumentoEmpleado {
  _id: string;
  /** The name of a document type, or typed text. */
  tipo?: string | null;
  nombre?: string | null;
  fecha_emision?: string | null;
  fecha_vencimiento?: string | null;
  url?: string | null;
  notas?: string | null;
}

const DAY_MS = 86_400_000;

/** Whole days left, rounded up: what expired an hour ago has 0. */
export function vencimientoDocumento(fecha: string, now = Date.now()): Estado {
  const days = Math.ceil((Date.parse(fecha) - now) / DAY_MS);
  if (days < 0) return { label: 'Vencido', severity: 'danger' };
  return days < 30 ? { label: `Vence en ${days}d`, severity: 'warn' } : { label: 'Vigente', severity: 'success' };
}
