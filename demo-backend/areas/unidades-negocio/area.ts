import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { actividadRoutes } from './actividad';
import { qrRoutes } from './codigos-qr';
import { repositorioRoutes } from './repositorio';
import { sitiosRoutes } from './sitios';

export const area: Area = (demo) => {
  const { tiposUnidad, tiposIntendencia } = demo.company;
  sitiosRoutes(demo);
  actividadRoutes(demo);
  repositorioRoutes(demo);
  qrRoutes(demo);

  const read = 'signed in';
  const search = ['nombre'];
  collectionRoutes(demo, { path: '/un-tipos', records: tiposUnidad, search, sort: 'orden', read, write: 'config.update' });
  collectionRoutes(demo, { path: '/intendencia-tipos', records: tiposIntendencia, search, sort: 'orden', read, write: 'config.update' });
};
