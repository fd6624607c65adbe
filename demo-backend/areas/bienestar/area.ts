/*
 * Puts the routes for cases, mood and settings on the same demo.
 */
import type { Area } from '../../core/area';
import { animoRoutes } from './animo';
import { casosRoutes } from './casos';
import { configRoutes } from './config';

export const area: Area = (demo) => {
  casosRoutes(demo);
  animoRoutes(demo);
  configRoutes(demo);
};
