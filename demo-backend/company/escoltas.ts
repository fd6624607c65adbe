import type { Around } from './company';

/** Escort orders and what belongs to them. */
export type Escoltas = object;

export function seedEscoltas(_around: Around): Escoltas {
  return {};
}
