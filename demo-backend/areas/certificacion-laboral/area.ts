import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { seesEmployee } from '../../core/scope';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/cartas',
    records: demo.company.cartas,
    sort: '-fecha',
    visible: ({ employee_id }, user) => seesEmployee(user, employee_id, demo.company),
    read: ['cartas.read', 'employees.read'],
    write: 'cartas.create',
  });
};
