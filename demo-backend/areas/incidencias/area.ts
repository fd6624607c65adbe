/*
 * Gives the incidents the case routes of novedades, with their own path, records and permissions.
 */
import type { Area } from '../../core/area';
import { caseRoutes } from '../novedades/casos';

export const area: Area = (demo) => {
  caseRoutes(demo, {
    path: '/incidencias',
    records: demo.company.incidencias,
    read: ['incidencias.read', 'rondas.read', 'informes.read'],
    write: 'incidencias.update',
  });
};
