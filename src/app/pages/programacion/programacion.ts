import { Estado, estadoDe } from '@core/names/words';

/* The month's plan of shifts, as the backend makes and counts it. */

/** D: 6 to 18 · N: 18 to 6 · F: hours of its own. */
export type CodigoTurno = 'D' | 'N' | 'F';
export type TipoPersona = 'titular' | 'relevante' | 'disponible' | 'otro';
export type EstadoMes = 'sin_generar' | 'borrador' | 'publicada';
export type ClaveFactor = 'HED' | 'HEN' | 'HEDF' | 'HENF' | 'RN' | 'RDF' | 'RNDF';

export interface Patron {
  clave: string;
  nombre: string;
  /** For posts around the clock, or for those with only day or only night. */
  tipo: '24h' | '12h';
}

export interface Semana {
  clave: string;
  nombre: string;
}

export interface CatalogoProgramacion {
  patrones?: Patron[];
  semanas?: Semana[];
}

/** Somebody who could take an open shift. */
export interface PropuestaCobertura {
  employee_id: string;
  nombre: string;
  tipo: string;
  de_este_puesto?: boolean;
  texto: string;
  aviso_seguidos?: boolean;
  seguidos?: number;
  celular?: string | null;
  /** `reves`: straight from a night shift into this day shift. */
  modo?: string;
}

/** A shift that nobody covers yet. */
export interface Turno {
  _id: string;
  puesto: string;
  dia: string;
  fecha: string;
  festivo?: boolean;
  turno: string;
  horario: string;
  motivo: string;
  hoy?: boolean;
  propuestas: PropuestaCobertura[];
}

export interface TurnosPorCubrir {
  hasta: string;
  total: number;
  hoy: number;
  novedades: number;
  items: Turno[];
}

export interface TurnoAdicional {
  un_id?: string | null;
  fecha: string | null;
  turno: CodigoTurno;
  hora_inicio: number | null;
  horas: number | null;
  employee_id?: string | null;
  motivo?: string;
}

export interface ResumenPuestoMes {
  un_id: string;
  puesto: string;
  generado: boolean;
  texto: string;
  titulares: number;
  relevantes: number;
  necesita: number;
  turnos: number;
  cubiertos: number;
  sin_cubrir: number;
  novedades: number;
}

export interface ProgramacionMes {
  nombre_mes: string;
  estado: string;
  totales: { turnos: number; cubiertos: number; sin_cubrir: number; novedades: number };
  items: ResumenPuestoMes[];
  historial: { at: string; por: string; texto: string }[];
}

export interface ResultadoGeneracion {
  puestos: number;
  turnos: number;
  cubiertos: number;
  sin_cubrir: number;
}

/** One entry of a person's day: a shift or a novelty. */
export interface CeldaTurno {
  t: string;
  /** `cubierto`: somebody else's shift · `adicional`: beyond the plan. */
  o?: string;
  m?: string;
  h?: string;
  nov?: string;
  nombre?: string;
}

export interface DiaMes {
  f: string;
  d: number;
  /** 0: Sunday. */
  dow: number;
  festivo: boolean;
}

export interface FilaMatriz {
  employee_id: string;
  nombre: string;
  cedula: string;
  tipo: string;
  celdas: Partial<Record<string, CeldaTurno[]>>;
  turnos: number;
}

export interface MatrizMes {
  puesto: { id: string; nombre: string; texto: string };
  periodo: string;
  nombre_mes: string;
  totales: { turnos: number; sin_cubrir: number; adicionales: number };
  dias: DiaMes[];
  filas: FilaMatriz[];
  sin_cubrir: Partial<Record<string, { id: string; t: string }[]>>;
}

export interface PuestoProgramacion {
  un_id: string;
  nombre: string;
  direccion?: string | null;
  configurado: boolean;
  texto: string;
  servicios: number;
  necesita?: number | null;
  titulares: number;
  relevantes: number;
}

export interface PersonaProgramacion {
  employee_id: string;
  nombre: string;
  cedula: string;
  celular?: string | null;
  tipo: string;
  puesto?: string;
  ruta: { nombre: string }[];
}

export interface PersonasProgramacion {
  totales: Record<'titular' | 'relevante' | 'disponible', number>;
  items: PersonaProgramacion[];
}

export interface DiaCalendario extends DiaMes {
  novedad?: { nombre: string } | null;
  turnos: { turno: string; puesto: string; horario: string }[];
}

/** One person's month. */
export interface CalendarioPersona {
  empleado: { nombre: string; cedula: string };
  nombre_mes: string;
  asignacion?: { tipo: string; puesto?: string; ruta?: string[] } | null;
  resumen: { turnos: number; horas: number; dobles: number; cubiertos: number };
  dias: DiaCalendario[];
}

export const TURNOS = { D: 'Día', N: 'Noche', F: 'Fijo' } as const satisfies Record<CodigoTurno, string>;

/** What can be added beyond the plan. */
export const TURNOS_ADICIONALES = {
  D: 'Día (6 a 18)',
  N: 'Noche (18 a 6)',
  F: 'Otro horario',
} as const satisfies Record<CodigoTurno, string>;

export const TIPOS_PERSONA = {
  titular: { label: 'Titular', severity: 'info' },
  relevante: { label: 'Relevante', severity: 'warn' },
  disponible: { label: 'Disponible', severity: 'secondary' },
  otro: { label: 'Otro', severity: 'secondary' },
} as const satisfies Record<TipoPersona, Estado>;

const ESTADOS_MES = {
  sin_generar: 'Sin generar',
  borrador: 'Borrador',
  publicada: 'Publicada',
} as const satisfies Record<EstadoMes, string>;

/** Kinds of hours that are paid beyond the ordinary one, in the order of the settings. */
export const FACTORES = {
  HED: 'Extra diurna',
  HEN: 'Extra nocturna',
  HEDF: 'Extra diurna dom./fest.',
  HENF: 'Extra nocturna dom./fest.',
  RN: 'Recargo nocturno',
  RDF: 'Recargo dom./fest.',
  RNDF: 'Recargo noct. dom./fest.',
} as const satisfies Record<ClaveFactor, string>;

/** Initials of the week, Sunday first. */
export const DIAS_SEMANA = ['D', 'L', 'M', 'M', 'J', 'V', 'S'] as const;

/** Whatever isn't day or night has hours of its own. */
export const turnoLabel = (turno: string): string => (turno === 'D' || turno === 'N' ? TURNOS[turno] : TURNOS.F);

export const tipo = (persona: string): Estado => estadoDe(TIPOS_PERSONA, persona);

export const estadoMes = (estado: string): string => estadoDe(ESTADOS_MES_TAG, estado).label;
const ESTADOS_MES_TAG = Object.fromEntries(
  Object.entries(ESTADOS_MES).map(([estado, label]): [string, Estado] => [estado, { label, severity: 'secondary' }]),
);

export const rutaTexto = (ruta: readonly ({ nombre: string } | string)[] | null | undefined): string =>
  (ruta ?? []).map((puesto) => (typeof puesto === 'string' ? puesto : puesto.nombre)).join(' → ');

/** 05/12 of a day that is the same in every time zone. */
export const diaMes = (fecha: string | null | undefined): string => (fecha ? `${fecha.slice(8, 10)}/${fecha.slice(5, 7)}` : '—');

/** What a cell of the month shows for an entry. */
export const codigoCelda = ({ nov, t }: CeldaTurno): string => nov || t;
