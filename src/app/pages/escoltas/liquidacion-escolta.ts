import { Estado } from '@core/names/words';
import type { EscoltaExterno } from './escolta-externo';

export type EstadoLiquidacion = 'borrador' | 'aprobada' | 'pagada';

const ESTADOS_LIQUIDACION = {
  borrador: { label: 'Borrador', severity: 'secondary' },
  aprobada: { label: 'Aprobada', severity: 'info' },
  pagada: { label: 'Pagada', severity: 'success' },
} as const satisfies Record<EstadoLiquidacion, Estado>;

/** What an occasional escort is paid for a month. */
export interface LiquidacionEscolta {
  _id: string;
  externo_id: EscoltaExterno | null;
  servicios?: unknown[];
  total_servicios?: number;
  total_gastos?: number;
  total?: number;
  estado?: string;
}

/** A state that isn't known counts as a draft, with which nothing can be done. */
export const estadoLiquidacion = (estado: string | undefined): Estado =>
  estado && Object.hasOwn(ESTADOS_LIQUIDACION, estado) ? ESTADOS_LIQUIDACION[estado as EstadoLiquidacion] : ESTADOS_LIQUIDACION.borrador;
