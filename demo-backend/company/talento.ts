import type { Candidato } from '@pages/candidatos/candidato';
import { Collection } from '../core/collection';
import { seedCandidatos } from './candidatos';
import type { Around } from './company';

/** Recruiting, and what human resources keep of people besides their files. */
export interface Talento {
  candidatos: Collection<Candidato>;
}

export function seedTalento(around: Around): Talento {
  return { candidatos: new Collection(() => seedCandidatos(around)) };
}
