/** What an escort sends from the road. */
export type TipoReporte = 'transito' | 'detencion' | 'reanuda' | 'novedad' | 'temperatura' | 'gasto' | 'panico';

/** What else stands in the timeline of an order: its steps, and what the control room wrote. */
export type TipoEntrada = TipoReporte | 'aceptacion' | 'preoperativo' | 'inicio' | 'relevo' | 'final' | 'nota' | 'aprobacion';

export interface ItemPreoperativo {
  item: string;
  cumple: boolean;
}

export interface GastoEscolta {
  estado?: 'pendiente' | 'aprobado' | 'rechazado';
  /** The escort gets it back. */
  reembolsar?: boolean;
  /** The client pays it. */
  cobrar?: boolean;
}

/** One entry of an order's timeline. */
export interface ReporteEscolta {
  _id: string;
  tipo: string;
  subtipo?: string | null;
  at: string;
  autor?: string | null;
  /** It was written where the phone had no signal. */
  sin_senal?: boolean;
  texto?: string | null;
  /** °C of a temperature, pesos of an expense. */
  valor?: number | null;
  minutos?: number | null;
  checklist?: ItemPreoperativo[];
  gasto?: GastoEscolta | null;
  fotos?: string[];
}
