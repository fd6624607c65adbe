import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/candidatos',
    records: demo.company.candidatos,
    name: 'candidatos',
    read: 'candidatos.read',
    write: 'candidatos.update',
  });
};
