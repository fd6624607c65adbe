import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';

/** Who did what in the console. */
export interface RegistroAuditoria {
  _id: string;
  created_at: string;
  actor_employee_id: string;
  action: string;
  entity: string;
  entity_id: string;
  ip: string;
}

/** What only the reports tell. */
export interface Informes {
  auditoria: Collection<RegistroAuditoria>;
}

const ACCIONES = [
  ['login', 'session'],
  ['update', 'employees'],
  ['create', 'employees'],
  ['update', 'un'],
  ['cerrar', 'novedades'],
  ['responder', 'incidencias'],
  ['export', 'employees'],
  ['reset_password', 'employees'],
  ['update', 'roles'],
  ['delete', 'documents'],
] as const;

export function seedInformes({ now, empleados }: Around): Informes {
  return {
    auditoria: new Collection(() => {
      const chance = new Chance('auditoria');
      const office = empleados.filter(({ accesos_apps }) => !!accesos_apps?.master);
      const all = empleados.all();
      return Array.from({ length: 2600 }, (_, index): RegistroAuditoria => {
        const [action, entity] = chance.pick(ACCIONES);
        const actor = chance.pick(office)._id;
        return {
          _id: chance.id(),
          created_at: hoursFrom(now, -(index + chance.next()) * 1.1),
          actor_employee_id: actor,
          ...{ action, entity, entity_id: action === 'login' ? actor : chance.pick(all)._id },
          ip: `10.20.${chance.whole(1, 9)}.${chance.whole(2, 250)}`,
        };
      });
    }),
  };
}
