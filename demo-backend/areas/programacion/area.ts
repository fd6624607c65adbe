import type { Area } from '../../core/area';
import { ajustesRoutes } from './ajustes';
import { cubrirRoutes } from './cubrir';
import { horarioRoutes } from './horario';
import { mesRoutes } from './mes';
import { personasRoutes } from './personas';
import { puestosRoutes } from './puestos';

/** Posts, crews, and the month of shifts that follows from them. */
export const area: Area = (demo) => {
  cubrirRoutes(demo);
  mesRoutes(demo);
  puestosRoutes(demo);
  personasRoutes(demo);
  horarioRoutes(demo);
  ajustesRoutes(demo);
};
