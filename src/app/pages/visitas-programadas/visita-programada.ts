import type { UnidadNegocio } from '@company/unidad-negocio';
import { Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';

export type FrecuenciaVisita = 'unica' | 'semanal' | 'quincenal' | 'mensual' | 'bimestral' | 'trimestral' | 'semestral' | 'anual';
export type EstadoVisita = 'pendiente' | 'vencida' | 'ejecutada' | 'cancelada';

/** What was agreed at one meeting, signed by both sides. Made in the field, only read here. */
export interface ActaVisita {
  version: number;
  /** The version that this one replaces. */
  parent_version?: number | null;
  fecha_ejecucion: string;
  /** When it went to the site's administrator. */
  mail_enviado_at?: string | null;
  observaciones?: string | null;
  firma_supervisor_url?: string | null;
  firma_admin_url?: string | null;
  pdf_url?: string | null;
}

/** A recurring meeting of a supervisor with the administrator of a site. The backend keeps its state and its next date. */
export interface VisitaProgramada {
  _id: string;
  un_id: Ref<UnidadNegocio>;
  titulo: string;
  descripcion?: string | null;
  frecuencia: FrecuenciaVisita;
  primera_fecha: string;
  proxima_fecha: string;
  estado: EstadoVisita;
  /** The newest last. */
  actas?: ActaVisita[];
}

export const FRECUENCIAS = {
  unica: 'Única',
  semanal: 'Semanal',
  quincenal: 'Quincenal',
  mensual: 'Mensual',
  bimestral: 'Bimestral',
  trimestral: 'Trimestral',
  semestral: 'Semestral',
  anual: 'Anual',
} as const satisfies Record<FrecuenciaVisita, string>;

const ESTADOS_VISITA = {
  pendiente: { label: 'Pendiente', severity: 'info' },
  vencida: { label: 'Vencida', severity: 'danger' },
  ejecutada: { label: 'Ejecutada', severity: 'success' },
  cancelada: { label: 'Cancelada', severity: 'secondary' },
} as const satisfies Record<EstadoVisita, Estado>;

const has = <Table extends object>(table: Table, key: string): key is keyof Table & string => Object.hasOwn(table, key);

/* What no table knows shows as it came. */
export const labelFrecuencia = ({ frecuencia }: VisitaProgramada): string =>
  has(FRECUENCIAS, frecuencia) ? FRECUENCIAS[frecuencia] : frecuencia;
export const estadoVisita = ({ estado }: VisitaProgramada): Estado =>
  has(ESTADOS_VISITA, estado) ? ESTADOS_VISITA[estado] : { label: estado, severity: 'info' };

/** What has taken place or was called off stays so. */
export const esCancelable = ({ estado }: VisitaProgramada): boolean => estado === 'pendiente' || estado === 'vencida';
