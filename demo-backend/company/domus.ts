import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';

/** A company or residential complex that uses the Domus app. */
export interface EmpresaDomus {
  _id: string;
  nombre: string;
  direccion: string;
  telefono: string;
}

/** Organisations of the Domus app. */
export interface Domus {
  empresasDomus: Collection<EmpresaDomus>;
}

const EMPRESAS = [
  ['CONJUNTO PORTAL DEL LILI', 'Cra 98 # 25-40, Cali', '6024852210'],
  ['TORRES DE LA CALLEJA PH', 'Cl 127 # 18-31, Bogotá', '6016127045'],
  ['OFICINAS SAN VICENTE', 'Av 6N # 28-15, Cali', '6026614470'],
] as const;

export function seedDomus(_around: Around): Domus {
  const chance = new Chance('domus');
  return {
    empresasDomus: new Collection(EMPRESAS.map(([nombre, direccion, telefono]) => ({ _id: chance.id(), nombre, direccion, telefono }))),
  };
}
