/*
 * Seeds the policies, the versions of the internal rules and the meetings, and separately the
 * health checks of people who are not employees. Policies are built at once, whereas rules and
 * meetings are handed to their Collection as functions. Every date is counted back in hours from
 * the now passed in, so the data keeps its age relative to that moment.
 */
import { autoEstado, RegistroMonitoreoSalud, SINTOMAS, Visitante } from '@pages/monitoreo-salud/registro-monitoreo-salud';
import type { Politica } from '@pages/politicas/politica';
import type { VersionReglamento } from '@pages/reglamento/version-reglamento';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { lines } from './names';
import { reglamentoHtml } from './reglamento';
import { ReunionGuardada, seedReuniones } from './reuniones';

/** A policy as it is kept: who published it is known by identifier. */
export type PoliticaGuardada = Omit<Politica, 'created_by'> & { created_by?: string };

/** Courses, rules, policies and meetings. */
export interface Capacitacion {
  /**
   * created_by holds an employee's identifier here, not the person, so whoever serves a policy has
   * to resolve it and accept that it may be missing.
   */
  politicas: Collection<PoliticaGuardada>;
  reglamentos: Collection<VersionReglamento>;
  reuniones: Collection<ReunionGuardada>;
}

/**
 * Each line is title|description. The position matters too: it sets the age of the policy and
 * decides which ones lack a file name or a publisher.
 */
const POLITICAS = lines(`
  Política de tratamiento de datos personales|Cómo se recogen, usan y protegen los datos de empleados, clientes y visitantes.
  Política de seguridad y salud en el trabajo|Compromisos de la empresa y de cada persona para que todos vuelvan a casa sanos.
  Política de no alcohol, tabaco ni drogas|Qué está prohibido en los puestos y cómo se hacen las pruebas.
  Política de uso de la fuerza|Principios de necesidad y proporción, y qué se informa después.
  Política ambiental|Ahorro de agua y energía, y manejo de residuos en las sedes.
  Política de prevención del acoso laboral|A quién acudir, en qué plazos se responde y cómo se protege a quien denuncia.
  Política de seguridad vial|Reglas para quienes conducen vehículos y motos de la empresa.
  Política antisoborno|Regalos, invitaciones y trato con funcionarios.
`);

export function seedCapacitacion(around: Around): Capacitacion {
  const { now, empleados, archivo } = around;
  const chance = new Chance('capacitacion');
  const rrhh = empleados.find(({ cedula }) => cedula === '31874520')?._id;
  // Policies are 300 to 8000 hours old, the first line being the newest. Those at index 0, 3 and 6
  // have no file name, and the one at index 5 has no publisher. The rules run the other way, from
  // oldest to newest: version 1 is 2 × 8760 + 900 = 18,420 hours old and version 3 is 900, and
  // just that last one is current.
  return {
    politicas: new Collection(
      POLITICAS.map(([titulo = '', descripcion = ''], index) => ({
        _id: chance.id(),
        titulo,
        descripcion,
        pdf_url: archivo,
        pdf_nombre: index % 3 ? `${titulo}.pdf` : null,
        created_by: index === 5 ? undefined : rrhh,
        created_at: hoursFrom(now, -(300 + index * 1100)),
      })),
    ),
    reglamentos: new Collection(() =>
      [4, 5, 6].map((chapters, index) => ({
        _id: chance.id(),
        version: index + 1,
        titulo: `Reglamento Interno de Trabajo ${now.getFullYear() - 2 + index}`,
        html: reglamentoHtml(chapters),
        is_current: index === 2,
        created_at: hoursFrom(now, -(2 - index) * 8760 - 900),
      })),
    ),
    reuniones: new Collection(() => seedReuniones(around)),
  };
}

/**
 * First names, surnames and the reason for the visit.
 */
const VISITAS = lines(`
  MARTHA LUCÍA|PERDOMO|Reunión con gerencia
  JAIRO|VALENCIA MINA|Proveedor de uniformes
  DIEGO|ARCE|Mantenimiento de ascensores
  PATRICIA|LOZANO|Entrevista de trabajo
  HERNÁN|CAICEDO RÍOS|Familiar de un empleado
  LINA MARÍA|TASCÓN|Auditoría externa
`);
const ANTIGUOS = ['GLADYS MOSQUERA', 'WILSON ORTEGA', 'RUBÉN DARÍO SOLÍS', 'YOLANDA PEÑA', 'ÉDGAR MARÍN'];

/** Health checks of people who are no employees: visitors, and those whom the earlier system knew by name only. */
export function chequeosDeOtros(now: Date): RegistroMonitoreoSalud[] {
  const chance = new Chance('chequeos-de-otros');
  // Draws the readings and then adds what sort of person was checked. more is spread last, so a
  // reading given there would win over the drawn one, but estado would still reflect the drawn
  // one.
  const check = (hoursAgo: number, more: Omit<RegistroMonitoreoSalud, '_id'>): RegistroMonitoreoSalud => {
    // Drawn in whole tenths and then divided, which gives 35.8 to 37.7 with one decimal: 365
    // becomes 36.5.
    const temperatura = chance.whole(358, 377) / 10;
    const sintomas = chance.percent(20) ? [chance.pick(SINTOMAS)] : [];
    const contacto_estrecho = chance.percent(8);
    // Worked out by the application's own rule from the readings above, so that state and readings
    // can't contradict each other.
    const estado = autoEstado({ temperatura, sintomas, contacto_estrecho });
    return { _id: chance.id(), fecha: hoursFrom(now, -hoursAgo), temperatura, sintomas, contacto_estrecho, estado, ...more };
  };
  // Visitors came 1, 22, 43 and up to 106 hours ago. The old checks begin 48,000 hours back, about
  // five and a half years, each some 170 hours older than the one before, and alternate between
  // the two old types. They carry a name and no reference to an employee.
  return [
    ...VISITAS.map(([nombres = '', apellidos = '', motivo_visita = ''], index) => {
      const documento = String(chance.whole(16_000_000, 94_999_999));
      const visitante: Visitante = { nombres, apellidos, tipo_doc: index === 2 ? 'ppt' : 'cc', documento, motivo_visita };
      return check(1 + index * 21, { tipo: 'visitante', visitante });
    }),
    ...ANTIGUOS.map((nombre, index) =>
      check(48_000 + index * 170, { tipo: index % 2 ? 'covid_legacy' : 'salud_2020', emple_legacy_hint: { nombre } }),
    ),
  ];
}
