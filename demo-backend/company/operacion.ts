/*
 * Builds the demo data of the operations board: cases, settings, checklists with their answers,
 * and round plans. Cases start as seeds from four sources, namely grave shift reports, client
 * incidents, checklist answers that name a case, and invented manual ones. The seeds are sorted by
 * age and numbered by year, and vida then gives each one a deadline, a state and a history that
 * fits its age. The answers must therefore be readable through company before the cases are made.
 * The rules for numbering, for deadlines and for opening a case from a report are exported as
 * functions of their own.
 */
import { idOf } from '@core/names/references';
import type { PlanRondas } from '@pages/operacion/analisis-operacion';
import type { AccionCaso, CasoOperacion, OrigenCaso, SeveridadCaso } from '@pages/operacion/caso-operacion';
import type { ConfigOperacion } from '@pages/operacion/config-operacion';
import type { FormularioOperacion, RespuestaFormulario } from '@pages/operacion/formulario-operacion';
import { critKey, Incidencia } from '@shared/casos/incidencia';
import { esGrave, Novedad } from '@shared/casos/novedad';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { seedFormularios, seedRespuestas } from './formularios-operacion';

/** A case as it is stored: names of people and sites are looked up for each answer, and so is whether it is overdue. */
export type CasoGuardado = Omit<CasoOperacion, 'un_nombre' | 'responsable_nombre' | 'vencido'> & {
  /** The shift report, the incident or the checklist's answer from which it came. */
  origen_id?: string;
  /** Its mail about the deadline has left. */
  avisado?: boolean;
};

/** Cases of the operations board, its settings, checklists and round plans. */
export interface Operacion {
  casosOperacion: Collection<CasoGuardado>;
  /** Just one record. */
  configOperacion: Collection<ConfigOperacion & { _id: string }>;
  formulariosOperacion: Collection<FormularioGuardado>;
  respuestasOperacion: Collection<RespuestaFormulario>;
  /** By the site's identifier. */
  planesRondas: Collection<PlanRondas & { _id: string }>;
}

/**
 * Keeps a count beside the questions, because the number of questions present cannot tell how many
 * keys were used before.
 */
export interface FormularioGuardado extends FormularioOperacion {
  /** How many keys its questions ever had. */
  claves: number;
}

export const CONFIG_ID = 'operacion';

/**
 * Categories and causes are lists in one text, parted by "|". The categories written out in
 * casoDeReporte and MANUALES repeat names from here, so a renamed one has to change there too. The
 * seeding reads this constant and not the stored settings record.
 */
const CONFIG: ConfigOperacion = {
  categorias: 'Seguridad física|Personal|Medios tecnológicos|Cliente|Emergencia|Dotación y equipos',
  causas: 'Solucionado en sitio|Escalado al cliente|Falla técnica corregida|Cambio de personal|Falsa alarma',
  plazo_horas: { baja: 168, media: 96, alta: 48, critica: 24 },
  auto_graves: true,
  auto_incidencias: true,
  avisar_vencidos: true,
  correo_central: 'central@marovia.example.com',
};

/** What the record of origin says of the case that it opens. */
export function casoDeReporte(
  origen: 'novedad' | 'incidencia',
  reporte: Novedad & Incidencia,
): Pick<CasoGuardado, 'titulo' | 'descripcion' | 'severidad' | 'categoria' | 'origen' | 'origen_id' | 'un_id'> {
  const { _id, tipo, titulo, descripcion, un_id } = reporte;
  // A shift report opens as "alta" whatever it tells, which means 48 hours under CONFIG, while an
  // incident takes its severity from critKey. The title of a shift report is made from its type,
  // that of an incident is its own.
  return {
    origen,
    origen_id: _id,
    un_id: idOf(un_id),
    titulo: origen === 'novedad' ? `Novedad grave: ${tipo ?? 'sin tipo'}` : (titulo ?? 'Incidencia del cliente'),
    descripcion,
    severidad: origen === 'novedad' ? 'alta' : critKey(reporte),
    categoria: origen === 'novedad' ? 'Personal' : 'Seguridad física',
  };
}

/**
 * The count is padded to four digits: 7 in 2025 gives "OP-2025-0007". From 10000 on the number
 * just grows longer, and sorting as text no longer follows the count.
 */
export const numeroDeCaso = (year: number, count: number): string => `OP-${year}-${String(count).padStart(4, '0')}`;

const GESTIONES = [
  'Se llamó al puesto y el guarda confirma la situación. Va el supervisor de zona.',
  'El supervisor revisó en sitio y dejó registro fotográfico.',
  'Se informó a la administración; piden respuesta por escrito.',
  'Se solicitó apoyo al proveedor de mantenimiento.',
];
const SOLUCIONES = [
  'Quedó solucionado en sitio y el puesto sigue normal.',
  'Se cambió el equipo y se probó con el guarda de turno.',
  'El cliente recibió el informe y dio su visto bueno.',
];
const MANUALES = [
  ['baja', 'El cliente pide copia de las minutas de la semana', 'Cliente'],
  ['media', 'Radio del puesto sin señal en el sótano', 'Dotación y equipos'],
  ['alta', 'Relevo sin curso vigente en puesto con arma', 'Personal'],
  ['media', 'Cámara 12 del parqueadero sin imagen', 'Medios tecnológicos'],
] as const;

