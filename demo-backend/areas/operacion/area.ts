/*
 * Registers the operations routes and a repeating timer for overdue cases, all of them on the one
 * demo that inOwnSites returns and not on the whole one handed in.
 */
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { analisisRoutes } from './analisis';
import { avisarVencidos, casoRoutes } from './casos';
import { configRoutes } from './config';
import { formularioRoutes } from './formularios';
import { reportActions } from './reportes';

export const area: Area = (whole) => {
  const demo = inOwnSites(whole, whole.company.casosOperacion, whole.company.unidades);
  casoRoutes(demo);
  configRoutes(demo);
  formularioRoutes(demo);
  analisisRoutes(demo);
  reportActions(demo);
  demo.timers.every(60, () => {
    avisarVencidos(demo);
  });
};
