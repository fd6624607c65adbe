/*
 * Defines the reports and the steps that lead from a question to its rows. A report's type names
 * the lists to read, and `periodoDe` puts the chosen days in the terms of each list. The answers
 * then go to `filasDe`, which makes the rows, and to `loQueFalta`, which words what didn't arrive;
 * `formatCell` turns each field into text. Answers are matched to lists by position alone, so they
 * must come in the order of `fuentes`, with a null in the place of one that failed.
 */
import { todayInColombia } from '@core/days/colombia';
import { dayOrInstant, endOfDay, localMidnightIso, noonDate, toIsoDay } from '@core/days/days';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf, Ref } from '@core/names/references';
import type { InscripcionCurso } from '@pages/empleados/inscripcion-curso';
import type { Ronda } from '@pages/rondas/ronda';
import type { Supervision } from '@pages/supervision/supervision';
import type { Caso } from '@shared/casos/caso';
import type { Incidencia } from '@shared/casos/incidencia';
import type { Novedad } from '@shared/casos/novedad';

export type ClaveInforme = 'operacion_un' | 'capacitacion_empleado' | 'auditoria' | 'salud_ocupacional' | 'cumplimiento_peis';

/** A column of a report. The field may lead into embedded records: `employee_id.nombres`. */
export interface ColumnaInforme {
  field: string;
  header: string;
  /**
   * Without a format a list is joined with commas and text stays as it is; "number" is treated the
   * same way.
   */
  format?: 'date' | 'datetime' | 'un' | 'number';
}

/** One of the lists behind a report. */
export interface FuenteInforme {
  path: string;
  /** What its period is sent as: `${periodo}_from` and `${periodo}_to`; with an empty one, `from` and `to`. */
  periodo: string;
  /** What people call its records. */
  nombre: string;
}

export interface TipoInforme {
  value: ClaveInforme;
  label: string;
  description: string;
  /** The regulation that it answers to. */
  norm: string;
  /**
   * Whether the report is limited by site or by person; the audit has neither.
   */
  filtro?: 'un_id' | 'employee_id';
  /**
   * Their order counts: answers are found by index, and for `operacion_un` it is also the order of
   * the parameters of `unificarOperacion`.
   */
  fuentes: readonly FuenteInforme[];
  columns: readonly ColumnaInforme[];
}

/**
 * Two reports read `/enrollments`, but the period limits the start of the course in
 * `capacitacion_empleado` and its expiry in `cumplimiento_peis`. Each `field` must be found in the
 * rows that `filasDe` gives, or its cells read "—".
 */
