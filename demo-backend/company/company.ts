import { Collection } from '../core/collection';

export interface Rol {
  _id: string;
  name: string;
  slug: string;
  scope: 'master' | 'domus' | 'portal' | 'velaris' | 'all';
  permissions?: string[];
}

export interface Empleado {
  _id: string;
  cedula: string;
  nombres: string;
  apellidos: string;
  email?: string | null;
  celular?: string | null;
  foto_url?: string | null;
  estado: 'activo' | 'inactivo' | 'pensionado';
  role_id?: string | Rol | null;
  accesos_apps?: { master?: boolean } | null;
}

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
