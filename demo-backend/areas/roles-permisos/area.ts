import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/roles',
    records: demo.company.roles,
    search: ['name', 'slug'],
    sort: 'name',
    read: 'roles.read',
    write: 'roles.update',
    fixed: ['is_system'],
    // Forms of other areas offer roles by name.
    pickerFields: ['name', 'slug', 'scope', 'description'],
  });
};
