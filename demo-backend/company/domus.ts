import type { Around } from './company';

/** Organisations of the Domus app. */
export type Domus = object;

export function seedDomus(_around: Around): Domus {
  return {};
}
