import type { Empleado } from '@pages/empleados/empleado';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom } from './days';

/** A period in which somebody doesn't work, first and last day included. */
export interface Ausencia {
  _id: string;
  employee_id: string;
  tipo: 'incapacidad' | 'licencia' | 'suspension' | 'sancion' | 'permiso' | 'vacaciones';
  estado: 'pendiente' | 'aprobada' | 'rechazada' | 'anulada';
  fecha_inicio: string;
  fecha_fin: string;
}

/** As much of the absences as the menu counts and the shifts follow. */
export interface Ausencias {
  ausencias: Collection<Ausencia>;
}

/** Kind and usual days. */
const TIPOS = [
  ['vacaciones', 15],
  ['incapacidad', 3],
  ['incapacidad', 8],
  ['permiso', 1],
  ['licencia', 5],
  ['suspension', 3],
] as const;

export function seedAusencias({ now, empleados }: Around): Ausencias {
  const chance = new Chance('ausencias');
  const working = empleados.filter(({ estado }: Empleado) => estado === 'activo');
  const ausencias = Array.from({ length: working.length ? 90 : 0 }, (_, index): Ausencia => {
    const [tipo, dias] = TIPOS[index % TIPOS.length] ?? TIPOS[0];
    const start = chance.whole(-35, 20);
    return {
      _id: chance.id(),
      employee_id: chance.pick(working)._id,
      tipo,
      estado: chance.pick(['pendiente', 'aprobada', 'aprobada', 'aprobada', 'rechazada']),
      fecha_inicio: dayFrom(now, start),
      fecha_fin: dayFrom(now, start + dias - 1),
    };
  });
  return { ausencias: new Collection(ausencias) };
}
