/*
 * Seeds what human resources work with: candidates, reviews and their templates, selection tests
 * and those sent out, homes, paper files, settings and session records. `seedTalento` ties it
 * together: it makes the templates and tests first, since reviews copy their criteria from a
 * template and each test sent carries one of the tests. Homes and files take over the employee's
 * own identifier, so each is found without a search. The larger sets are handed to their
 * collections as functions, the small fixed ones as arrays.
 */
import type { Empleado } from '@company/empleado';
import { ubicacionDe } from '@company/unidad-negocio';
import { idOf } from '@core/names/references';
import type { Candidato } from '@pages/candidatos/candidato';
import type { RegistroSesion } from '@pages/registros-sesion/registro-sesion';
import type { CarpetaArchivo } from '@pages/talento/carpeta';
import type { ConfigTalento } from '@pages/talento/config-talento';
import { CRITERIOS_INICIALES, NotaEvaluacion, PlantillaEvaluacion, semestreActual, TextosEvaluacion } from '@pages/talento/evaluacion';
import type { PruebaSeleccion } from '@pages/talento/prueba';
import type { UbicacionVivienda } from '@pages/talento/vivienda';
import { Collection } from '../core/collection';
import { newToken } from '../core/new-token';
import { seedCandidatos } from './candidatos';
import { LUGARES } from './catalogues';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { nombrePropio } from './names';
import { seedPruebas } from './pruebas';
import { seedRegistrosSesion } from './registros-sesion';

/** A review as it is kept. */
export interface EvaluacionGuardada extends TextosEvaluacion {
  _id: string;
  employee_id: string;
  periodo: string;
  /** The template's name then, and the criteria that it had. */
  plantilla: string;
  /**
   * Each score repeats the name and weight of its criterion, so a later change to the template
   * leaves it as it was. `nota` is null while no score has been given.
   */
  notas: NotaEvaluacion[];
  evaluador_id: string;
  estado: 'borrador' | 'cerrada';
}

/** Where the home of an employee was found. */
export interface ViviendaGuardada extends Pick<UbicacionVivienda, 'lat' | 'lng' | 'ubicada' | 'precision' | 'fuente'> {
  /** The employee's. */
  _id: string;
  /** The address that was looked for: who has moved since isn't found there. */
  domicilio?: string;
}

/**
 * Leaves out empty parts, so a missing city adds no stray comma. The city enters by its
 * identifier, not its name: this text serves to compare addresses, and another city changes it
 * even if the street stays the same.
 */
export const domicilioDe = ({ direccion, ciudad_id, ciudad_texto }: Empleado): string =>
  [direccion, idOf(ciudad_id), ciudad_texto].filter(Boolean).join(', ');

/** A test on its way to somebody, with its questions as they were then: whoever corrects one later changes no result. */
export interface EnvioGuardado {
  _id: string;
  /** Ends the link: only its holder takes the test. */
  token: string;
  nombre: string;
  email: string;
  cedula?: string;
  prueba: PruebaSeleccion;
  created_at: string;
  iniciado_at?: string | null;
  terminado_at?: string | null;
  /** Position of the chosen option for each question; -1 for none. */
  respuestas?: number[];
}

/** Recruiting, and what human resources keep of people besides their files. */
export interface Talento {
  candidatos: Collection<Candidato>;
  evaluaciones: Collection<EvaluacionGuardada>;
  plantillasEvaluacion: Collection<PlantillaEvaluacion>;
  pruebasSeleccion: Collection<PruebaSeleccion>;
  enviosPruebas: Collection<EnvioGuardado>;
  /** Where people live, by the identifier of the employee. */
  viviendas: Collection<ViviendaGuardada>;
  /** Their paper files, likewise. */
  carpetas: Collection<CarpetaArchivo & { _id: string }>;
  /** One record. */
  configTalento: Collection<ConfigTalento & { _id: string }>;
  registrosSesion: Collection<RegistroSesion>;
}

export const CONFIG_TALENTO = 'talento';

/** Leads to a test that nobody has opened yet. */
const ENLACE_DE_MUESTRA = 'prueba-de-muestra-en-la-consola-demo';

/**
 * Two of the five are empty, so about two scores in five go without a remark.
 */
const COMENTARIOS = ['', '', 'Muy puntual.', 'Debe mejorar el porte del uniforme.', 'El cliente lo felicitó.'] as const;

/**
 * Reviews for two periods, the present and the one before, all on the first template whatever the
 * person's post. That template must therefore stay first in the list.
 */
