/*
 * Registers the routes of the five modules beside it on a demo that inOwnSites builds from the
 * whole one and its collections of equipment, requests and reports, so that all five work on that
 * same object.
 */
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { catalogoRoutes } from './catalogo';
import { importarRoutes } from './importar';
import { inventarioRoutes } from './inventario';
import { reportesRoutes } from './reportes';
import { requerimientosRoutes } from './requerimientos';

export const area: Area = (whole) => {
  const { mediosTecnologicos, requerimientosMedios, reportesMedios } = whole.company;
  const demo = inOwnSites(whole, mediosTecnologicos, requerimientosMedios, reportesMedios);
  catalogoRoutes(demo);
  importarRoutes(demo);
  inventarioRoutes(demo);
  requerimientosRoutes(demo);
  reportesRoutes(demo);
};
