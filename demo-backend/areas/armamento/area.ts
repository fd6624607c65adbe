/*
 * Registers the inventory, acta and maintenance routes, in that order, on the demo it receives.
 */
import type { Area } from '../../core/area';
import { actasRoutes } from './actas';
import { inventarioRoutes } from './inventario';
import { mantenimientosRoutes } from './mantenimientos';

export const area: Area = (demo) => {
  inventarioRoutes(demo);
  actasRoutes(demo);
  mantenimientosRoutes(demo);
};
