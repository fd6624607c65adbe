import { Ref } from '@core/names/references';
import { Caso, fechaDe } from './caso';

/** What a guard reports during a shift: a handover, something seen at the post, an absence. */
export interface Novedad extends Caso {
  sub_tipo?: string | null;
  /** "grave" marks a serious one; anything else is ordinary. */
  severidad?: string | null;
  /** The patrol during which it was filed. */
  ronda_id?: Ref<{ _id: string }>;
  /** The supervision visit that it belongs to. */
  supervision_id?: Ref<{ _id: string }>;
}

export const esGrave = ({ severidad }: Pick<Novedad, 'severidad'>): boolean => severidad === 'grave';

/** Serious, and nobody has followed it up. */
export const graveSinAtender = (novedad: Pick<Novedad, 'severidad' | 'estado'>): boolean =>
  esGrave(novedad) && novedad.estado === 'abierta';

/** A copy in which those come first; among them, and among the others, the newest. */
export function gravesPrimero(novedades: readonly Novedad[]): Novedad[] {
  const at = (novedad: Novedad): number => Date.parse(fechaDe(novedad) ?? '') || 0;
  return novedades.toSorted((one, other) => Number(graveSinAtender(other)) - Number(graveSinAtender(one)) || at(other) - at(one));
}
