import type { Around } from './company';

/** Opportunities, calls and prospects. */
export type Comercial = object;

export function seedComercial(_around: Around): Comercial {
  return {};
}
