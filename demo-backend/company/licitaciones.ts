import type { Around } from './company';

/** Tenders, the annual plan and billing. */
export type Licitaciones = object;

export function seedLicitaciones(_around: Around): Licitaciones {
  return {};
}
