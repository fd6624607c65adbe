import type { Around } from './company';

/** Conversations of the company's messaging line. */
export type AgenteBot = object;

export function seedAgenteBot(_around: Around): AgenteBot {
  return {};
}
