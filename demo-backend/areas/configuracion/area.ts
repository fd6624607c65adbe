import type { Area } from '../../core/area';
import { Collection, collectionRoutes } from '../../core/collection';
import type { Stored } from '../../core/records';

/** The reference lists. Anyone signed in reads them: pickers everywhere live on them. */
export const area: Area = (demo) => {
  const { company } = demo;
  const catalogue = <T extends Stored>(path: string, records: Collection<T>, search: readonly string[], sort = search[0]): void => {
    collectionRoutes(demo, { path, records, search, sort, read: 'signed in', write: 'config.update' });
  };
  catalogue('/cargos', company.cargos, ['nombre']);
  catalogue('/ciudades', company.ciudades, ['municipio', 'departamento']);
  catalogue('/centros-costo', company.centrosCosto, ['label']);
  catalogue('/parentescos', company.parentescos, ['nombre']);
  catalogue('/tipos-documento', company.tiposDocumento, ['nombre']);
  catalogue('/cursos', company.cursos, ['nombre']);
  catalogue('/tipos-evento', company.tiposEvento, ['nombre'], 'orden');
  catalogue('/entidades-ss', company.entidades, ['nombre', 'nit']);
  catalogue('/elementos-dotacion', company.elementos, ['nombre'], 'orden');
};
