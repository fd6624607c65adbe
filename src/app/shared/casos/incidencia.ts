import type { Caso } from './caso';

export type Criticidad = 'baja' | 'media' | 'alta' | 'critica';

/** An event at a site, graded by how serious it is. */
export interface Incidencia extends Caso {
  titulo?: string | null;
  /** What `critKey` doesn't know counts as "baja". */
  criticidad?: string | null;
}

/** From the least serious to the most, each with the colours of its pill. */
export const CRITICIDADES = {
  baja: { label: 'Baja', orden: 1, colores: 'bg-surface-200 text-surface-800' },
  media: { label: 'Media', orden: 2, colores: 'bg-amber-300 text-amber-950' },
  alta: { label: 'Alta', orden: 3, colores: 'bg-orange-500 text-orange-950' },
  critica: { label: 'Crítica', orden: 4, colores: 'bg-red-600 text-white' },
} as const satisfies Record<Criticidad, { label: string; orden: number; colores: string }>;

export function critKey({ criticidad }: Pick<Incidencia, 'criticidad'>): Criticidad {
  return criticidad && Object.hasOwn(CRITICIDADES, criticidad) ? (criticidad as Criticidad) : 'baja';
}
