import type { Around } from './company';

/** Petitions, complaints and client surveys. */
export type Pqrs = object;

export function seedPqrs(_around: Around): Pqrs {
  return {};
}
