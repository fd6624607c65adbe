import type { Empleado } from '@pages/empleados/empleado';
import type { Rol } from '@pages/roles-permisos/rol';
import { Collection } from '../core/collection';

export interface Company {
  empleados: Collection<Empleado>;
  roles: Collection<Rol>;
}

/** The company that the console administers, the same at every start. */
export function createCompany(_settings: { employees: number }): Company {
  return {
    roles: new Collection<Rol>([{ _id: 'aa0000000000000000000001', name: 'Superadmin', slug: 'superadmin', scope: 'all' }]),
    empleados: new Collection<Empleado>([
      {
        _id: 'ee0000000000000000000001',
        cedula: '1144038217',
        nombres: 'DIANA CAROLINA',
        apellidos: 'MOSQUERA DE LA TORRE',
        email: 'diana.mosquera@marovia.example',
        celular: '3155550101',
        estado: 'activo',
        role_id: 'aa0000000000000000000001',
        accesos_apps: { master: true },
      },
    ]),
  };
}
