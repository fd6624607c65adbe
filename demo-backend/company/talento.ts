import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';

interface Candidato {
  _id: string;
  estado: 'enviado' | 'aprobado' | 'rechazado';
}

/** As much of the candidates as the menu counts. */
export interface Talento {
  candidatos: Collection<Candidato>;
}

export function seedTalento(_around: Around): Talento {
  const chance = new Chance('candidatos');
  const candidatos = Array.from({ length: 24 }, () => ({
    _id: chance.id(),
    estado: chance.pick(['enviado', 'aprobado', 'rechazado'] as const),
  }));
  return { candidatos: new Collection(candidatos) };
}
