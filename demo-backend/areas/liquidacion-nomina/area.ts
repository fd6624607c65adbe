import type { Area } from '../../core/area';
import { entradasRoutes } from './entradas';
import { margenRoutes } from './margen';
import { mesRoutes } from './mes';
import { parametrosRoutes } from './parametros';

/** The company's own payroll: what goes into it, the months that come of it, and what each post earned. */
export const area: Area = (demo) => {
  mesRoutes(demo);
  entradasRoutes(demo);
  margenRoutes(demo);
  parametrosRoutes(demo);
};
