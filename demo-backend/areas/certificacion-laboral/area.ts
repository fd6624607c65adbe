import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/cartas',
    records: demo.company.cartas,
    sort: '-fecha',
    read: ['cartas.read', 'employees.read'],
    write: 'cartas.create',
  });
};
