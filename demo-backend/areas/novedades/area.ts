/*
 * Serves the shift reports through the shared case routes, with their own collection and
 * permissions.
 */
import type { Area } from '../../core/area';
import { caseRoutes } from './casos';

export const area: Area = (demo) => {
  caseRoutes(demo, {
    path: '/novedades',
    records: demo.company.novedades,
    read: ['novedades.read', 'supervisiones.read', 'informes.read'],
    write: 'novedades.update',
  });
};
