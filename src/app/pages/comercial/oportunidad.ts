import { localClock } from '@core/days/days';
import { Estado } from '@core/names/words';
import type { Importe, Mapa } from './mapa';

export interface Contacto {
  nombre?: string | null;
  cargo?: string | null;
  telefono?: string | null;
  correo?: string | null;
}

/** A company that may become a client, on its way through the funnel. */
export interface Oportunidad {
  _id: string;
  created_at?: string;
  empresa: string;
  nit?: string | null;
  sector?: string | null;
  ciudad?: string | null;
  direccion?: string | null;
  canal?: string | null;
  referido_por?: string | null;
  campana_id?: string | null;
  /** Pesos a month. */
  valor_mensual?: Importe;
  probabilidad?: Importe;
  necesidad?: string | null;
  contactos?: Contacto[];
  proxima_accion?: string | null;
  /** Days are YYYY-MM-DD. */
  proxima_fecha?: string | null;
  /** So many days before a key date it is announced. */
  aviso_dias?: Importe;
  proveedor_actual?: string | null;
  vence_contrato_actual?: string | null;
  recibe_ofertas_desde?: string | null;
  notas?: string | null;

  /* What only the backend changes. */
  /** Changes by moving, winning and losing, never by a save. */
  etapa: string;
  responsable_id?: string | null;
  responsable_nombre?: string | null;
  fuente?: string | null;
  prospecto_id?: string | null;
  ganada_at?: string | null;
  /** Of a won one: the day on which the service begins. */
  fecha_inicio?: string | null;
  perdida_at?: string | null;
  motivo_perdida_tipo?: string | null;
  motivo_perdida?: string | null;
  competidor_ganador?: string | null;
  valor_ganador?: number | null;
  volver_presentar?: string | null;
}

/** What the form edits and sends. */
export type OportunidadForm = Partial<Omit<Oportunidad, 'contactos'>> & { contactos: Contacto[] };

export const GANADA = 'ganada';
export const PERDIDA = 'perdida';
export const estaCerrada = (etapa: string | null | undefined): boolean => etapa === GANADA || etapa === PERDIDA;

export const oportunidadNueva = (): OportunidadForm => ({ contactos: [{}], aviso_dias: 30 });

export const colorDeEtapa = (etapa: string): Estado['severity'] => (etapa === GANADA ? 'success' : etapa === PERDIDA ? 'danger' : 'info');

/** The vocabularies of the commercial team. */
export interface CatalogosComerciales {
  etapas?: Mapa;
  canales?: Mapa;
  tipos_actividad?: Mapa;
  motivos_perdida?: Mapa;
}

/** A call, a visit, a mail: what was or will be done with an opportunity. */
export interface Actividad {
  _id: string;
  created_at?: string;
  oportunidad_id?: string | null;
  tipo: string;
  fecha?: string | null;
  asunto?: string | null;
  resultado?: string | null;
  realizada?: boolean;
  responsable_id?: string | null;
  responsable_nombre?: string | null;
  /** The company, in lists of several. */
  empresa?: string | null;
}

export interface ActividadForm {
  tipo: string;
  /** The browser's clock, YYYY-MM-DDTHH:MM. */
  fecha: string;
  asunto: string;
  resultado: string;
  realizada: boolean;
}

export const actividadNueva = (): ActividadForm => ({
  tipo: 'llamada',
  fecha: localClock(new Date()),
  asunto: '',
  resultado: '',
  realizada: true,
});

/** What a pending activity is sent back with. */
export const actividadHecha = ({ _id, tipo, fecha, asunto, resultado, oportunidad_id }: Actividad): object => ({
  id: _id,
  tipo,
  fecha,
  asunto,
  resultado,
  realizada: true,
  ...(oportunidad_id ? { oportunidad_id } : {}),
});

/** How an opportunity was won. */
export interface Ganada {
  cotizacion_id?: string | null;
  valor_mensual: Importe;
  fecha_inicio?: string | null;
  nota?: string;
  crear_cliente: boolean;
  un_id?: string | null;
}

/** How it was lost. */
export interface Perdida {
  motivo_tipo?: string | null;
  competidor?: string;
  valor_ganador?: Importe;
  volver_presentar?: string | null;
  motivo?: string;
  no_volver?: boolean;
}

/** What an opportunity's card on the board knows besides. */
export interface TarjetaEmbudo extends Oportunidad {
  /** Overdue activities. */
  vencidas?: number;
  /** Day of the next step. */
  proxima?: string | null;
}

export interface ResumenEmbudo {
  abiertas?: number;
  valor_embudo?: number;
  ganadas_mes?: number;
  valor_ganado_mes?: number;
  /** Percent, of the last 12 months. */
  tasa_exito?: number | null;
  actividades_vencidas?: number;
}

export interface ColumnaEmbudo {
  etapa: string;
  nombre: string;
  items: TarjetaEmbudo[];
  valor: number;
}

/** The board: a column for each stage, in the backend's order of both. */
export function columnasDe(items: readonly TarjetaEmbudo[], etapas: Mapa): ColumnaEmbudo[] {
  return Object.entries(etapas).map(([etapa, nombre]) => {
    const suyas = items.filter((item) => item.etapa === etapa);
    return { etapa, nombre, items: suyas, valor: suyas.reduce((sum, { valor_mensual }) => sum + (Number(valor_mensual) || 0), 0) };
  });
}

/** A date of an opportunity that nobody should miss. */
export interface FechaClave {
  /** The opportunity's. */
  id: string;
  empresa: string;
  nombre: string;
  fecha: string;
  /** From today; negative when past. */
  dias?: number | null;
  vencida: boolean;
  en_aviso: boolean;
  detalle: string;
  responsable?: string | null;
}

export interface SeguimientoComercial {
  items?: FechaClave[];
  en_aviso?: number;
  motivos?: { nombre: string; n: number; valor: number }[];
}