export const REPORT_TYPES: readonly TipoInforme[] = [
  {
    value: 'operacion_un',
    label: 'Operación por UN',
    description: 'Rondas, supervisiones, incidencias y novedades por UN.',
    norm: 'Decreto 356/1994',
    filtro: 'un_id',
    fuentes: [
      { path: '/rondas', periodo: 'fecha_inicio', nombre: 'rondas' },
      { path: '/supervisiones', periodo: 'fecha', nombre: 'supervisiones' },
      { path: '/incidencias', periodo: 'fecha', nombre: 'incidencias' },
      { path: '/novedades', periodo: 'fecha', nombre: 'novedades' },
    ],
    columns: [
      { field: 'fecha', header: 'Fecha', format: 'datetime' },
      { field: 'tipo', header: 'Tipo' },
      { field: 'un_nombre', header: 'UN', format: 'un' },
      { field: 'responsable', header: 'Responsable' },
      { field: 'detalle', header: 'Detalle' },
      { field: 'estado', header: 'Estado' },
    ],
  },
  {
    value: 'capacitacion_empleado',
    label: 'Capacitación por empleado',
    description: 'Inscripciones y cursos PEIS por empleado.',
    norm: 'Resolución 02852/2006',
    filtro: 'employee_id',
    fuentes: [{ path: '/enrollments', periodo: 'fecha_inicio', nombre: 'inscripciones' }],
    columns: [
      { field: 'employee_id.nombres', header: 'Empleado (n.)' },
      { field: 'employee_id.apellidos', header: 'Empleado (ap.)' },
      { field: 'curso_id.nombre', header: 'Curso PEIS' },
      { field: 'fecha_inicio', header: 'Inicio', format: 'date' },
      { field: 'fecha_aprobacion', header: 'Aprobado', format: 'date' },
      { field: 'fecha_vencimiento', header: 'Vence', format: 'date' },
      { field: 'estado', header: 'Estado' },
    ],
  },
  {
    value: 'auditoria',
    label: 'Auditoría',
    description: 'Bitácora de auditoría: usuarios, cambios y acciones sensibles.',
    norm: 'Ley 1581/2012',
    fuentes: [{ path: '/audit', periodo: '', nombre: 'entradas de la bitácora' }],
    columns: [
      { field: 'created_at', header: 'Fecha', format: 'datetime' },
      { field: 'actor_employee_id.nombres', header: 'Actor (n.)' },
      { field: 'actor_employee_id.apellidos', header: 'Actor (ap.)' },
      { field: 'action', header: 'Acción' },
      { field: 'entity', header: 'Entidad' },
      { field: 'entity_id', header: 'ID' },
      { field: 'ip', header: 'IP' },
    ],
  },
  {
    value: 'salud_ocupacional',
    label: 'Salud ocupacional',
    description: 'Chequeos diarios SG-SST por empleado.',
    norm: 'Decreto 1072/2015 SG-SST',
    filtro: 'employee_id',
    fuentes: [{ path: '/monitoreo-salud', periodo: 'fecha', nombre: 'revisiones de salud' }],
    columns: [
      { field: 'fecha', header: 'Fecha', format: 'datetime' },
      { field: 'employee_id.nombres', header: 'Empleado' },
      { field: 'temperatura', header: 'Temp °C', format: 'number' },
      { field: 'sintomas', header: 'Síntomas' },
      { field: 'estado', header: 'Estado' },
      { field: 'observaciones', header: 'Observaciones' },
    ],
  },
  {
    value: 'cumplimiento_peis',
    label: 'Cumplimiento PEIS',
    description: 'Estado de cursos PEIS por empleado.',
    norm: 'Decreto 356/1994',
    filtro: 'employee_id',
    fuentes: [{ path: '/enrollments', periodo: 'fecha_vencimiento', nombre: 'inscripciones' }],
    columns: [
      { field: 'employee_id.nombres', header: 'Empleado' },
      { field: 'employee_id.cedula', header: 'Cédula' },
      { field: 'curso_id.nombre', header: 'Curso' },
      { field: 'estado', header: 'Estado' },
      { field: 'fecha_vencimiento', header: 'Vence', format: 'date' },
      { field: '_diasRestantes', header: 'Días restantes' },
    ],
  },
];

/** What happened at a site, whichever of the four lists tells it. */
export interface FilaOperacion {
  fecha?: string | null;
  tipo: 'Ronda' | 'Supervisión' | 'Incidencia' | 'Novedad';
  un_nombre: string;
  responsable: string;
  detalle: string;
  estado: string;
}

type Persona = Partial<Record<'nombres' | 'apellidos', string | null>>;

/** The full name of an embedded person. */
export function nombreDe(ref: Ref<Persona>): string {
  // A reference that is just an id yields no record, so the name is empty and callers can fall
  // back with `||`.
  const persona = recordOf(ref);
  return `${persona?.nombres ?? ''} ${persona?.apellidos ?? ''}`.trim();
}

/**
 * The name in the embedded record goes before the legacy one; `||` also passes over an empty name.
 */
const unNombre = ({ un_id, un_nombre_legacy }: Pick<Caso, 'un_id' | 'un_nombre_legacy'>): string =>
  recordOf(un_id)?.nombre || un_nombre_legacy || '';

