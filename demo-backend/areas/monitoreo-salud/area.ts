import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/monitoreo-salud',
    records: demo.company.tamizajes,
    sort: '-fecha',
    read: ['monitoreo_salud.read', 'employees.read'],
    write: 'monitoreo_salud.update',
  });
};
