import type { Area } from '../../core/area';
import { avisarVencidos, casoRoutes } from './casos';
import { configRoutes } from './config';

export const area: Area = (demo) => {
  casoRoutes(demo);
  configRoutes(demo);
  demo.timers.every(60, () => {
    avisarVencidos(demo);
  });
};