/** One list, the newest first, out of the four. */
export function unificarOperacion(
  rondas: readonly Ronda[],
  supervisiones: readonly Supervision[],
  incidencias: readonly Incidencia[],
  novedades: readonly Novedad[],
): FilaOperacion[] {
  // What incidents and novedades have in common. Whoever reported the case goes first, then
  // whoever created it.
  const deCaso = (caso: Caso) => ({
    fecha: caso.fecha,
    un_nombre: unNombre(caso),
    estado: caso.estado ?? '',
    responsable: nombreDe(caso.reportante_employee_id) || nombreDe(caso.created_by),
  });
  // The rows start out in the order of the lists, which decides between equal dates later on.
  const filas: FilaOperacion[] = [
    ...rondas.map((ronda): FilaOperacion => ({
      fecha: ronda.fecha_inicio,
      tipo: 'Ronda',
      un_nombre: unNombre(ronda),
      responsable: nombreDe(ronda.rondero_employee_id),
      detalle: `${ronda.puntos?.length ?? 0} punto(s) escaneado(s)`,
      estado: (ronda.estado as string | null | undefined) ?? '',
    })),
    ...supervisiones.map((visita): FilaOperacion => ({
      fecha: visita.fecha,
      tipo: 'Supervisión',
      un_nombre: unNombre(visita),
      responsable: nombreDe(visita.supervisor_employee_id) || visita.supervisor_nombre_legacy || '',
      detalle: visita.observaciones || visita.tipo || '',
      estado: visita.estado ?? '',
    })),
    ...incidencias.map((incidencia): FilaOperacion => ({
      ...deCaso(incidencia),
      tipo: 'Incidencia',
      detalle: incidencia.titulo || incidencia.descripcion || '',
    })),
    ...novedades.map((novedad): FilaOperacion => ({ ...deCaso(novedad), tipo: 'Novedad', detalle: novedad.descripcion ?? '' })),
  ];
  // Each date is parsed once, before sorting. A missing or unreadable one counts as 0 and ends up
  // last, and the sort is stable, so rows of the same instant stay as the lists gave them.
  return filas
    .map((fila) => ({ fila, at: Date.parse(fila.fecha ?? '') || 0 }))
    .sort((one, other) => other.at - one.at)
    .map(({ fila }) => fila);
}

const DAY_MS = 86_400_000;

/** With the days until each course expires, as the calendar has them in Colombia: none for one that expires today. */
export function conDiasRestantes<Fila extends Pick<InscripcionCurso, 'fecha_vencimiento'>>(
  filas: readonly Fila[],
  now = Date.now(),
): (Fila & { _diasRestantes?: number })[] {
  return filas.map((fila) => {
    const dia = toIsoDay(fila.fecha_vencimiento);
    // Both sides are plain days, which parse as midnight UTC, so the hour of `now` leaves no
    // fraction: 12 March less 10 March is 172,800,000 ms, or 2 days. A course that has expired
    // gives a negative number. Without a readable day the row goes through as it is, and its cell
    // reads "—".
    return dia ? { ...fila, _diasRestantes: (Date.parse(dia) - Date.parse(todayInColombia(now))) / DAY_MS } : fila;
  });
}

function resolvePath(fila: unknown, field: string): unknown {
  // Takes one name at a time. Once a step is null or missing the rest gives undefined and doesn't
  // throw: `employee_id.nombres` on a row without `employee_id` is undefined, and so it is when
  // `employee_id` is a bare id.
  return field.split('.').reduce<unknown>((value, name) => (value as Readonly<Record<string, unknown>> | null | undefined)?.[name], fila);
}

/**
 * Formatters are costly to build and are used for every cell, so they are made once.
 */
const DIA = new Intl.DateTimeFormat('es-CO', { day: 'numeric', month: 'short', year: 'numeric' });
const DIA_HORA = new Intl.DateTimeFormat('es-CO', {
  day: 'numeric',
  month: 'numeric',
  year: 'numeric',
  hour: 'numeric',
  minute: 'numeric',
  second: 'numeric',
});
const DIA_CORTO = new Intl.DateTimeFormat('es-CO');

/**
 * Numbers come out as JSON writes them, with a point: 36.5 gives "36.5". A whole embedded record
 * would show as its JSON.
 */
const textOf = (value: unknown): string => (typeof value === 'string' ? value : JSON.stringify(value));

