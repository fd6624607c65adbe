import type { Prioridad } from './reporte-educativo';

/** How the backend scores a report. A field that somebody is just typing in can be empty. */
export interface ConfigPriorizacion {
  /** Weight of each factor of the index. */
  pesos: Record<ClavePeso, number | null>;
  /** How far back equal events count, and how many of them count as full. */
  recurrencia_dias: number | null;
  recurrencia_tope: number | null;
  /** From which index on each priority applies. */
  umbrales: Record<Exclude<Prioridad, 'baja'>, number | null>;
  /** For types without hours of their own. */
  sla_horas: Record<Prioridad, number | null>;
}

export type ClavePeso = keyof typeof PESOS;

export const PESOS = {
  tipo: 'Prioridad del tipo de hecho',
  recurrencia: 'Recurrencia',
  menores: 'Involucra menores',
  arma: 'Hay un arma',
  lesionados: 'Hay lesionados',
  en_curso: 'Está ocurriendo ahora',
} as const;

/** One line of how an index came about. */
export interface FactorRiesgo {
  etiqueta: string;
  puntos: number;
}

export interface ResultadoPriorizacion {
  indice: number;
  prioridad: Prioridad;
  sla_horas: number;
  detalle: FactorRiesgo[];
}

/** What makes one event more urgent than another of its type. */
export interface Agravantes {
  involucra_menores: boolean;
  hay_arma: boolean;
  hay_lesionados: boolean;
  en_curso: boolean;
}
