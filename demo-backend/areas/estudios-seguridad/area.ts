/*
 * Both sets of routes receive the demo that `inOwnSites` returns instead of `whole`, so their
 * handlers must take collections from the one passed in.
 */
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { CATALOGO } from './catalogo';
import { consignasRoutes } from './consignas';
import { estudiosRoutes } from './estudios';

export const area: Area = (whole) => {
  const { estudiosSeguridad, consignas, unidades } = whole.company;
  const demo = inOwnSites(whole, estudiosSeguridad, consignas, unidades);
  demo.api.get('/estudios/catalogos', 'estudios.read', () => CATALOGO);
  consignasRoutes(demo);
  estudiosRoutes(demo);
};