function seedEvaluaciones({ now, empleados }: Around, plantillas: readonly PlantillaEvaluacion[]): EvaluacionGuardada[] {
  const chance = new Chance('evaluaciones');
  const rrhh = empleados.find(({ cedula }) => cedula === '31874520')?._id ?? '';
  const ahora = semestreActual(now.getTime());
  // A calendar half-year has at most 184 days, so going back this far leaves the present one.
  const antes = semestreActual(now.getTime() - 184 * 86_400_000);
  const [guardas] = plantillas;
  const evaluar = (periodo: string, percent: number): EvaluacionGuardada[] =>
    empleados
      .filter(({ estado }) => estado === 'activo' && chance.percent(percent))
      .map(({ _id }) => {
        // Reviews of the earlier period are all closed, those of the present one mostly. A closed
        // review has a score for every criterion; in a draft each may still be null.
        const cerrada = periodo === antes || chance.percent(80);
        return {
          _id: chance.id(),
          employee_id: _id,
          periodo,
          plantilla: guardas?.nombre ?? '',
          notas: (guardas?.criterios ?? []).map(({ nombre, peso }) => ({
            criterio: nombre,
            peso,
            nota: cerrada || chance.percent(60) ? chance.pick([2, 3, 4, 4, 4, 5, 5]) : null,
            comentario: chance.pick(COMENTARIOS),
          })),
          fortalezas: 'Conoce bien las consignas del puesto.',
          mejoras: chance.percent(50) ? 'Redacción de la minuta.' : '',
          compromisos: '',
          evaluador_id: rrhh,
          estado: cerrada ? 'cerrada' : 'borrador',
        };
      });
  return [...evaluar(ahora, 45), ...evaluar(antes, 70)];
}

/** Homes that have been looked for already, all in the town of the person's post. */
function seedViviendas({ empleados, ciudades, unidades }: Around) {
  const chance = new Chance('viviendas');
  const isPlaced = (): boolean => chance.percent(90);
  // An address without a digit is passed over, as no house could be found by it. The draw comes
  // last and leaves about one in ten of the rest without a home.
  return empleados
    .filter(({ estado, direccion }) => estado === 'activo' && !!direccion && /\d/.test(direccion) && isPlaced())
    .flatMap((empleado) => {
      const { _id, ciudad_id, direccion, un_id } = empleado;
      const ciudad = ciudades.get(typeof ciudad_id === 'string' ? ciudad_id : '');
      const lugar = LUGARES.find(({ municipio }) => municipio === ciudad?.municipio);
      // A town without a known point has nothing to place the home around, so the person gets no
      // record at all.
      if (!ciudad || !lugar) return [];
      // Up to 0.06 degrees to either side, some 6 or 7 km, kept to five decimals. From 3.45, a
      // draw of 0.75 gives 3.45 + 0.25 * 0.12 = 3.48.
      const near = (center: number): number => Math.round((center + (chance.next() - 0.5) * 0.12) * 1e5) / 1e5;
      // Longitude comes first in `punto`.
      const [lng, lat] = lugar.punto;
      const unidad = unidades.get(typeof un_id === 'string' ? un_id : '');
      const puesto = unidad && ubicacionDe(unidad);
      // In degrees, about 44 km: 0.3 off in both directions makes 0.42 and drops the person, whose
      // home would lie too far from the post. Without a known post there is nothing to compare,
      // and the home stays.
      if (puesto && Math.hypot(puesto.lat - lat, puesto.lng - lng) > 0.4) return [];
      const ubicada = `${direccion ?? ''}, ${ciudad.municipio}, ${ciudad.departamento}, Colombia`;
      // A home placed by hand has no address found and no precision, just its source.
      const manual = chance.percent(8);
      const lugarDe = { _id, domicilio: domicilioDe(empleado), lat: near(lat), lng: near(lng) };
      return [{ ...lugarDe, ...(manual ? { fuente: 'manual' } : { ubicada, precision: 'address' }) }];
    });
}

function seedCarpetas({ now, empleados }: Around): (CarpetaArchivo & { _id: string })[] {
  const chance = new Chance('carpetas');
  const mandos = empleados.filter(({ accesos_apps }) => !!accesos_apps?.master);
  const quien = (): string => nombrePropio(chance.pick(mandos));
  return empleados
    .filter(() => chance.percent(82))
    .map(({ _id, estado }, index) => {
      const destruida = estado === 'inactivo' && chance.percent(12);
      const prestada = !destruida && chance.percent(4);
      // A returned loan came back three days after it went out: with 90 days, it left 90 days ago
      // and returned 87 days ago. An open one has null, and the file is 'prestada'.
      const prestamo = (days: number, devuelta: boolean) => ({
        salida: hoursFrom(now, -days * 24),
        a: quien(),
        motivo: 'Auditoría del cliente',
        devuelta: devuelta ? hoursFrom(now, -(days - 3) * 24) : null,
      });
      // The index counts the files that exist, not the employees, so boxes fill without gaps,
      // twenty to each: index 45 goes to box 3, folder 6.
      return {
        _id,
        caja: String(1 + Math.floor(index / 20)),
        carpeta: String(1 + (index % 20)),
        ubicacion: chance.percent(90) ? `Sede Cali, estante ${String.fromCharCode(65 + chance.whole(0, 5))}` : null,
        folios: chance.whole(18, 140),
        digitalizada: chance.percent(55),
        notas: null,
        estado: destruida ? 'destruida' : prestada ? 'prestada' : 'en_archivo',
        acta_destruccion: destruida ? `AD-${chance.whole(100, 999)}` : null,
        prestamos: prestada ? [prestamo(90, true), prestamo(chance.whole(2, 30), false)] : [],
      };
    });
}