/** Cases are kept from here on. */
const DAYS = 90;

/**
 * What is known of a case before its history is made up.
 */
interface Semilla extends Pick<CasoGuardado, 'titulo' | 'severidad' | 'origen' | 'un_id'> {
  /**
   * Age of the case at the moment of seeding; its dates are all counted from this.
   */
  hoursAgo: number;
  descripcion?: string | null;
  categoria?: string | null;
  origen_id?: string;
  /**
   * Who opened it by hand. Without it the case counts as opened by the system, in its author as
   * well as in the text of its first action.
   */
  por?: string;
}

/** Most are solved within their time, some drag on, and the youngest are still being worked on. */
function vida(around: Around, chance: Chance, equipo: readonly string[], semilla: Semilla): Omit<CasoGuardado, '_id' | 'numero'> {
  const { now, fotos, causas } = { ...around, causas: CONFIG.causas?.split('|') ?? [] };
  // The age and the opener are taken out here, so that the spread of caso below does not store
  // them in the record.
  const { hoursAgo, por, ...caso } = semilla;
  // Turns hours since the opening into a date. For a case opened 100 hours ago, at(0) lies 100
  // hours back and at(48) lies 52 hours back.
  const at = (hours: number): string => hoursFrom(now, hours - hoursAgo);
  const plazo = CONFIG.plazo_horas?.[caso.severidad] ?? 96;
  // The hours it takes to solve the case. With a deadline of 48 hours, one case in five takes from
  // 48 to 192 hours and is late; the others take from about 19 to 46.
  const needed = plazo * (chance.percent(20) ? 1 + 3 * chance.next() : 0.4 + 0.55 * chance.next());
  const autor = chance.pick(OPERADORES);
  const accion = (tipo: string, hours: number, texto: string, adjuntos: string[] = []): AccionCaso => ({
    _id: chance.id(),
    tipo,
    at: at(hours),
    por: tipo === 'creado' ? (por ?? 'Sistema') : autor,
    texto,
    ...(adjuntos.length ? { adjuntos } : {}),
  });
  // Both states follow from age alone, so no action is dated in the future. A closed case has also
  // passed the 0.3 mark, so its history holds a handling step before the closing one.
  const cerrado = hoursAgo > needed;
  const gestionado = hoursAgo > needed * 0.3;
  // The text is drawn once because the closing action and the closing record must say the same.
  const [texto, causa] = [chance.pick(SOLUCIONES), chance.pick(causas)];
  // Only the handling action gets the picture; accion leaves the field out when the list is empty.
  const vista = chance.percent(40) ? [chance.pick(fotos.novedad)] : [];
  return {
    ...caso,
    responsable_id: gestionado || chance.percent(30) ? chance.pick(equipo) : null,
    plazo: at(plazo),
    estado: cerrado ? 'cerrado' : gestionado ? 'en_gestion' : 'abierto',
    created_at: at(0),
    created_by_nombre: por ?? 'Sistema',
    acciones: [
      accion('creado', 0, por ? 'Caso abierto.' : 'Caso abierto por el sistema.'),
      ...(gestionado ? [accion('gestion', needed * 0.3, chance.pick(GESTIONES), vista)] : []),
      ...(cerrado ? [accion('cierre', needed, texto)] : []),
    ],
    ...(cerrado && { cierre: { at: at(needed), por: autor, texto, causa, cliente_informado: chance.percent(70) } }),
  };
}

const OPERADORES = ['Héctor Fabio Arboleda Mina', 'Rosa del Pilar Duarte Rentería', 'Diana Carolina Mosquera de la Torre'];

