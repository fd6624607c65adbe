import type { Empleado } from '@company/empleado';
import type { Ref } from '@core/names/references';
import type { ClaseEstado, FotoMedio, Sede } from './medio-tecnologico';

type Persona = Ref<Pick<Empleado, '_id' | 'nombres' | 'apellidos'>>;

export interface RepuestoMedio {
  elemento: string;
  cantidad?: number | null;
  unidad?: string;
  observacion?: string;
}

/** The work on one asset. An asset has one line in a requirement at most. */
export interface LineaRequerimiento {
  medio_id: Ref<{ _id: string }>;
  /* Copies of the asset, as it is shown. */
  medio_codigo?: string | null;
  medio_sistema?: string | null;
  medio_tipo_label?: string | null;
  medio_ubicacion?: string | null;
  actividades?: string[];
  /** Which one, where they hold "otro". */
  actividades_otro?: string;
  diagnostico?: string;
  trabajo_realizado?: string;
  /** How the asset was left: its state follows from this when the requirement is closed. */
  resultado?: string | null;
  resultado_otro?: string;
  repuestos?: RepuestoMedio[];
  observaciones?: string;
}

export type Momento = 'antes' | 'durante' | 'despues';

/** Who does the work: an outside technician or firm, or somebody of the company. */
export interface TecnicoMedio {
  tecnico_tipo?: 'externo' | 'interno';
  tecnico_employee_id?: Persona;
  tecnico_nombre?: string | null;
  tecnico_doc_tipo?: string | null;
  tecnico_doc_numero?: string | null;
}

export const TIPOS_TECNICO = [
  { value: 'externo', label: 'Técnico externo' },
  { value: 'interno', label: 'Personal de Marovia' },
] as const;

/** One visit or job at one site, with all the assets worked on. */
export interface RequerimientoMedio extends TecnicoMedio {
  _id: string;
  consecutivo: string;
  un_id: Sede;
  origen?: string;
  fecha_solicitud?: string | null;
  fecha_programada?: string | null;
  fecha_ejecucion?: string | null;
  fecha_cierre?: string | null;
  descripcion?: string | null;
  observaciones?: string | null;
  lineas?: LineaRequerimiento[];
  /** Without a moment they are from before the work. */
  fotos?: (FotoMedio & { momento?: Momento | null })[];
  estado: string;
  /** The closing record, once it was made. */
  acta_url?: string | null;
}

/** A requirement as the history of one asset tells it. */
export type IntervencionDeMedio = Pick<
  RequerimientoMedio,
  | '_id'
  | 'consecutivo'
  | 'estado'
  | 'fecha_solicitud'
  | 'fecha_ejecucion'
  | 'fecha_cierre'
  | 'tecnico_employee_id'
  | 'tecnico_nombre'
  | 'acta_url'
> & { linea?: Partial<LineaRequerimiento> | null };

export interface KpisRequerimientos {
  total?: number;
  abiertos?: number;
  equipos_fuera_de_servicio?: number;
  por_estado?: Partial<Record<string, number>>;
  por_tecnico?: { tecnico: string; n: number }[];
}

/** The move of a requirement to another state. */
export interface CambioEstado {
  estado: string;
  /** Kept in its history. */
  nota: string;
  fecha_programada: string | null;
  motivo_cancelacion: string;
}

const CLASES: Readonly<Partial<Record<string, ClaseEstado>>> = {
  pendiente: 'est-warn',
  programado: 'est-info',
  en_proceso: 'est-info',
  pendiente_repuesto: 'est-warn',
  pendiente_cotizacion: 'est-warn',
  finalizado: 'est-ok',
  cerrado: 'est-ok',
  cancelado: 'est-mute',
};
export const claseEstadoRequerimiento = (estado: string | null | undefined): ClaseEstado => CLASES[estado ?? ''] ?? 'est-mute';

const SIGUIENTES: Readonly<Partial<Record<string, readonly string[]>>> = {
  pendiente: ['programado', 'en_proceso', 'cancelado'],
  programado: ['en_proceso', 'pendiente', 'cancelado'],
  en_proceso: ['pendiente_repuesto', 'pendiente_cotizacion', 'finalizado', 'cancelado'],
  pendiente_repuesto: ['en_proceso', 'finalizado', 'cancelado'],
  pendiente_cotizacion: ['en_proceso', 'finalizado', 'cancelado'],
  finalizado: ['cerrado', 'en_proceso'],
};
/** Where a requirement may go from here. To "cerrado" only the closing leads. */
export const siguientesEstados = (estado: string): readonly string[] => SIGUIENTES[estado] ?? [];

/** Neither closed nor cancelled: it can still be changed, and somebody still has to come. */
export const estaAbierto = ({ estado }: Pick<RequerimientoMedio, 'estado'>): boolean => estado !== 'cerrado' && estado !== 'cancelado';
