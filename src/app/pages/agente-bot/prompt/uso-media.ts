import { MESES_COMPLETOS } from '@core/days/days';
import { groupedNumber } from '@core/names/words';

/** How much of a capability the month has used. */
export interface CuotaMedia {
  /** It is part of the plan. */
  habilitado?: boolean;
  usado?: number;
  unidad?: string;
  /** None or 0 for no cap. */
  tope?: number;
  /** Of the cap, in percent. */
  pct?: number;
}

export type CapacidadMedia = 'stt' | 'ocr' | 'tts';

/** What the assistant understands beyond text, and how much of it the month has used. */
export type UsoMedia = Partial<Record<CapacidadMedia, CuotaMedia>> & {
  /** YYYYMM */
  periodo?: string;
};

export interface VozDisponible {
  id: string;
  nombre?: string;
  desc?: string;
  estado?: string;
}

export interface Voces {
  neutrales?: VozDisponible[] | null;
  propias?: VozDisponible[] | null;
}

/** "marzo 2026" */
export function periodoLegible(periodo: string | undefined): string {
  const mes = periodo?.length === 6 ? MESES_COMPLETOS[Number(periodo.slice(4)) - 1] : undefined;
  return mes ? `${mes} ${periodo?.slice(0, 4) ?? ''}` : '';
}

export const tope100 = ({ pct = 0 }: CuotaMedia): number => Math.min(100, Math.max(0, pct || 0));
export const usadoLegible = ({ usado = 0 }: CuotaMedia): string => groupedNumber(usado);

/** As it is offered, and by what it is stored. */
export const opcionDeVoz = ({ id, nombre, desc, estado }: VozDisponible): { label: string; value: string } => ({
  label: (nombre || id) + (desc ? ` — ${desc}` : '') + (estado === 'beta' ? ' (beta)' : ''),
  value: nombre || id,
});