function seedCasosOperacion(around: Around): CasoGuardado[] {
  const { now, empleados, unidades, company } = around;
  const chance = new Chance('casos-operacion');
  // The same numbers stand in PEOPLE. One that matches no employee drops out of the team without
  // an error.
  const equipo = empleados.filter(({ cedula }) => ['94512873', '66921045', '1144038217'].includes(cedula)).map(({ _id }) => _id);
  const sitios = unidades.filter(({ estado }) => estado === 'activa').map(({ _id }) => _id);
  // A report without a date gives NaN, which fails the comparison in reciente, so it opens no
  // case.
  const hoursAgo = (fecha: string | null | undefined): number => (now.getTime() - Date.parse(fecha ?? '')) / 3_600_000;
  const reciente = ({ fecha }: { fecha?: string | null }): boolean => hoursAgo(fecha) < DAYS * 24;
  const reportes = (origen: 'novedad' | 'incidencia', list: readonly (Novedad & Incidencia)[]): Semilla[] =>
    list.filter(reciente).map((reporte) => ({ ...casoDeReporte(origen, reporte), hoursAgo: hoursAgo(reporte.fecha) }));
  // The answer already holds the id of its case, so the case has to take over that id for the link
  // to work in both directions. Unlike the reports, these are not limited to the last ninety days.
  const hallazgos = company.respuestasOperacion
    .filter(({ caso_id }) => !!caso_id)
    .map(({ _id, at, un_id, formulario_id, formulario_nombre, alertas, caso_id }): Semilla & { _id: string } => ({
      _id: caso_id ?? '',
      origen: 'formulario',
      origen_id: _id,
      un_id,
      severidad: 'media',
      hoursAgo: hoursAgo(at),
      titulo: `Hallazgos en ${formulario_nombre ?? 'formulario'}`,
      descripcion: alertas?.join('\n'),
      categoria: company.formulariosOperacion.get(formulario_id)?.categoria,
    }));
  // Each index has its own stretch of 52 hours: number 3 was opened between 156 and 208 hours ago.
  // Forty of them reach back 2,080 hours, which stays within the 2,160 of ninety days. Numbers 5,
  // 13, 21, 29 and 37 come from a round.
  const manuales = Array.from({ length: 40 }, (_, index): Semilla => {
    const [severidad, titulo, categoria] = chance.pick(MANUALES);
    const origen: OrigenCaso = index % 8 === 5 ? 'ronda' : 'manual';
    // Some concern no site.
    const un_id = chance.percent(85) ? chance.pick(sitios) : null;
    return { origen, severidad, titulo, categoria, un_id, hoursAgo: (index + chance.next()) * 52, por: chance.pick(OPERADORES) };
  });
  const semillas: (Semilla & { _id?: string })[] = [
    ...reportes('novedad', company.novedades.filter(esGrave)),
    ...reportes('incidencia', company.incidencias.all()),
    ...hallazgos,
    ...manuales,
  ];
  const count = new Map<number, number>();
  // Oldest first, so that numbers rise with the date of opening. A new id is drawn only for a seed
  // that does not bring one.
  return semillas
    .sort((one, other) => other.hoursAgo - one.hoursAgo)
    .map(({ _id = chance.id(), ...semilla }) => {
      // The year of the opening counts, not the current one, so cases seeded in January may carry
      // two years, each with a count from 1.
      const year = new Date(now.getTime() - semilla.hoursAgo * 3_600_000).getFullYear();
      count.set(year, (count.get(year) ?? 0) + 1);
      return { _id, numero: numeroDeCaso(year, count.get(year) ?? 1), ...vida(around, chance, equipo, semilla) };
    });
}

/** Sites that are walked often have a plan that says so; at a few it asks for more than is done. */
function seedPlanes({ now, unidades, company }: Around): Operacion['planesRondas'] {
  return new Collection(() => {
    const from = hoursFrom(now, -7 * 24);
    const rondas = company.rondas.filter(({ fecha_inicio }) => fecha_inicio > from);
    // The index is fixed among the active sites before the next filter, so it does not depend on
    // how many plans remain. Six rounds in the week earn a plan, as do places 2, 11, 20 and so on,
    // even with fewer. A plan asks for one round a day, so a site at place 11 with three rounds
    // falls short. Without any round the plan is inactive.
    return unidades
      .filter(({ estado }) => estado === 'activa')
      .map(({ _id, nombre }, index) => ({ _id, nombre, index, made: rondas.filter(({ un_id }) => idOf(un_id) === _id).length }))
      .filter(({ made, index }) => made >= 6 || index % 9 === 2)
      .map(({ _id, nombre, made, index }) => ({
        _id,
        un_id: _id,
        nombre,
        rondas_dia: 1,
        franjas: index % 2 ? '22:00, 01:00, 04:00' : 'Entre 10 p. m. y 5 a. m.',
        puntos_pct: index % 3 ? 100 : 80,
        activo: made > 0 && index % 14 !== 2,
      }));
  });
}

/**
 * Cases, answers and plans are handed over as functions, which leaves the moment of building them
 * to Collection; cases and plans read other collections of company.
 */
export function seedOperacion(around: Around): Operacion {
  return {
    casosOperacion: new Collection(() => seedCasosOperacion(around)),
    configOperacion: new Collection([{ _id: CONFIG_ID, ...CONFIG }]),
    formulariosOperacion: new Collection(seedFormularios(around)),
    respuestasOperacion: new Collection(() => seedRespuestas(around)),
    planesRondas: seedPlanes(around),
  };
}

/** Hours in which a case is to be closed. */
export const horasDe = ({ plazo_horas }: ConfigOperacion, severidad: SeveridadCaso): number => plazo_horas?.[severidad] ?? 72;
