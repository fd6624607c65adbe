import type { ClaveFactor } from './programacion';

/* What the company sets for its shifts, and what follows from them: warnings and cost. */

export interface Advertencia {
  nivel: string;
  texto: string;
  un_id?: string | null;
  employee_id?: string | null;
}

export interface AdvertenciasMes {
  rojas: number;
  amarillas: number;
  items: Advertencia[];
}

export interface CostoPersona {
  employee_id: string;
  nombre: string;
  turnos: number;
  horas: number;
  extra: number;
  recargos_y_extras: number;
  /** Hours by their kind. */
  detalle?: Record<string, number> | null;
  turnos_adicionales: number;
  valor_adicionales: number;
}

export interface CostoMes {
  nombre_mes: string;
  jornada_semanal: number;
  nocturno: string;
  totales: { recargos_y_extras: number; adicionales: number; total: number };
  personas: CostoPersona[];
  puestos: { puesto: string; horas: number; valor: number }[];
}

export interface ConfigProgramacion {
  /** Rotations: stored as one text with bars between them, edited and sent with a line for each. */
  patrones?: string;
  dia_generar?: number | null;
  cubrir_dias?: number | null;
  dias_seguidos_max?: number | null;
  valor_turno_adicional?: number | null;
  tolerancia_min?: number | null;
  jornada_semanal?: number | null;
  nocturno_inicio?: number | null;
  nocturno_fin?: number | null;
  factores: Partial<Record<ClaveFactor, number | null>>;
}

/** The settings as the form holds and sends them. */
export const enLineas = (config: Partial<ConfigProgramacion>): ConfigProgramacion => ({
  ...config,
  patrones: (config.patrones ?? '').split('|').join('\n'),
  factores: { ...config.factores },
});

/** HED: 4 h · RN: 12 h */
export const detalle = (horas: CostoPersona['detalle']): string =>
  Object.entries(horas ?? {})
    .filter(([, cuantas]) => cuantas > 0)
    .map(([clave, cuantas]) => `${clave}: ${cuantas} h`)
    .join(' · ');