export function seedTalento(around: Around): Talento {
  const ids = new Chance('plantillas');
  // The first one also serves all seeded reviews. The initial criteria are copied into a new
  // array, so adding one to the template doesn't change the shared list.
  const plantillas: PlantillaEvaluacion[] = [
    {
      _id: ids.id(),
      nombre: 'Guardas de seguridad',
      cargos: ['GUARDA DE SEGURIDAD', 'RONDERO'],
      activo: true,
      criterios: [...CRITERIOS_INICIALES],
    },
    {
      _id: ids.id(),
      nombre: 'Personal administrativo',
      cargos: [],
      activo: true,
      criterios: [
        { nombre: 'Cumplimiento de metas', descripcion: 'Lo acordado a comienzo de período', peso: 2 },
        { nombre: 'Trabajo en equipo', peso: 1 },
        { nombre: 'Calidad', descripcion: 'Errores y reprocesos', peso: 1 },
      ],
    },
    { _id: ids.id(), nombre: 'Escoltas 2024', cargos: ['ESCOLTA'], activo: false, criterios: CRITERIOS_INICIALES.slice(0, 3) },
  ];
  const pruebas = seedPruebas();
  const envios = new Chance('envios-pruebas');
  return {
    candidatos: new Collection(() => seedCandidatos(around)),
    evaluaciones: new Collection(() => seedEvaluaciones(around, plantillas)),
    plantillasEvaluacion: new Collection(plantillas),
    pruebasSeleccion: new Collection(pruebas),
    enviosPruebas: new Collection(() =>
      around.company.candidatos
        .filter(({ estado }) => estado !== 'creado')
        .slice(0, 26)
        .map((candidato, index): EnvioGuardado => {
          const prueba = envios.pick(pruebas.slice(0, 2));
          // The newest was sent 6 hours ago and each further one 19 hours earlier, which leaves
          // time for the start 3 hours after sending and an end within half an hour of that.
          const hours = 6 + index * 19;
          // In every eight, the first is unopened, the second is started but unfinished, and the
          // other six are done. Index 0 is therefore unopened, as its fixed sample link requires.
          const [abierta, terminada] = [index % 8 !== 0, index % 8 > 1];
          // The chance in percent of a right answer. At 60, the other 40 split into 8 left blank
          // as -1 and 32 picked at random, which may hit the right option too.
          const acierta = envios.whole(45, 100);
          return {
            _id: envios.id(),
            token: index ? newToken() : ENLACE_DE_MUESTRA,
            nombre: nombrePropio(candidato),
            email: candidato.email ?? '',
            cedula: candidato.cedula,
            prueba,
            created_at: hoursFrom(around.now, -hours),
            iniciado_at: abierta ? hoursFrom(around.now, -hours + 3) : null,
            terminado_at: terminada ? hoursFrom(around.now, -hours + 3 + envios.whole(8, 28) / 60) : null,
            respuestas: terminada
              ? prueba.preguntas.map(({ correcta, opciones }) =>
                  envios.percent(acierta) ? correcta : envios.percent(20) ? -1 : envios.whole(0, opciones.length - 1),
                )
              : [],
          };
        }),
    ),
    viviendas: new Collection(() => seedViviendas(around)),
    carpetas: new Collection(() => seedCarpetas(around)),
    configTalento: new Collection([
      {
        _id: CONFIG_TALENTO,
        dotacion_tope_smmlv: 2,
        dotacion_meses_minimos: 3,
        dotacion_avisar_dias: 30,
        correo_rrhh: 'talento@marovia.example',
        escala: [
          { desde: 90, txt: 'Sobresaliente' },
          { desde: 75, txt: 'Bueno' },
          { desde: 60, txt: 'Aceptable' },
          { desde: 0, txt: 'Deficiente' },
        ],
      },
    ]),
    registrosSesion: new Collection(() => seedRegistrosSesion(around)),
  };
}
