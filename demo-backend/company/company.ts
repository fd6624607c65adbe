import type { InstitucionEducativa } from '@company/institucion-educativa';
import type { Rol } from '@company/rol';
import type { UnidadNegocio } from '@company/unidad-negocio';
import type { SolicitudActualizacion } from '@pages/empleados/solicitud-actualizacion';
import { Collection } from '../core/collection';
import type { FileStore } from '../core/files';
import type { SamplePhotos } from '../core/sample-photos';
import { AgenteBot, seedAgenteBot } from './agente-bot';
import { Armamento, seedArmamento } from './armamento';
import { Ausencias, seedAusencias } from './ausencias';
import { Avisos, seedAvisos } from './avisos';
import { Capacitacion, seedCapacitacion } from './capacitacion';
import { Casos, seedCasos } from './casos';
import { Catalogues, seedCatalogues } from './catalogues';
import { Comercial, seedComercial } from './comercial';
import { Disciplinario, seedDisciplinario } from './disciplinario';
import { Domus, seedDomus } from './domus';
import { Educativa, seedEducativa } from './educativa';
import { EmployeeFiles, seedEmployeeFiles } from './employee-files';
import { Employees, seedEmployees } from './employees';
import { Escoltas, seedEscoltas } from './escoltas';
import { Estudios, seedEstudios } from './estudios';
import { Expediente, seedExpediente } from './expediente';
import { Facturacion, seedFacturacion } from './facturacion';
import { Firmas, seedFirmas } from './firmas';
import { Informes, seedInformes } from './informes';
import { seedInstituciones } from './instituciones';
import { Licitaciones, seedLicitaciones } from './licitaciones';
import { LiquidacionNomina, seedLiquidacion } from './liquidacion';
import { MediosTecnologicos, seedMediosTecnologicos } from './medios-tecnologicos';
import { Nomina, seedNomina } from './nomina';
import { Operacion, seedOperacion } from './operacion';
import { Pqrs, seedPqrs } from './pqrs';
import { ponerEnSuPuesto, Programacion, seedPlantilla, seedProgramacion } from './programacion';
import { Retiros, seedRetiros } from './retiros';
import { seedRoles } from './roles';
import { Rondas, seedRondas } from './rondas';
import { Sistemas, seedSistemas } from './sistemas';
import { SiteFiles, seedSiteFiles } from './site-files';
import { seedSolicitudes } from './solicitudes';
import { Sos, seedSos } from './sos';
import { Talento, seedTalento } from './talento';
import { Tracking, seedTracking } from './tracking';
import { seedUnits } from './units';

/** What everybody else's records refer to: catalogues, roles, schools, sites and people. */
export interface Base extends Catalogues, Employees {
  roles: Collection<Rol>;
  instituciones: Collection<InstitucionEducativa>;
  unidades: Collection<UnidadNegocio>;
}

/** The company that the console administers: a collection for each kind of record. */
export interface Company
  extends
    Base,
    EmployeeFiles,
    AgenteBot,
    Armamento,
    Ausencias,
    Avisos,
    Capacitacion,
    Casos,
    Comercial,
    Disciplinario,
    Domus,
    Educativa,
    Escoltas,
    Estudios,
    Expediente,
    Facturacion,
    Firmas,
    Informes,
    Licitaciones,
    LiquidacionNomina,
    MediosTecnologicos,
    Nomina,
    Operacion,
    Pqrs,
    Programacion,
    Retiros,
    Rondas,
    SiteFiles,
    Sistemas,
    Sos,
    Talento,
    Tracking {
  solicitudes: Collection<SolicitudActualizacion>;
}

export interface CompanySettings {
  /** How many. */
  employees: number;
  /** Address of the file that stands for every scan. */
  archivo: string;
  /** Addresses of photos, by what they show. */
  fotos: SamplePhotos;
  /** For records whose files can be removed, and so have to be their own. */
  files: FileStore;
}

/**
 * What an area fills its collections from: people, sites and schools as they were at the start. Whoever comes later
 * has no part in the past, however late a seed is made.
 */
export interface Around extends Base, Omit<CompanySettings, 'employees'> {
  now: Date;
  /** The other areas' records, for seeds that are made when first asked for: earlier they may not be there yet. */
  company: Company;
}

/** The same at every start, but for its dates, which lie around today. */
export function createCompany({ employees, ...files }: CompanySettings): Company {
  const now = new Date();
  const catalogues = seedCatalogues();
  const roles = seedRoles();
  const instituciones = seedInstituciones(now, catalogues, files.archivo);
  const unidades = seedUnits(now, catalogues, { ...files, instituciones });
  const base: Base = {
    ...catalogues,
    roles,
    instituciones,
    unidades,
    ...seedEmployees(now, employees, { ...catalogues, roles, unidades }),
  };
  const plantilla = seedPlantilla(base, now);
  ponerEnSuPuesto(base, plantilla);
  const empleados = base.empleados.all();
  const company = { ...base } as Company;
  Object.assign(
    company,
    seedEmployeeFiles(now, empleados, catalogues, files.archivo),
    seedSiteFiles(now, unidades, empleados, catalogues, files.archivo),
    { solicitudes: seedSolicitudes(now, empleados, catalogues) },
  );
  const alInicio = {
    empleados: new Collection(empleados),
    unidades: new Collection(unidades.all()),
    instituciones: new Collection(instituciones.all()),
  };
  const around: Around = { ...base, ...alInicio, ...files, now, company };
  Object.assign(
    company,
    seedAgenteBot(around),
    seedArmamento(around),
    seedAusencias(around),
    seedAvisos(around),
    seedCapacitacion(around),
    seedCasos(around),
    seedComercial(around),
    seedDisciplinario(around),
    seedDomus(around),
    seedEducativa(around),
    seedEscoltas(around),
    seedEstudios(around),
    seedExpediente(around),
    seedFacturacion(around),
    seedFirmas(around),
    seedInformes(around),
    seedLicitaciones(around),
    seedLiquidacion(around),
    seedMediosTecnologicos(around),
    seedNomina(around),
    seedOperacion(around),
    seedPqrs(around),
    seedProgramacion(around, plantilla),
    seedRetiros(around),
    seedRondas(around),
    seedSistemas(around),
    seedSos(around),
    seedTalento(around),
    seedTracking(around),
  );
  return company;
}
