import type { Around } from './company';

/** Security studies and standing orders of the sites. */
export type Estudios = object;

export function seedEstudios(_around: Around): Estudios {
  return {};
}
