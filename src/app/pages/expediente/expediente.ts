/*
 * Describes the answers about all workers together, the figures, the compliance rows and the
 * alerts, and turns their raw values into what is shown. The functions are pure, so templates can
 * call them on each drawing. One table of alert kinds gives the type, the names and the choices of
 * the filter.
 */
import { Estado } from '@core/names/words';

/* What the files of employment lack, over all who work here. */

export interface TableroExpediente {
  empleados: number;
  completos: number;
  pct: number;
  incompletos: number;
  alertas: { vencidos: number; proximos: number; contrato: number };
}

export interface FilaCumplimiento {
  _id: string;
  nombre: string;
  cedula: string;
  un?: string | null;
  cargo?: string | null;
  pct: number;
  /** Of the mandatory requirements. */
  cumple: number;
  /**
   * What cumple is measured against: 1 of 2 goes with a pct of 50.
   */
  obligatorios: number;
  /**
   * Names to be shown, not ids. The service puts an empty list where the answer has none.
   */
  faltantes: string[];
  vencidos: string[];
}

/**
 * The keys go to the backend as the filter, and the texts are what people see. A kind added here
 * also enters TipoAlerta and the filter's choices.
 */
export const TIPOS_ALERTA = {
  documento: 'Documento',
  curso: 'Curso',
  examen: 'Examen médico',
  antecedente: 'Antecedentes',
  contrato: 'Contrato',
} as const;

export type TipoAlerta = keyof typeof TIPOS_ALERTA;

export interface AlertaExpediente {
  employee_id: string;
  empleado: string;
  cedula: string;
  cargo?: string | null;
  tipo: TipoAlerta;
  detalle: string;
  fecha?: string | null;
  /** From today; null when nothing is registered. */
  dias: number | null;
  /**
   * Also "vencido" when nothing was ever registered, in which case dias is null.
   */
  nivel: 'vencido' | 'proximo';
}

export interface AlertasExpediente {
  items?: AlertaExpediente[];
  total?: number;
  resumen?: { vencidos?: number; proximos?: number };
}

/**
 * A kind that isn't in the table is shown by its key instead of as an empty cell. The cast is
 * there to allow looking up any text.
 */
export const nombreAlerta = (tipo: string): string => (TIPOS_ALERTA as Readonly<Record<string, string>>)[tipo] ?? tipo;

/**
 * The colour follows the level the backend gave and the words follow the days; neither is worked
 * out from the other.
 */
export function plazoDeAlerta({ dias, nivel }: { dias?: number | null; nivel: string }): Estado {
  const severity = nivel === 'vencido' ? 'danger' : 'warn';
  // Compared with null and undefined explicitly, because 0 is a real value: it means today.
  if (dias === null || dias === undefined) return { label: 'Falta', severity };
  // -3 becomes "hace 3 d", 5 becomes "en 5 d", and 0 counts as still to come, "en 0 d".
  return { label: dias < 0 ? `hace ${-dias} d` : `en ${dias} d`, severity };
}

/** Red, yellow, green: how much of a file is there. */
export const luzDe = (pct: number): string => (pct < 60 ? 'bg-red-500' : pct < 100 ? 'bg-amber-400' : 'bg-green-500');
