import { Estado, groupedNumber } from '@core/names/words';

/** What a post brought in, and what its people cost. */
export interface MargenPuesto {
  puesto: string;
  cliente?: string | null;
  /** "tarifa" when nothing was billed yet; empty when the post has no client in billing. */
  fuente?: string | null;
  ingreso: number;
  costo_personal: number;
  personas: number;
  margen: number;
  /** Absent when it can't be worked out. */
  margen_pct?: number | null;
}

export interface MargenMes {
  /** Without a settlement the staff cost is missing. */
  liquidado: boolean;
  totales: { ingreso: number; costo: number; margen: number; margen_pct?: number | null; sin_puesto: number };
  items: MargenPuesto[];
}

/** 12,5, or a dash where there is none. */
export const margenPct = (pct: number | null | undefined): string => (typeof pct === 'number' ? groupedNumber(pct) : '—');

/** The percentage as a tag: below 10 it is thin, below 0 a loss. */
export function margenTag(pct: number | null | undefined): Estado {
  if (typeof pct !== 'number') return { label: '—', severity: 'secondary' };
  return { label: `${margenPct(pct)} %`, severity: pct < 0 ? 'danger' : pct < 10 ? 'warn' : 'success' };
}
