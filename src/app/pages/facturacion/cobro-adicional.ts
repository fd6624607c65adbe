import type { ClienteFacturacion } from './cliente-facturacion';

export type TipoCobro = 'turno_adicional' | 'escolta' | 'evento' | 'otro';

export const TIPOS_COBRO = {
  turno_adicional: 'Turno adicional',
  escolta: 'Servicio de escolta',
  evento: 'Evento',
  otro: 'Otro',
} as const satisfies Record<TipoCobro, string>;

export const ESTADOS_COBRO = { pendiente: 'Pendientes', cobrado: 'Ya cobrados' } as const;

/** A service beyond what a client pays for each month. It enters the document of its month. */
export interface CobroAdicional {
  _id: string;
  cliente_id?: Pick<ClienteFacturacion, '_id' | 'nombre'> | null;
  tipo: TipoCobro;
  /** YYYY-MM-DD */
  fecha?: string | null;
  descripcion?: string | null;
  cantidad: number;
  valor_unitario: number;
  total: number;
  /** YYYY-MM */
  periodo?: string | null;
  /** None while it is pending. */
  factura_id?: { _id: string; numero?: string | null; periodo?: string | null } | null;
}

export interface RespuestaCobros {
  items?: CobroAdicional[];
  pendientes?: number;
  valor_pendiente?: number;
}

/** The charge as its dialog edits it and as it is sent: numbers as they were typed. */
export interface CobroForm {
  _id?: string;
  cliente_id: string | null;
  tipo: TipoCobro;
  fecha: string | null;
  descripcion?: string | null;
  cantidad: number | string | null;
  valor_unitario?: number | string | null;
  periodo: string | null;
}

export const formDe = ({ _id, cliente_id, tipo, fecha, descripcion, cantidad, valor_unitario, periodo }: CobroAdicional): CobroForm => ({
  _id,
  cliente_id: cliente_id?._id ?? null,
  tipo,
  fecha: fecha?.slice(0, 10) ?? '',
  descripcion,
  cantidad,
  valor_unitario,
  periodo: periodo ?? '',
});
