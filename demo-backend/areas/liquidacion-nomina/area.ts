import type { Area } from '../../core/area';
import { ofOwnPeople } from '../../core/own-centres';
import { entradasRoutes } from './entradas';
import { margenRoutes } from './margen';
import { mesRoutes } from './mes';
import { parametrosRoutes } from './parametros';

/** The company's own payroll: what goes into it, the months that come of it, and what each post earned. */
export const area: Area = (demo) => {
  const { empleados, novedadesNomina, descuentosNomina } = demo.company;
  mesRoutes(demo);
  entradasRoutes(ofOwnPeople(demo, empleados, novedadesNomina, descuentosNomina));
  margenRoutes(demo);
  parametrosRoutes(demo);
};
