import type { Area } from '../../core/area';
import { actividadRoutes } from './actividad';
import { qrRoutes } from './codigos-qr';
import { repositorioRoutes } from './repositorio';
import { sitiosRoutes } from './sitios';

export const area: Area = (demo) => {
  sitiosRoutes(demo);
  actividadRoutes(demo);
  repositorioRoutes(demo);
  qrRoutes(demo);
};