/** What a cell says, in the table and in every file. */
export function formatCell(fila: unknown, { field, format }: ColumnaInforme): string {
  const value = resolvePath(fila, field);
  // Just these two count as missing: a 0 reads "0" and an empty text stays empty.
  if (value === null || value === undefined) return '—';
  if (format === 'date' || format === 'datetime') {
    // A value that holds no date, such as "ayer", gives a dash here and never reaches the
    // formatter, which would throw on an invalid date.
    const date = dayOrInstant(value);
    return date ? (format === 'date' ? DIA : DIA_HORA).format(date) : '—';
  }
  if (format === 'un') return capitalizeUnitName(value);
  // Symptoms such as ["Fiebre", "Tos"] read "Fiebre, Tos"; an empty list says the same as a
  // missing value.
  if (Array.isArray(value)) return value.length ? value.map(textOf).join(', ') : '—';
  return textOf(value);
}

/** What was asked for. Days are YYYY-MM-DD; an empty one is no limit. */
export interface PreguntaInforme {
  tipo: TipoInforme;
  desde: string | null;
  hasta: string | null;
  /** Of the site or the person that the report is limited to. */
  de: string | null;
}

/** How the period travels to one of the lists; the last day counts whole. */
export function periodoDe({ periodo }: FuenteInforme, { desde, hasta }: Pick<PreguntaInforme, 'desde' | 'hasta'>) {
  // An empty `periodo` is falsy and stays an empty prefix, without the underscore.
  const name = periodo && `${periodo}_`;
  // Days become instants: 1 to 31 March 2026 under `fecha_inicio` gives `fecha_inicio_from`
  // 2026-03-01T05:00:00.000Z and `fecha_inicio_to` 2026-04-01T04:59:59.999Z in Colombia. An end
  // that wasn't chosen keeps its key, without a date.
  return { [`${name}from`]: localMidnightIso(desde), [`${name}to`]: endOfDay(hasta)?.toISOString() };
}

/** 1/5/2026 */
export const diaCorto = (dia: string | null): string => {
  const date = noonDate(dia);
  return date ? DIA_CORTO.format(date) : '—';
};

/** What one of the lists answered: nothing when it failed. */
export type Respuesta = { items?: object[]; total?: number } | null;

/** Names the lists that failed or came in part; nothing when all is there. */
export function loQueFalta({ fuentes }: TipoInforme, respuestas: readonly Respuesta[]): string {
  return fuentes
    .flatMap(({ nombre }, index) => {
      // A place with no answer in it counts as failed, just like a null.
      const respuesta = respuestas[index];
      if (!respuesta) return [`No fue posible leer las ${nombre}.`];
      // Without a total there is nothing to compare with, so the list counts as whole.
      const [vinieron, total] = [respuesta.items?.length ?? 0, respuesta.total ?? 0];
      // With 10 records of a total of 12 it says "De las 12 … solo vinieron 10."; as many as the
      // total, or more, add nothing.
      return total > vinieron ? [`De las ${total} ${nombre} del período solo vinieron ${vinieron}.`] : [];
    })
    .join(' ');
}

/**
 * Carries the question along with the rows, so an export has the columns and the period in the
 * same object.
 */
export interface InformeGenerado extends PreguntaInforme {
  filas: readonly object[];
  /** What is missing from it, in words. */
  falta: string;
}

/** The rows of a report out of what its lists answered. */
export function filasDe({ value }: TipoInforme, respuestas: readonly Respuesta[]): readonly object[] {
  // A failed list gives no rows but keeps its place; if it were dropped, the lists after it would
  // move into the wrong parameters.
  const items = respuestas.map((respuesta) => respuesta?.items ?? []);
  // The answers are typed as plain objects, so the cast can't check them. Only the order of
  // `fuentes` puts rondas, supervisiones, incidencias and novedades where they belong.
  if (value === 'operacion_un') return unificarOperacion(...(items as unknown as Parameters<typeof unificarOperacion>));
  // The other reports have a single list; the default covers an array without answers.
  const [filas = []] = items;
  // Only this report has a column that reads `_diasRestantes`, which isn't in the records and has
  // to be worked out here.
  return value === 'cumplimiento_peis' ? conDiasRestantes(filas) : filas;
}
