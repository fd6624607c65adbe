/*
 * Puts the candidates' routes and the portal actions on one demo.
 */
import type { Area } from '../../core/area';
import { candidatosRoutes } from './candidatos';
import { portalActions } from './portal';

export const area: Area = (demo) => {
  candidatosRoutes(demo);
  portalActions(demo);
};
