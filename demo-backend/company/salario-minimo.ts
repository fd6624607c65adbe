import type { Collection } from '../core/collection';

/** The legal monthly minimum of 2026, and what goes with it for the way to work. */
export const SMMLV = 1_750_905;
export const AUXILIO_TRANSPORTE = 249_095;

/**
 * Of what is kept by year, the record of this one: next year's amounts are often entered before it is over, and it may
 * be settled again later. `vigente` is the newest, the others stand under their year.
 */
export function delAnio<T extends { _id: string }>(
  records: Collection<T>,
  vigente: string,
  anioDe: (record: T) => number,
  anio: number,
): T {
  const porAnio = records
    .filter((record) => record._id === vigente || record._id === String(anioDe(record)))
    .sort((a, b) => anioDe(b) - anioDe(a));
  return porAnio.find((record) => anioDe(record) <= anio) ?? porAnio.at(-1) ?? records.need(vigente);
}
