import { todayInColombia } from '@core/days/colombia';
import type { Estado } from '@core/names/words';
import type { Cell } from '@core/spreadsheets/workbook';

/** One criterion of a review, from 1 to 5; without a note it hasn't been judged yet. */
export interface NotaEvaluacion {
  criterio: string;
  peso?: number | null;
  nota?: number | null;
  comentario?: string | null;
}

export type EstadoEvaluacion = 'borrador' | 'cerrada';

export const ESTADOS_EVALUACION = {
  borrador: { label: 'Borrador', severity: 'secondary' },
  cerrada: { label: 'Cerrada', severity: 'success' },
} as const satisfies Record<EstadoEvaluacion, Estado>;

/** What is written beside the notes. */
export interface TextosEvaluacion {
  fortalezas: string;
  mejoras: string;
  compromisos: string;
}

/** How one employee did in one period. */
export interface Evaluacion extends Partial<TextosEvaluacion> {
  _id: string;
  empleado: string;
  cargo?: string;
  /** A year, half a year, a quarter or a month: "2026", "2026-S2", "2026-T4", "2026-12". */
  periodo: string;
  evaluador?: string;
  /** The template's name. */
  plantilla?: string;
  /** Out of 100. */
  total?: number | null;
  resultado?: string;
  estado: EstadoEvaluacion;
  notas: NotaEvaluacion[];
}

export interface EvaluacionAbierta {
  item: Evaluacion;
  /** The same person's earlier ones. */
  historial: { periodo: string; total?: number | null }[];
}

export interface Pendiente {
  /** The employee's. */
  _id: string;
  nombre: string;
  cargo?: string;
}

export interface ResumenEvaluaciones {
  evaluados: number;
  activos: number;
  promedio?: number | null;
  borradores: number;
  /** Result → how many got it. */
  distribucion: Readonly<Record<string, number>>;
  pendientes: Pendiente[];
}

export interface CriterioPlantilla {
  nombre: string;
  descripcion?: string;
  peso?: number | null;
}

export interface PlantillaEvaluacion {
  _id: string;
  nombre: string;
  /** Job titles that it is meant for; none: all. */
  cargos?: string[];
  activo: boolean;
  criterios: CriterioPlantilla[];
}

/** "2026-S2" from July on, by the Colombian calendar. */
export function semestreActual(now = Date.now()): string {
  const [year = '', month = ''] = todayInColombia(now).split('-');
  return `${year}-S${Number(month) <= 6 ? 1 : 2}`;
}

/** The score out of 100 as far as it was judged, or nothing yet. A weight of 0 counts as 1. */
export function puntaje(notas: readonly NotaEvaluacion[]): number | null {
  let [puntos, pesos] = [0, 0];
  for (const { nota, peso } of notas) {
    if (!nota) continue;
    const w = peso || 1;
    puntos += ((nota - 1) / 4) * 100 * w;
    pesos += w;
  }
  return pesos ? Math.round(puntos / pesos) : null;
}

/** The reviews as rows of a spreadsheet, with a column for each criterion that occurs. */
export function filasDeEvaluaciones(evaluaciones: readonly Evaluacion[]): Record<string, Cell>[] {
  return evaluaciones.map(({ empleado, cargo, periodo, plantilla, evaluador, total, resultado, estado, notas }) => ({
    Trabajador: empleado,
    Cargo: cargo,
    Período: periodo,
    Plantilla: plantilla,
    Evaluador: evaluador,
    Puntaje: total,
    Resultado: resultado,
    Estado: estado,
    ...Object.fromEntries(notas.map(({ criterio, nota }) => [criterio, nota])),
  }));
}

/** What a new template begins with. */
export const CRITERIOS_INICIALES: readonly CriterioPlantilla[] = [
  { nombre: 'Presentación personal', peso: 1 },
  { nombre: 'Puntualidad y asistencia', peso: 1 },
  { nombre: 'Cumplimiento de consignas', peso: 2 },
  { nombre: 'Atención al cliente', peso: 1 },
  { nombre: 'Reporte de novedades y minuta', peso: 1 },
];
