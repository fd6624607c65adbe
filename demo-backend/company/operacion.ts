import type { Around } from './company';

/** Cases of the operations board, its settings and forms. */
export type Operacion = object;

export function seedOperacion(_around: Around): Operacion {
  return {};
}
