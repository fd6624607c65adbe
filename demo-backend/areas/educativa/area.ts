/*
 * Sets up the area by building its rules, keys and registering function once and handing the same
 * instances to the route groups. Staff and public reports are thus registered through one
 * function, and the public channel checks keys with the very object that registering uses.
 */
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { canalRoutes } from './canal';
import { casosRoutes } from './casos';
import { Claves } from './claves';
import { configuracionRoutes } from './configuracion';
import { institucionesRoutes } from './instituciones';
import { ReglasCanal } from './reglas-canal';
import { registro } from './registro';
import { reportesRoutes } from './reportes';
import { tendenciasRoutes } from './tendencias';

export const area: Area = (demo) => {
  const reglas = new ReglasCanal(demo.company);
  const claves = new Claves(demo.company.clavesReporte);
  const registrar = registro(demo.company, reglas, claves);
  institucionesRoutes(demo);
  configuracionRoutes(demo, reglas);
  reportesRoutes(inOwnSites(demo, demo.company.reportesEducativos), reglas, registrar);
  casosRoutes(inOwnSites(demo, demo.company.casosEducativos), reglas);
  canalRoutes(demo, reglas, claves, registrar);
  tendenciasRoutes(demo);
};
