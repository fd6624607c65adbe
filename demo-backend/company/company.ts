import type { Rol } from '@pages/roles-permisos/rol';
import type { SolicitudActualizacion } from '@pages/empleados/solicitud-actualizacion';
import type { UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';
import type { Collection } from '../core/collection';
import type { SamplePhotos } from '../core/sample-photos';
import { Activity, seedActivity } from './activity';
import { Catalogues, seedCatalogues } from './catalogues';
import { EmployeeFiles, seedEmployeeFiles } from './employee-files';
import { Employees, seedEmployees } from './employees';
import { Pending, seedPending } from './pending';
import { seedRoles } from './roles';
import { seedSiteFiles, SiteFiles } from './site-files';
import { seedSolicitudes } from './solicitudes';
import { seedUnits } from './units';

/** The company that the console administers: a collection for each kind of record. */
export interface Company extends Catalogues, Employees, EmployeeFiles, SiteFiles, Activity, Pending {
  roles: Collection<Rol>;
  unidades: Collection<UnidadNegocio>;
  solicitudes: Collection<SolicitudActualizacion>;
}

export interface CompanySettings {
  /** How many. */
  employees: number;
  /** Address of the file that stands for every scan. */
  archivo: string;
  /** Addresses of photos, by what they show. */
  fotos: SamplePhotos;
}

/** The same at every start, but for its dates, which lie around today. */
export function createCompany({ employees, archivo, fotos }: CompanySettings): Company {
  const now = new Date();
  const catalogues = seedCatalogues();
  const roles = seedRoles();
  const unidades = seedUnits(now, catalogues, { archivo, fotos });
  const people = seedEmployees(now, employees, { ...catalogues, roles, unidades });
  const empleados = people.empleados.all();
  return {
    ...catalogues,
    roles,
    unidades,
    ...people,
    ...seedEmployeeFiles(now, empleados, catalogues, archivo),
    ...seedSiteFiles(now, unidades, empleados, catalogues, archivo),
    solicitudes: seedSolicitudes(now, empleados, catalogues),
    ...seedActivity(now, empleados, unidades.all()),
    ...seedPending(now),
  };
}
