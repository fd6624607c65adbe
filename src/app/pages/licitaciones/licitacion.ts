import { instantOf } from '@core/days/days';
import type { Estado } from '@core/names/words';

export interface GestionLicitacion {
  estado?: string | null;
  responsable?: string | null;
  prioridad?: string | null;
  /** The company, or the temporary union as which it bids. */
  empresa_oferente?: string | null;
}

export interface DocumentoProceso {
  id_documento: string;
  nombre?: string | null;
  url?: string | null;
  fecha_carga?: string | null;
  descripcion?: string | null;
}

/** A public tender: found on the procurement platform, or written down by hand. */
export interface Licitacion {
  _id: string;
  nombre: string;
  referencia?: string | null;
  id_proceso?: string | null;
  fuente?: 'secop2' | 'manual' | null;
  entidad?: string | null;
  nit_entidad?: string | null;
  departamento?: string | null;
  ciudad?: string | null;
  modalidad?: string | null;
  tipo_contrato?: string | null;
  duracion?: string | null;
  descripcion?: string | null;
  precio_base?: number | null;
  /** Until when offers are received. */
  fecha_cierre?: string | null;
  url?: string | null;
  adjudicado?: boolean;
  adjudicatario?: string | null;
  valor_adjudicado?: number | null;
  nota?: string | null;
  documentos?: DocumentoProceso[] | null;
  /** Of a row just its state; absent while nobody follows the tender. */
  gestion?: string | GestionLicitacion | null;
  no_leida?: boolean | null;
  leida?: boolean | null;
  leido_at?: string | null;
}

/** The words come from the backend, the colours are ours. */
const TONOS: Readonly<Record<string, Estado['severity']>> = {
  en_estudio: 'info',
  se_presenta: 'warn',
  presentada: 'secondary',
  ganada: 'success',
  perdida: 'danger',
  descartada: 'contrast',
  desierta: 'contrast',
};

export type Etiquetas = Readonly<Record<string, string>>;

/** A state of the company's work on a tender. */
export const estadoGestion = (clave: string, etiquetas: Etiquetas = {}): Estado => ({
  label: etiquetas[clave] ?? clave,
  severity: TONOS[clave] ?? 'secondary',
});

/** These say why. */
export const CON_MOTIVO: readonly string[] = ['perdida', 'descartada', 'desierta'];

export const PRIORIDADES = { alta: 'Alta', media: 'Media', baja: 'Baja' } as const;

/** Whether offers are still received. */
export const abierta = ({ fecha_cierre }: Pick<Licitacion, 'fecha_cierre'>, ahora = Date.now()): boolean =>
  (instantOf(fecha_cierre)?.getTime() ?? 0) > ahora;

/** The mark comes in one of three forms. */
export function noLeida({ no_leida, leida, leido_at }: Pick<Licitacion, 'no_leida' | 'leida' | 'leido_at'>): boolean {
  if (typeof no_leida === 'boolean') return no_leida;
  return typeof leida === 'boolean' ? !leida : !leido_at;
}

/** What a row says of a tender: how far the company is with it, or else how far the tender is. */
export function estadoDeFila(licitacion: Licitacion, etiquetas: Etiquetas, ahora: number): Estado {
  const { gestion, adjudicado } = licitacion;
  const clave = typeof gestion === 'string' ? gestion : gestion?.estado;
  if (clave) return estadoGestion(clave, etiquetas);
  if (adjudicado) return { label: 'Adjudicada', severity: 'secondary' };
  return abierta(licitacion, ahora) ? { label: 'Abierta', severity: 'success' } : { label: 'Cerrada', severity: 'secondary' };
}

export interface CarpetaLicitacion {
  _id: string;
  nombre: string;
  color?: string | null;
}

export interface TareaLicitacion {
  _id: string;
  titulo: string;
  hecho?: boolean;
  vence?: string | null;
}

export interface EventoLicitacion {
  texto?: string | null;
  at?: string | null;
  por?: string | null;
}

export interface DetalleLicitacion {
  licitacion: Licitacion;
  tareas?: TareaLicitacion[];
  eventos?: EventoLicitacion[];
  /** Identifiers of the folders that hold it. */
  carpetas?: unknown[];
  estados?: Etiquetas;
}

export interface Proponente {
  proveedor?: string | null;
  nit?: string | null;
  gano?: boolean;
  propio?: boolean;
  contratos?: number;
  participaciones?: number;
}

export interface Proponentes {
  competencia?: string | null;
  /** The platform could not be asked. */
  error?: boolean;
  /** Known only when no more offers are received. */
  pendiente?: boolean;
  items?: Proponente[];
}

export interface IndicadoresLicitaciones {
  abiertas?: number;
  no_leidas?: number;
  cierran_7d?: number;
  en_gestion?: number;
  presentadas?: number;
  ganadas_anio?: number;
  /** Per cent. */
  tasa_exito?: number | null;
}

export interface ResumenLicitaciones extends IndicadoresLicitaciones {
  kpis?: IndicadoresLicitaciones;
  resumen?: IndicadoresLicitaciones;
  estados?: Etiquetas;
  modalidades?: { modalidad?: string | null }[];
}

export interface PaginaLicitaciones {
  items?: Licitacion[];
  total?: number;
  estados?: Etiquetas;
}
