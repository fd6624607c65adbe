import { Estado, estadoDe } from '@core/names/words';
import type { ClienteFacturacion } from './cliente-facturacion';

export type EstadoDocumento = 'borrador' | 'emitida' | 'pagada' | 'anulada';

export const ESTADOS_DOCUMENTO = {
  borrador: { label: 'Borrador', severity: 'secondary' },
  emitida: { label: 'Emitida', severity: 'info' },
  pagada: { label: 'Pagada', severity: 'success' },
  anulada: { label: 'Anulada', severity: 'contrast' },
} as const satisfies Record<EstadoDocumento, Estado>;

/** The tag of a document names its state by the key, as the tags of quotations do. */
export const tagDe = (estado: EstadoDocumento): Estado => ({ ...estadoDe(ESTADOS_DOCUMENTO, estado), label: estado });

/** One thing that is billed. */
export interface LineaDocumento {
  _id?: string;
  descripcion?: string | null;
  /** Numbers as they came, or as they were typed. */
  cantidad?: number | string | null;
  valor_unitario?: number | string | null;
  /** Whole pesos. */
  total?: number;
}

export interface PagoDocumento {
  _id: string;
  /** YYYY-MM-DD */
  fecha: string;
  valor: number;
  medio?: string | null;
  referencia?: string | null;
  registrado_por?: string | null;
}

export interface HechoDocumento {
  accion?: string | null;
  valor?: number | null;
  detalle?: string | null;
  motivo?: string | null;
  at?: string | null;
  por?: string | null;
}

export const HECHOS: Readonly<Record<string, string>> = {
  emitida: 'Emitido',
  anulada: 'Anulado',
  pago: 'Pago registrado',
  pago_quitado: 'Pago quitado',
};

/** What a client is billed: once a month, or by a document made by hand. Every amount is the backend's. */
export interface DocumentoFacturacion {
  _id: string;
  /** None before it is issued. */
  numero?: string | null;
  estado: EstadoDocumento;
  /** YYYY-MM */
  periodo: string;
  /** Days, from its issue on. */
  fecha?: string | null;
  vencimiento?: string | null;
  dias_mora?: number | null;
  items?: LineaDocumento[];
  notas?: string | null;
  subtotal: number;
  iva: number;
  total: number;
  pagado: number;
  saldo: number;
  anulada_motivo?: string | null;
  pagos?: PagoDocumento[];
  historial?: HechoDocumento[];
}

/** The document as a list shows it. */
export interface FilaDocumento extends Pick<
  DocumentoFacturacion,
  '_id' | 'numero' | 'periodo' | 'fecha' | 'vencimiento' | 'dias_mora' | 'total' | 'saldo' | 'estado'
> {
  cliente?: string | null;
  nit?: string | null;
}

export interface DocumentoAbierto {
  item: DocumentoFacturacion;
  cliente?: Pick<ClienteFacturacion, '_id' | 'nombre'> | null;
}

/** What a draft's dialog changes. */
export interface BorradorForm {
  items: LineaDocumento[];
  notas: string;
}

/** A document made by hand. */
export interface DocumentoManual extends Omit<BorradorForm, 'notas'> {
  periodo: string | null;
  cliente_id: string | null;
}
