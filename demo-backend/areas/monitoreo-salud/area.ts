import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { only, since, until } from '../../core/records';
import { seesEmployee } from '../../core/scope';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/monitoreo-salud',
    records: demo.company.tamizajes,
    sort: '-fecha',
    references: { employee_id: only(demo.company.empleados, ['nombres', 'apellidos', 'cedula']) },
    filters: { fecha_from: since('fecha'), fecha_to: until('fecha') },
    visible: ({ employee_id }, user) => seesEmployee(user, employee_id, demo.company),
    read: ['monitoreo_salud.read', 'employees.read', 'informes.read'],
    write: 'monitoreo_salud.update',
  });
};
