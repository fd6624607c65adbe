import type { Area } from '../../core/area';
import { CATALOGO } from './catalogo';
import { consignasRoutes } from './consignas';
import { estudiosRoutes } from './estudios';

export const area: Area = (demo) => {
  demo.api.get('/estudios/catalogos', 'estudios.read', () => CATALOGO);
  consignasRoutes(demo);
  estudiosRoutes(demo);
};
