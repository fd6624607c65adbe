import type { ElementoDotacion } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { idOf, Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';

export type TipoEntrega = 'entrega' | 'reposicion' | 'devolucion' | 'baja';
export type EstadoEntrega = 'entregada' | 'pendiente_firma' | 'devuelta' | 'baja';
export type EstadoItemDotacion = 'nuevo' | 'bueno' | 'usado' | 'regular' | 'malo';

export interface ItemDotacion {
  elemento_id?: Ref<ElementoDotacion>;
  nombre: string;
  cantidad?: number | null;
  talla?: string | null;
  estado?: EstadoItemDotacion | null;
  observaciones?: string | null;
}

/** Uniform, boots or tools on their way to a person or back. */
export interface EntregaDotacion {
  _id: string;
  employee_id?: Ref<Empleado>;
  tipo?: TipoEntrega | null;
  estado?: EstadoEntrega | null;
  fecha_entrega: string;
  fecha_devolucion?: string | null;
  /** When the next delivery is due; computed at each save. */
  proxima_entrega?: string | null;
  motivo?: string | null;
  items?: ItemDotacion[] | null;
  recibida_firma_url?: string | null;
  soporte_url?: string | null;
  notas?: string | null;
  un_id?: Ref<UnidadNegocio>;
  entregado_por_employee_id?: Ref<Empleado>;
}

export const TIPOS_ENTREGA = {
  entrega: { label: 'Entrega', severity: 'success' },
  reposicion: { label: 'Reposición', severity: 'warn' },
  devolucion: { label: 'Devolución', severity: 'info' },
  baja: { label: 'Baja', severity: 'secondary' },
} as const satisfies Record<TipoEntrega, Estado>;

export const ESTADOS_ENTREGA = {
  entregada: 'Entregada',
  pendiente_firma: 'Pendiente de firma',
  devuelta: 'Devuelta',
  baja: 'Dada de baja',
} as const satisfies Record<EstadoEntrega, string>;

export const ESTADOS_ITEM_DOTACION = {
  nuevo: 'Nuevo',
  bueno: 'Bueno',
  usado: 'Usado',
  regular: 'Regular',
  malo: 'Malo',
} as const satisfies Record<EstadoItemDotacion, string>;

/** A movement as its form edits it: references are identifiers. */
export const entregaEditable = (entrega: Partial<EntregaDotacion>): Partial<EntregaDotacion> => ({
  ...entrega,
  un_id: idOf(entrega.un_id),
  items: entrega.items?.map((item) => ({ ...item, elemento_id: idOf(item.elemento_id) })),
});

/** Camisa ×3 · talla M · usado */
export function dotItemTexto({ nombre, cantidad, talla, estado }: Partial<ItemDotacion>): string {
  const title = (nombre || 'Elemento') + (cantidad && cantidad > 1 ? ` ×${cantidad}` : '');
  const state = !estado || estado === 'nuevo' ? '' : ((ESTADOS_ITEM_DOTACION[estado] as string | undefined)?.toLowerCase() ?? estado);
  return [title, talla && `talla ${talla}`, state].filter(Boolean).join(' · ');
}

/**
 * The delivery's day moved on by the shortest useful life among its elements. Months are calendar months: a
 * day that the month lacks runs on into the next one. Nothing when no element wears out.
 */
export function calcularProximaEntrega(
  items: readonly Pick<ItemDotacion, 'elemento_id'>[],
  fecha: string,
  elementos: readonly Pick<ElementoDotacion, '_id' | 'vida_util_meses'>[],
): string | null {
  const lives = items
    .map(({ elemento_id }) => elementos.find(({ _id }) => _id === idOf(elemento_id))?.vida_util_meses ?? 0)
    .filter((months) => months > 0);
  const due = new Date(fecha);
  if (!lives.length || Number.isNaN(due.getTime())) return null;
  due.setMonth(due.getMonth() + Math.min(...lives));
  return due.toISOString();
}

/** What was given back or written off never falls due. */
export const vuelveAEntregarse = ({ tipo }: Pick<EntregaDotacion, 'tipo'>): boolean => tipo !== 'devolucion' && tipo !== 'baja';

export const dotVencida = (entrega: Pick<EntregaDotacion, 'tipo' | 'proxima_entrega'>, now = Date.now()): boolean =>
  vuelveAEntregarse(entrega) && !!entrega.proxima_entrega && Date.parse(entrega.proxima_entrega) < now;
