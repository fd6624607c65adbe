/*
 * Sets up the letter routes, then the signer routes, on one demo.
 */
import type { Area } from '../../core/area';
import { cartasRoutes } from './cartas';
import { firmasRoutes } from './firmas';

export const area: Area = (demo) => {
  cartasRoutes(demo);
  firmasRoutes(demo);
};
