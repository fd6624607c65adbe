/*
 * Builds the records that hang under each employee, from documents and courses to uniforms,
 * letters and health checks. The inner helper each walks through the employees, asks a maker for
 * zero or more records and adds an id and the employee's id. Most makers draw from one shared
 * generator, so the order of the properties in the returned object is also the order of the draws.
 * Dates are offsets in days from now, negative for the past, and states are worked out from those
 * same offsets so that they fit.
 */
import type { Curso } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import type { EventoHistorial, ObservacionEmpleado } from '@company/historial-empleado';
import type { CartaLaboral } from '@pages/certificacion-laboral/carta-laboral';
import type { DocumentoEmpleado } from '@pages/empleados/documento-empleado';
import { calcularProximaEntrega, EntregaDotacion } from '@pages/empleados/entrega-dotacion';
import type { EstudioEmpleado } from '@pages/empleados/estudio-empleado';
import type { ExamenMedico } from '@pages/empleados/examen-medico';
import type { FamiliarEmpleado } from '@pages/empleados/familiar-empleado';
import type { EstadoCurso, InscripcionCurso } from '@pages/empleados/inscripcion-curso';
import type { ReferenciaEmpleado } from '@pages/empleados/referencia-empleado';
import { autoEstado, RegistroMonitoreoSalud, SINTOMAS } from '@pages/monitoreo-salud/registro-monitoreo-salud';
import { Collection } from '../core/collection';
import { chequeosDeOtros } from './capacitacion';
import type { Catalogues } from './catalogues';
import { Chance } from './chance';
import { dayFrom, hoursFrom } from './days';
import type { DeEmpleado } from './employees';
import { APELLIDOS, HOMBRES, MUJERES } from './names';

/** Courses that were put aside are listed apart. */
interface Archivable {
  archivado?: boolean;
}

/** Everything that hangs under a person, a collection each. */
export interface EmployeeFiles {
  documentos: Collection<DeEmpleado<DocumentoEmpleado>>;
  estudios: Collection<DeEmpleado<EstudioEmpleado> & Archivable>;
  inscripciones: Collection<DeEmpleado<InscripcionCurso> & Archivable>;
  familiares: Collection<DeEmpleado<FamiliarEmpleado>>;
  referencias: Collection<DeEmpleado<ReferenciaEmpleado>>;
  examenes: Collection<DeEmpleado<ExamenMedico>>;
  dotaciones: Collection<DeEmpleado<EntregaDotacion>>;
  eventos: Collection<DeEmpleado<EventoHistorial>>;
  observaciones: Collection<DeEmpleado<ObservacionEmpleado>>;
  cartas: Collection<DeEmpleado<CartaLaboral>>;
  tamizajes: Collection<RegistroMonitoreoSalud>;
}

/** A few take a course again when it runs out, have failed it, are at it, or hold a certificate without an end. */
function otherCourses(now: Date, cursos: readonly Curso[], chance: Chance): Omit<InscripcionCurso, '_id' | 'employee_id'>[] {
  const kind = chance.whole(0, 24);
  // Drawn once, so a person who repeats a course has both records on the same one. Both draws are
  // made even for those who end up with nothing.
  const curso_id = chance.pick(cursos)._id;
  // passed is the day of approval relative to now, and days how long it holds. took(-380,
  // 'vencido') starts 390 days ago, is approved 380 days ago and ran out 15 days ago. A null for
  // days means no end, and courses failed or under way get no approval date.
  const took = (passed: number, estado: EstadoCurso, days: number | null = 365): Omit<InscripcionCurso, '_id' | 'employee_id'> => ({
    curso_id,
    estado,
    fecha_inicio: dayFrom(now, passed - 10),
    created_at: dayFrom(now, passed - 10),
    ...(estado === 'en_curso' || estado === 'reprobado' ? {} : { fecha_aprobacion: dayFrom(now, passed) }),
    fecha_vencimiento: days === null ? null : dayFrom(now, passed + days),
  });
  // Seven of the 25 values yield records, so about 28 % of people get some. Kinds 5 and 6 were
  // approved 350 days ago, which leaves 15 days before they run out.
  switch (kind) {
    case 0:
      return [took(-380, 'vencido'), took(-12, 'aprobado')];
    case 1:
      return [took(-90, 'reprobado', null)];
    case 2:
      return [took(-3, 'en_curso', null)];
    case 3:
    case 4:
      return [took(-700, 'aprobado', null)];
    case 5:
    case 6:
      return [took(-350, 'aprobado')];
    default:
      return [];
  }
}

/** An instant of a working day of nine hours, so many of its minutes ago. */
const officeHour = (now: Date, minutes: number): string =>
  hoursFrom(new Date(dayFrom(now, -1 - Math.floor(minutes / 540))), 8 + (minutes % 540) / 60);

