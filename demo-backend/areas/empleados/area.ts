/*
 * Puts the routes of the employees area together. The demo goes through soloVisibles first and all
 * six groups register on the result, so its visibility check covers each of them.
 */
import type { Area } from '../../core/area';
import { accesosRoutes } from './accesos';
import { soloVisibles } from './alcance';
import { contratosRoutes } from './contratos';
import { cursosRoutes } from './cursos';
import { empleadosRoutes } from './empleados';
import { fichaRoutes } from './ficha';
import { solicitudesRoutes } from './solicitudes';

export const area: Area = (whole) => {
  const demo = soloVisibles(whole);
  empleadosRoutes(demo);
  contratosRoutes(demo);
  cursosRoutes(demo);
  fichaRoutes(demo);
  accesosRoutes(demo);
  solicitudesRoutes(demo);
};
