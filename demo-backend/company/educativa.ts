import type { Around } from './company';

/** Schools, their reports and cases. */
export type Educativa = object;

export function seedEducativa(_around: Around): Educativa {
  return {};
}
