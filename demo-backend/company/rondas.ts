import type { Ronda } from '@pages/rondas/ronda';
import type { Supervision } from '@pages/supervision/supervision';
import type { Collection } from '../core/collection';
import type { Around } from './company';
import { hoursFrom } from './days';
import { daily } from './diary';

/** Rounds of the guards and visits of their supervisors. */
export interface Rondas {
  rondas: Collection<Ronda>;
  supervisiones: Collection<Supervision>;
}

const PUNTOS = ['Portería', 'Parqueadero', 'Zona social', 'Cuarto eléctrico', 'Cerramiento norte', 'Terraza'];

export function seedRondas(around: Around): Rondas {
  return {
    rondas: daily(around, 'rondas', 32, (hoursAgo, { chance, site, guard, near }) => {
      const unidad = site();
      const minutes = chance.whole(12, 55);
      const running = hoursAgo * 60 < minutes;
      const at = (minute: number): string => hoursFrom(around.now, -hoursAgo + minute / 60);
      return {
        un_id: unidad._id,
        rondero_employee_id: guard(),
        fecha_inicio: at(0),
        fecha_fin: running ? null : at(minutes),
        estado: running ? 'en_curso' : chance.percent(88) ? 'completada' : chance.pick(['incompleta', 'cancelada']),
        puntos: PUNTOS.slice(0, chance.whole(2, 6)).map((nombre_punto, index) => ({
          nombre_punto,
          timestamp: at(index * 3),
          gps: near(unidad),
        })),
        novedades_ids: [],
      };
    }),
    supervisiones: daily(around, 'supervisiones', 7, (hoursAgo, { site, guard, near }) => {
      const unidad = site();
      return {
        un_id: unidad._id,
        fecha: hoursFrom(around.now, -hoursAgo),
        supervisor_employee_id: guard(),
        gps: near(unidad),
        observaciones: 'Puesto en orden.',
        puestos_inspeccionados: [
          { puesto: 'Portería principal', tipo_supervision: 'personal', esta_guarda: 'cumple', presen_per: 'cumple' },
        ],
      };
    }),
  };
}
