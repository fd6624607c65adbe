import type { Around } from './company';

/** Retirements, files, signatures, certificates and disciplinary processes. */
export type Expediente = object;

export function seedExpediente(_around: Around): Expediente {
  return {};
}
