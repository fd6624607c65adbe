import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';

export const area: Area = (demo) => {
  const { unidades, ciudades, tiposUnidad } = demo.company;
  collectionRoutes(demo, {
    path: '/un',
    records: unidades,
    name: 'un',
    search: ['nombre', 'codigo', 'direccion'],
    sort: 'nombre',
    references: { ciudad_id: ciudades, tipo_id: tiposUnidad },
    filters: { activa: ({ estado }, wanted) => (estado === 'activa') === (wanted === 'true') },
    read: 'un.read',
    write: 'un.update',
    pickerFields: ['nombre', 'codigo', 'ciudad_id', 'ciudad_centro_trabajo', 'estado'],
  });
};
