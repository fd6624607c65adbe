import { Collection } from '../core/collection';

export interface Rol {
  _id: string;
  slug: string;
  permissions?: string[];
}

export interface Empleado {
  _id: string;
  cedula: string;
  nombres: string;
  apellidos: string;
  role_id?: unknown;
}

export interface Company {
  empleados: Collection<Empleado>;
  roles: Collection<Rol>;
}

/** The company that the console administers, the same at every start. */
export function createCompany(_settings: { employees: number }): Company {
  return {
    roles: new Collection<Rol>([{ _id: 'aa0000000000000000000001', slug: 'superadmin' }]),
    empleados: new Collection<Empleado>([
      {
        _id: 'ee0000000000000000000001',
        cedula: '1144038217',
        nombres: 'DIANA CAROLINA',
        apellidos: 'MOSQUERA DE LA TORRE',
        role_id: 'aa0000000000000000000001',
      },
    ]),
  };
}
