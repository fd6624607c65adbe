import type { Around } from './company';

/** Posts and their shifts. */
export type Programacion = object;

export function seedProgramacion(_around: Around): Programacion {
  return {};
}
