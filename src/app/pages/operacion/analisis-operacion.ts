import type { Fallback } from '@core/api/completed-by';

/* Figures of the control room, all worked out by the backend. */

export interface Conteo {
  nombre: string;
  n: number;
}

export interface ConteoPuesto extends Conteo {
  un_id: string;
  graves: number;
}

export interface MesOperacion {
  /** Its first three letters name the month. */
  mes: string;
  novedades: number;
  incidencias: number;
}

export interface AnalisisOperacion {
  novedades: {
    total: number;
    /** Ready to be read. */
    por_dia: number | string;
    graves: number;
    abiertas: number;
    por_tipo: Conteo[];
    por_puesto: ConteoPuesto[];
    por_dia_semana: Conteo[];
    por_hora: { hora: number; n: number }[];
  };
  incidencias: { total: number; por_tipo: Conteo[] };
  rondas: { total: number; completada?: number };
  casos: { total: number; cerrados: number; vencidos: number; a_tiempo_pct?: number | null; horas_promedio?: number | null };
  /** The last twelve. */
  meses: MesOperacion[];
}

/** What nobody counted is none. */
const CONTEO = { n: 0 };
export const SIN_CIFRAS: Fallback<AnalisisOperacion> = {
  novedades: {
    total: 0,
    por_dia: 0,
    graves: 0,
    abiertas: 0,
    por_tipo: [CONTEO],
    por_puesto: [CONTEO],
    por_dia_semana: [CONTEO],
    por_hora: [CONTEO],
  },
  incidencias: { total: 0, por_tipo: [CONTEO] },
  rondas: { total: 0, completada: 0 },
  casos: { total: 0, cerrados: 0, vencidos: 0 },
  meses: [{ mes: '', novedades: 0, incidencias: 0 }],
};

/** How often a site is to be walked, and how much of it. */
export interface PlanRondas {
  un_id: string;
  nombre: string;
  rondas_dia: number | null;
  /** The hours, in words. */
  franjas: string;
  /** Checkpoints to be scanned, in percent. */
  puntos_pct: number | null;
  /** Whether the site is measured. */
  activo: boolean;
}

export interface CoberturaPuesto {
  un_id: string;
  nombre: string;
  alerta?: boolean;
  plan?: Partial<PlanRondas> | null;
  rondas: number;
  esperadas?: number | null;
  completas: number;
  pct_rondas?: number | null;
  dias_sin_ronda: number;
  puntos: number;
  puntos_cubiertos: number;
  pct_puntos?: number | null;
  /** Checkpoints that nobody scanned. */
  nunca?: string[];
  /** When the last round was. */
  ultima?: string | null;
}

/** How much of its bar a value fills, in percent: the largest of the list fills it. */
export const pct = (value: number, list: readonly { n: number }[]): number =>
  Math.round((value * 100) / Math.max(1, ...list.map(({ n }) => n)));

/** Height of a column, in pixels. */
export const alto = (value: number, highest: number, height: number): number => Math.round((value * height) / Math.max(1, highest));

export const planDe = ({ un_id, nombre, plan }: CoberturaPuesto): PlanRondas => ({
  un_id,
  nombre,
  rondas_dia: plan?.rondas_dia ?? 3,
  franjas: plan?.franjas ?? '',
  puntos_pct: plan?.puntos_pct ?? 100,
  activo: plan?.activo ?? true,
});

/** Fewer checkpoints than its plan asks for; without a plan, all of them. */
export const puntosBajos = ({ pct_puntos, plan }: Pick<CoberturaPuesto, 'pct_puntos' | 'plan'>): boolean =>
  typeof pct_puntos === 'number' && pct_puntos < (plan?.puntos_pct ?? 100);
