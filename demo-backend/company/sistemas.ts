import type { Around } from './company';

/** App versions, copies, reports of the technical office. */
export type Sistemas = object;

export function seedSistemas(_around: Around): Sistemas {
  return {};
}
