import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';

interface Ausencia {
  _id: string;
  estado: 'solicitada' | 'aprobada' | 'rechazada';
}

/** As much of the absences as the menu counts. */
export interface Nomina {
  ausencias: Collection<Ausencia>;
}

export function seedNomina(_around: Around): Nomina {
  const chance = new Chance('ausencias');
  const ausencias = Array.from({ length: 30 }, () => ({
    _id: chance.id(),
    estado: chance.pick(['solicitada', 'aprobada', 'aprobada', 'rechazada'] as const),
  }));
  return { ausencias: new Collection(ausencias) };
}
