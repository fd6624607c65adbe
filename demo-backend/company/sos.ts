import type { AlertaSos } from '@pages/sos/alerta-sos';
import type { Collection } from '../core/collection';
import type { Around } from './company';
import { hoursFrom } from './days';
import { daily } from './diary';

export interface Sos {
  alertas: Collection<AlertaSos>;
}

export function seedSos(around: Around): Sos {
  return {
    alertas: daily(around, 'alertas', 2, (hoursAgo, { chance, site, guard, near }) => {
      const unidad = site();
      return {
        un_id: unidad._id,
        estado: 'cerrada',
        fecha: hoursFrom(around.now, -hoursAgo),
        created_at: hoursFrom(around.now, -hoursAgo),
        canal_origen: chance.percent(25) ? 'domus' : 'velaris',
        tipo_emergencia: chance.pick(['asalto_robo', 'medica', 'seguridad', 'otra']),
        origen_employee_id: guard(),
        gps: near(unidad),
      };
    }),
  };
}
