import { todayInColombia } from '@core/days/colombia';
import { mensualDe } from '@pages/facturacion/cliente-facturacion';
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/facturacion/clientes',
    records: demo.company.clientesFacturacion,
    search: ['nombre', 'nit'],
    ignored: ['todos'],
    sort: 'nombre',
    read: 'facturacion.read',
    write: 'facturacion.update',
    events: ['facturacion:changed'],
    computed: { mensual: (cliente) => mensualDe(cliente, todayInColombia()) },
    pickerFields: ['nombre', 'nit', 'direccion', 'ciudad', 'un_id', 'contacto_nombre', 'contacto_telefono', 'contacto_correo', 'activo'],
  });
};
