/*
 * Registers the four groups of site routes. Each gets the demo that inOwnSites returns and not the
 * whole one, so a new group should take it as well.
 */
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { actividadRoutes } from './actividad';
import { qrRoutes } from './codigos-qr';
import { repositorioRoutes } from './repositorio';
import { sitiosRoutes } from './sitios';

export const area: Area = (whole) => {
  const demo = inOwnSites(whole, whole.company.unidades, whole.company.codigosQr);
  sitiosRoutes(demo);
  actividadRoutes(demo);
  repositorioRoutes(demo);
  qrRoutes(demo);
};
