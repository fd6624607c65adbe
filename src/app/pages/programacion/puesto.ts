import { toIsoDay } from '@core/days/days';
import type { Patron } from './programacion';

/* What a client contracted for a post, and the crew that covers it. */

export type Esquema = 'rotativo' | 'fijo';
export type Franjas = 'DN' | 'D' | 'N';

export interface ConfigPuesto {
  esquema: Esquema;
  /** Key of a rotation. */
  patron: string | null;
  franjas: Franjas;
  semana: string;
  festivos: boolean;
  hora_inicio: number | null;
  horas: number | null;
  /** Guards on duty at the same time. */
  servicios: number | null;
  desde: string;
  hasta: string;
}

export interface MiembroCuadrilla {
  tipo: string;
  employee_id: string;
  nombre: string;
  cedula: string;
  /** Day of the cycle, from 0, on the 1st of the month; null leaves it to the backend. */
  posicion?: number | null;
  ruta?: { nombre: string }[];
}

export interface PuestoProgramacionDetalle {
  puesto: { nombre: string; direccion?: string | null };
  config?: Partial<ConfigPuesto> | null;
  personas: MiembroCuadrilla[];
  texto?: string;
  necesita?: number;
  teoria?: { ventana: number; requeridos: number; titulares: number; huerfanos: number } | null;
  valido?: boolean;
  /** A letter for each day: D, N, or a day of rest. */
  ciclo?: string[] | null;
}

/** The crew as it is edited. */
export interface Personal {
  titulares: MiembroCuadrilla[];
  relevantes: MiembroCuadrilla[];
}

/** The crew as it is sent. */
export interface Cuadrilla {
  periodo: string;
  titulares: { employee_id: string; posicion: number | null }[];
  relevantes: string[];
}

export interface CuadrillaGuardada {
  generado?: { cubiertos: number; turnos: number; sin_cubrir: number } | null;
}

export const ESQUEMAS = {
  rotativo: 'Turnos de 12 h (día y noche)',
  fijo: 'Horario fijo',
} as const satisfies Record<Esquema, string>;

export const FRANJAS = { DN: '24 horas', D: 'Solo de día', N: 'Solo de noche' } as const satisfies Record<Franjas, string>;

/** Always whole, whatever the stored one lacks. */
export function configDe(config: Partial<ConfigPuesto> | null | undefined): ConfigPuesto {
  return {
    esquema: config?.esquema || 'rotativo',
    patron: config?.patron || null,
    franjas: config?.franjas || 'DN',
    semana: config?.semana || 'LD',
    festivos: config?.festivos !== false,
    hora_inicio: config?.hora_inicio ?? 6,
    horas: config?.horas ?? 8,
    servicios: config?.servicios || 1,
    desde: toIsoDay(config?.desde),
    hasta: toIsoDay(config?.hasta),
  };
}

/** Holders and relievers; a phase that the cycle doesn't have is left to the backend. */
export function personalDe({ personas, ciclo }: Pick<PuestoProgramacionDetalle, 'personas' | 'ciclo'>): Personal {
  return {
    titulares: personas
      .filter(({ tipo }) => tipo === 'titular')
      .map((persona) => ({ ...persona, posicion: enCiclo(persona.posicion, ciclo ?? []) })),
    relevantes: personas.filter(({ tipo }) => tipo === 'relevante').map((persona) => ({ ...persona })),
  };
}

/** Without a cycle the stored phase waits for the next one. */
export const enCiclo = (posicion: number | null | undefined, ciclo: readonly string[]): number | null =>
  posicion === null || posicion === undefined || (ciclo.length > 0 && posicion >= ciclo.length) ? null : posicion;

export const cuadrillaDe = ({ titulares, relevantes }: Personal, periodo: string): Cuadrilla => ({
  periodo,
  titulares: titulares.map(({ employee_id, posicion = null }) => ({ employee_id, posicion })),
  relevantes: relevantes.map(({ employee_id }) => employee_id),
});

/** The rotations that fit the hours covered. */
export const patronesPara = (franjas: string, patrones: readonly Patron[]): Patron[] =>
  patrones.filter(({ tipo }) => tipo === (!franjas || franjas === 'DN' ? '24h' : '12h'));

/** Without a rotation that fits its hours nobody is planned there any more. */
export const sinRotacion = ({ esquema, patron, franjas }: ConfigPuesto): boolean =>
  esquema === 'rotativo' && patron?.split('-').length !== (franjas === 'DN' ? 3 : 2);

const CICLO = { D: 'día', N: 'noche' } as const;
const letraCiclo = (letra: string): string => (letra === 'D' || letra === 'N' ? CICLO[letra] : 'descanso');

/** The days of the cycle on which somebody can begin the month. */
export const fasesDe = (ciclo: readonly string[]): { label: string; value: number }[] =>
  ciclo.map((letra, index) => ({ label: `Día ${index + 1} del ciclo (${letraCiclo(letra)})`, value: index }));
