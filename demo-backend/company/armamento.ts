import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom } from './days';

interface Arma {
  _id: string;
  /** Last day of the permit. */
  permiso_vence: string;
  proximo_mantenimiento: string;
}

/** As much of the weapons as the menu counts. */
export interface Armamento {
  armas: Collection<Arma>;
}

export function seedArmamento({ now }: Around): Armamento {
  const chance = new Chance('armas');
  const armas = Array.from({ length: 45 }, (_, index) => ({
    _id: chance.id(),
    permiso_vence: dayFrom(now, chance.whole(-10, 700)),
    // Of every twenty, one is urgent and one comes soon.
    proximo_mantenimiento: dayFrom(now, [chance.whole(0, 7), chance.whole(8, 15)][index % 20] ?? chance.whole(16, 180)),
  }));
  return { armas: new Collection(armas) };
}
