/*
 * Registers the three route groups of the employment file on the demo it is given.
 */
import type { Area } from '../../core/area';
import { empleadosRoutes } from './empleados';
import { requisitosRoutes } from './requisitos';
import { tableroRoutes } from './tablero';

export const area: Area = (demo) => {
  tableroRoutes(demo);
  requisitosRoutes(demo);
  empleadosRoutes(demo);
};
