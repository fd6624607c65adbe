import type { Caso } from '@pages/novedades/caso';

export type Criticidad = 'baja' | 'media' | 'alta' | 'critica';

/** An event at a site, graded by how serious it is. */
export interface Incidencia extends Caso {
  titulo?: string | null;
  /** What `critKey` doesn't know counts as "baja". */
  criticidad?: string | null;
}

/** From the least serious to the most. */
export const CRITICIDADES = {
  baja: { label: 'Baja', orden: 1 },
  media: { label: 'Media', orden: 2 },
  alta: { label: 'Alta', orden: 3 },
  critica: { label: 'Crítica', orden: 4 },
} as const satisfies Record<Criticidad, { label: string; orden: number }>;

export function critKey({ criticidad }: Pick<Incidencia, 'criticidad'>): Criticidad {
  return criticidad && Object.hasOwn(CRITICIDADES, criticidad) ? (criticidad as Criticidad) : 'baja';
}

export const critLabel = (incidencia: Pick<Incidencia, 'criticidad'>): string => CRITICIDADES[critKey(incidencia)].label;
