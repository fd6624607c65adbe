/** How often one type of event was reported, and how often in the period before. */
export interface SerieTipo {
  nombre: string;
  categoria?: string | null;
  color?: string | null;
  actual: number;
  anterior: number;
  /** Null where there is nothing to compare with. */
  variacion_pct: number | null;
  indice_promedio: number;
}

export interface Tendencias {
  series?: SerieTipo[];
  top_instituciones?: { institucion_id: string; nombre: string; eventos: number }[];
  casos?: { abiertos: number; vencidos: number };
  rango?: { desde: string; hasta: string };
}

/** In percent of the longest bar; even the shortest one can be seen. */
export function ancho({ actual }: Pick<SerieTipo, 'actual'>, series: readonly Pick<SerieTipo, 'actual'>[]): number {
  const most = Math.max(1, ...series.map((one) => one.actual));
  return Math.max(4, Math.round((actual / most) * 100));
}

type Variacion = Pick<SerieTipo, 'variacion_pct' | 'anterior'>;

export function claseVar({ variacion_pct }: Pick<SerieTipo, 'variacion_pct'>): 'sube' | 'baja' | 'igual' {
  if (!variacion_pct) return 'igual';
  return variacion_pct > 0 ? 'sube' : 'baja';
}

export function textoVar({ variacion_pct, anterior }: Variacion): string {
  if (variacion_pct === 0) return 'Igual que antes';
  if (!variacion_pct) return anterior ? 'Sin cambio' : 'Nuevo en el periodo';
  return `${variacion_pct > 0 ? '+' : ''}${variacion_pct} % vs ${anterior}`;
}
