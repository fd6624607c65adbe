import type { Around } from './company';

/** Positions of the people in the field. */
export type Tracking = object;

export function seedTracking(_around: Around): Tracking {
  return {};
}
