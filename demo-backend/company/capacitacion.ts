import type { Around } from './company';

/** Courses, rules, policies and meetings. */
export type Capacitacion = object;

export function seedCapacitacion(_around: Around): Capacitacion {
  return {};
}
