/*
 * Defines an office, its states with their labels, and the check made before storing one.
 */
import { Estado } from '@core/names/words';

export interface Oficina {
  _id: string;
  nombre: string;
  ciudad: string;
  telefono?: string | null;
  estado: EstadoOficina;
}

export type EstadoOficina = 'abierta' | 'cerrada';

/**
 * A state added to EstadoOficina without an entry here does not compile.
 */
export const ESTADOS_OFICINA = {
  abierta: { label: 'Abierta', severity: 'success' },
  cerrada: { label: 'Cerrada', severity: 'secondary' },
} as const satisfies Record<EstadoOficina, Estado>;

/** What keeps an office from being stored. */
export function faltaEnOficina({ nombre, ciudad }: Partial<Oficina>): [string, string] | null {
  // Reports one gap at a time, name first; blanks alone count as missing.
  if (!nombre?.trim()) return ['Falta el nombre', 'Escribe cómo se llama la oficina.'];
  return ciudad?.trim() ? null : ['Falta la ciudad', 'Escribe en qué ciudad queda.'];
}
