/*
 * Registers the routes of shift planning, each group on a demo already narrowed by site or by
 * person.
 */
import type { Area } from '../../core/area';
import { inOwnSites, ofOwnPeople } from '../../core/own-centres';
import { ajustesRoutes } from './ajustes';
import { cubrirRoutes } from './cubrir';
import { horarioRoutes } from './horario';
import { mesRoutes } from './mes';
import { personasRoutes } from './personas';
import { puestosRoutes } from './puestos';

/** Posts, crews, and the month of shifts that follows from them. */
export const area: Area = (whole) => {
  const demo = inOwnSites(whole, whole.company.turnos, whole.company.unidades);
  cubrirRoutes(demo);
  mesRoutes(demo);
  puestosRoutes(demo);
  // Crews are narrowed by employee, from the whole demo; the other groups share the one narrowed
  // by shifts and units.
  personasRoutes(ofOwnPeople(whole, whole.company.empleados));
  horarioRoutes(demo);
  ajustesRoutes(demo);
};
