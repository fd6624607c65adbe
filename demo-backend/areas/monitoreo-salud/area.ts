import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { seesEmployee } from '../../core/scope';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/monitoreo-salud',
    records: demo.company.tamizajes,
    sort: '-fecha',
    visible: ({ employee_id }, user) => seesEmployee(user, employee_id, demo.company),
    read: ['monitoreo_salud.read', 'employees.read'],
    write: 'monitoreo_salud.update',
  });
};