/** @param archivo Address of the file that stands for all their scans. */
export function seedEmployeeFiles(now: Date, empleados: readonly Empleado[], catalogues: Catalogues, archivo: string): EmployeeFiles {
  // Shared by most makers below. Since each runs its maker at once, adding a draw or moving a
  // property changes what the later collections receive.
  const chance = new Chance('hojas-de-vida');
  // Draws just for the second group of documents, so that those take nothing from the shared
  // generator; others does the same for the extra courses.
  const papeles = new Chance('papeles');
  const day = (low: number, high: number): string => dayFrom(now, chance.whole(low, high));
  const phone = (): string => `3${chance.whole(10, 22)}${chance.whole(1_000_000, 9_999_999)}`;
  // Gives the id and the name of a relationship together, both undefined when the catalogue has no
  // such slug.
  const kin = (slug: string): { parentesco_id?: string; parentesco?: string } => {
    const parentesco = catalogues.parentescos.find((one) => one.slug === slug);
    return { parentesco_id: parentesco?._id, parentesco: parentesco?.nombre };
  };
  /** Some records for each person. */
  const each = <T extends { _id: string }>(
    kind: string,
    make: (empleado: Empleado) => readonly Omit<T, '_id' | 'employee_id'>[],
  ): Collection<T> => {
    // Ids have a generator per kind, apart from the one for contents. A record is spread last, so
    // an _id or employee_id of its own would win, and the cast means that the compiler won't
    // report it.
    const ids = new Chance(kind);
    return new Collection(
      empleados.flatMap((empleado) =>
        make(empleado).map((record) => ({ _id: ids.id(), employee_id: empleado._id, ...record }) as unknown as T),
      ),
    );
  };
  const others = new Chance('otros-cursos');
  const [cursos, elementos, tipos] = [catalogues.cursos.all(), catalogues.elementos.all(), catalogues.tiposDocumento.all()];

  // Letters are dated through officeHour, which packs working days of 540 minutes one after
  // another: 600 minutes give 1 + 1 = 2 days back and 8 + 60 / 60 = 9 hours into that day. Nights
  // are skipped, so no letter is dated in one.
  return {
    documentos: each('documentos-empleado', () => {
      // Skips the first type and takes none to five of the next: an upper bound of 1 leaves the
      // slice empty, 6 gives five. The second group then offers each remaining active type except
      // 'Otro' with a chance of 88 %, leaving out those already taken, so a person has no type
      // twice.
      const primeros = tipos.slice(1, chance.whole(1, 6));
      return [
        ...primeros.map(({ nombre }) => ({
          tipo: nombre,
          nombre: `${nombre} (copia)`,
          fecha_emision: day(-1500, -200),
          fecha_vencimiento: chance.percent(50) ? day(-60, 700) : null,
          url: chance.percent(85) ? archivo : null,
        })),
        ...tipos
          .filter((tipo) => tipo.activo && tipo.nombre !== 'Otro' && !primeros.includes(tipo) && papeles.percent(88))
          .map(({ nombre }) => ({ tipo: nombre, nombre, fecha_emision: dayFrom(now, -papeles.whole(40, 1200)), url: archivo })),
      ];
    }),
    estudios: each('estudios', () => [
      {
        nivel: 'bachiller',
        titulo: 'Bachiller académico',
        institucion: chance.pick(['IE La Merced', 'Colegio Antonio Nariño', 'IE Santa Librada']),
        anio_fin: now.getFullYear() - chance.whole(3, 30),
        archivos: chance.percent(40) ? [archivo] : [],
      },
      ...(chance.percent(30)
        ? [{ nivel: 'curso_otro', titulo: 'Servicio al cliente', institucion: 'SENA', fecha_fin: day(-900, -30), en_curso: false }]
        : []),
    ]),
    inscripciones: each<DeEmpleado<InscripcionCurso> & Archivable>('inscripciones', () => [
      ...Array.from({ length: chance.whole(1, 3) }, () => {
        // A course holds 365 days, so the state follows from this number: at -400 it ran out 35
        // days ago and is 'vencido', while at -365 it ends today and still counts as 'aprobado'.
        const passed = chance.whole(-500, -10);
        return {
          curso_id: chance.pick(cursos)._id,
          fecha_inicio: dayFrom(now, passed - 10),
          fecha_aprobacion: dayFrom(now, passed),
          fecha_vencimiento: dayFrom(now, passed + 365),
          estado: passed < -365 ? ('vencido' as const) : ('aprobado' as const),
          certificado_url: chance.percent(60) ? archivo : null,
          archivado: chance.percent(10),
          created_at: dayFrom(now, passed - 10),
        };
      }),
      ...otherCourses(now, cursos, others),
    ]),
    familiares: each('familiares', ({ cedula }) => [
      ...(chance.percent(60) ? [{ ...kin('madre'), nombre: `${chance.pick(MUJERES)} ${chance.pick(APELLIDOS)}`, telefono: phone() }] : []),
      ...Array.from({ length: chance.whole(0, 2) }, () => {
        // Decides relationship, first name and gender together, so that the three agree.
        const hija = chance.percent(50);
        return {
          ...kin(hija ? 'hija' : 'hijo'),
          nombre: `${chance.pick(hija ? MUJERES : HOMBRES)} ${chance.pick(APELLIDOS)}`,
          genero: hija ? ('femenino' as const) : ('masculino' as const),
          fecha_nacimiento: day(-20 * 365, -200),
        };
      }),
      // Of Claudia's there are at least three.
      ...(cedula === '31874520'
        ? ['SARA', 'ELENA', 'PAULA'].map((nombre, index) => ({
            ...kin('hija'),
            nombre: `${nombre} OSPINA`,
            genero: 'femenino' as const,
            fecha_nacimiento: dayFrom(now, -(6 + 3 * index) * 365),
          }))
        : []),
    ]),
    referencias: each('referencias', () => [
      {
        tipo: 'personal',
        nombre: `${chance.pick(HOMBRES)} ${chance.pick(APELLIDOS)}`,
        celular: phone(),
        relacion: 'Vecino',
        anios_conocido: 8,
      },
      ...(chance.percent(40)
        ? [
            {
              tipo: 'comercial' as const,
              empresa: 'Almacén El Tornillo SAS',
              nombre: chance.pick(MUJERES),
              celular: phone(),
              cargo: 'Gerente',
            },
          ]
        : []),
    ]),
    examenes: each('examenes', () => {
      // The next examination is due 365 days after this one, so a draw below -365 leaves the
      // person overdue: -400 means due 35 days ago.
      const last = chance.whole(-500, -5);
      return [
        {
          tipo: 'periodico',
          fecha_examen: dayFrom(now, last),
          resultado: chance.percent(85) ? 'apto' : 'apto_con_restricciones',
          restricciones: null,
          proximo_examen: dayFrom(now, last + 365),
          entidad: 'IPS Salud Integral',
          peso_kg: chance.whole(550, 980) / 10,
          estatura_cm: chance.whole(152, 189),
        },
      ];
    }),
    dotaciones: each('dotaciones', (empleado) => {
      // Drawn before it is known whether there is a delivery at all, because the next delivery is
      // worked out from it and from the items.
      const fecha_entrega = day(-200, -3);
      // The first three items of the catalogue. talla_campo names the employee's field that holds
      // the size, and an item without one gets null.
      const items = elementos.slice(0, 3).map(({ _id, nombre, talla_campo }) => ({
        elemento_id: _id,
        nombre,
        cantidad: 1,
        talla: talla_campo ? empleado[talla_campo] : null,
        estado: 'nuevo' as const,
      }));
      return chance.percent(80)
        ? [
            {
              tipo: 'entrega',
              estado: chance.percent(80) ? 'entregada' : 'pendiente_firma',
              fecha_entrega,
              proxima_entrega: calcularProximaEntrega(items, fecha_entrega, elementos),
              motivo: 'Dotación legal',
              items,
              un_id: empleado.un_id,
              soporte_url: chance.percent(40) ? archivo : null,
            },
          ]
        : [];
    }),
    eventos: each('eventos', (empleado) => [
      {
        tipo: 'Creación',
        created_at: empleado.created_at ?? hoursFrom(now, -1),
        actor_nombre: 'Claudia Patricia Ospina Salazar',
        descripcion: 'Se creó la hoja de vida.',
      },
    ]),
    observaciones: each('observaciones', () =>
      chance.percent(8)
        ? [
            {
              texto: 'Prefiere turno de noche.',
              created_at: hoursFrom(now, -chance.whole(5, 900)),
              created_by_nombre: 'CLAUDIA PATRICIA OSPINA',
            },
          ]
        : [],
    ),
    cartas: each('cartas', ({ nombres, apellidos }) =>
      chance.percent(15)
        ? [
            {
              dirigida_a: chance.pick(['Banco del Valle', 'A quien interese', 'Fondo del Ahorro']),
              created_at: officeHour(now, chance.whole(0, 300 * 540)),
              codigo_validacion: `ZC-${chance.whole(100_000, 999_999)}`,
              validaciones_count: chance.whole(0, 4),
              pdf_url: archivo,
              snapshot_datos: { nombre_completo: `${nombres} ${apellidos}` },
            },
          ]
        : [],
    ),
    tamizajes: new Collection([
      ...each<RegistroMonitoreoSalud>('tamizajes', () =>
        Array.from({ length: chance.whole(0, 4) }, () => {
          // Whole tenths from 35.8 to 38.1, drawn as integers and divided so that one decimal is
          // left.
          const temperatura = chance.whole(358, 381) / 10;
          // Fever begins above 37.5, not at it. The remark below tests the same limit, so change
          // both together or symptoms and remark will disagree.
          const sintomas = temperatura > 37.5 ? [SINTOMAS[0], SINTOMAS[5]] : [];
          // The state comes from autoEstado, fed with the values just stored, and isn't set by
          // hand, so it follows the application's own rule.
          return {
            fecha: hoursFrom(now, -chance.whole(4, 900)),
            temperatura,
            sintomas,
            estado: autoEstado({ temperatura, sintomas }),
            info_tomada_un: 'Portería',
            observaciones: temperatura > 37.5 ? 'Se remite a la EPS y se avisa al supervisor.' : null,
          };
        }),
      ).all(),
      ...chequeosDeOtros(now),
    ]),
  };
}
