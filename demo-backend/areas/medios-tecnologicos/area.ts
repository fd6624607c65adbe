import type { Area } from '../../core/area';
import { catalogoRoutes } from './catalogo';
import { importarRoutes } from './importar';
import { inventarioRoutes } from './inventario';
import { reportesRoutes } from './reportes';
import { requerimientosRoutes } from './requerimientos';

export const area: Area = (demo) => {
  catalogoRoutes(demo);
  importarRoutes(demo);
  inventarioRoutes(demo);
  requerimientosRoutes(demo);
  reportesRoutes(demo);
};
