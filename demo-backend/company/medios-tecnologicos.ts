import type { Around } from './company';

/** Cameras, alarms and their repairs. */
export type MediosTecnologicos = object;

export function seedMediosTecnologicos(_around: Around): MediosTecnologicos {
  return {};
}
