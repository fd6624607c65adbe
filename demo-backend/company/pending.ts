/*
 * Fills three small collections with random candidates, absences and weapons, with just the states
 * and dates that a count needs. One Chance serves all three in turn, so a draw added to one
 * affects those after it.
 */
import { Collection } from '../core/collection';
import { Chance } from './chance';
import { dayFrom } from './days';

interface Candidato {
  _id: string;
  estado: 'enviado' | 'aprobado' | 'rechazado';
}

interface Ausencia {
  _id: string;
  estado: 'solicitada' | 'aprobada' | 'rechazada';
}

interface Arma {
  _id: string;
  /** Last day of the permit. */
  permiso_vence: string;
  proximo_mantenimiento: string;
}

/** As much of candidates, absences and weapons as the menu counts. */
export interface Pending {
  candidatos: Collection<Candidato>;
  ausencias: Collection<Ausencia>;
  armas: Collection<Arma>;
}

export function seedPending(now: Date): Pending {
  const chance = new Chance('pendientes');
  // The id is drawn before the fields of the same record.
  const many = <T>(count: number, make: (index: number) => T): Collection<T & { _id: string }> =>
    new Collection(Array.from({ length: count }, (_, index) => ({ _id: chance.id(), ...make(index) })));
  // "aprobada" fills two of the four places in its list, to make it likelier. Among 45 weapons,
  // indexes 0, 20 and 40 need maintenance within 7 days.
  return {
    candidatos: many(24, () => ({ estado: chance.pick(['enviado', 'aprobado', 'rechazado'] as const) })),
    ausencias: many(30, () => ({ estado: chance.pick(['solicitada', 'aprobada', 'aprobada', 'rechazada'] as const) })),
    armas: many(45, (index) => ({
      permiso_vence: dayFrom(now, chance.whole(-10, 700)),
      // Of every twenty, one is urgent and one comes soon.
      proximo_mantenimiento: dayFrom(now, [chance.whole(0, 7), chance.whole(8, 15)][index % 20] ?? chance.whole(16, 180)),
    })),
  };
}
