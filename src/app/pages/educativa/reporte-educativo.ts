import type { InstitucionEducativa } from '@company/institucion-educativa';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf, Ref } from '@core/names/references';
import { Estado } from '@core/names/words';
import type { Agravantes, FactorRiesgo } from './priorizacion';
import type { TipoHecho } from './tipo-hecho';

export type Prioridad = 'critica' | 'alta' | 'media' | 'baja';
export type EstadoReporte = 'nuevo' | 'en_revision' | 'vinculado' | 'atendido' | 'cerrado' | 'descartado';

/** Who reported. Of somebody anonymous, and of any minor, only role and age are known. */
export interface Reportante {
  rol?: string | null;
  es_menor?: boolean;
  nombre?: string | null;
  celular?: string | null;
  email?: string | null;
}

export interface SeguimientoReporte {
  fecha: string;
  texto: string;
  /** Whoever reported can read it. */
  publico?: boolean;
  employee_nombre?: string | null;
}

interface Nombrado {
  _id: string;
  nombre: string;
}

/** What somebody of a school's community told. */
export interface ReporteEducativo extends Partial<Agravantes> {
  _id: string;
  codigo: string;
  institucion_id: Ref<Pick<InstitucionEducativa, '_id' | 'nombre'>>;
  /** The campus where it happened. */
  un_id?: Ref<Nombrado>;
  tipo_hecho_id?: Ref<Pick<TipoHecho, '_id' | 'nombre'>>;
  tipo_hecho_nombre?: string;
  canal?: string | null;
  descripcion: string;
  lugar?: string | null;
  fecha_hecho?: string | null;
  anonimo?: boolean;
  reportante?: Reportante | null;
  prioridad: Prioridad;
  indice_riesgo: number;
  riesgo_detalle?: FactorRiesgo[];
  estado: EstadoReporte;
  caso_id?: Ref<{ _id: string; codigo: string; titulo: string }>;
  es_duplicado?: boolean;
  seguimiento?: SeguimientoReporte[];
  created_at: string;
}

export const ESTADOS_REPORTE = {
  nuevo: { label: 'Sin revisar', severity: 'warn' },
  en_revision: { label: 'En revisión', severity: 'info' },
  vinculado: { label: 'En un caso', severity: 'info' },
  atendido: { label: 'Atendido', severity: 'success' },
  cerrado: { label: 'Cerrado', severity: 'success' },
  descartado: { label: 'Descartado', severity: 'secondary' },
} as const satisfies Record<EstadoReporte, Estado>;

const TERMINADOS: readonly string[] = ['atendido', 'cerrado', 'descartado'] satisfies EstadoReporte[];
/** Nobody has to do anything about it any more. */
export const estaTerminado = ({ estado }: Pick<ReporteEducativo, 'estado'>): boolean => TERMINADOS.includes(estado);

/** The most urgent first. */
export const PRIORIDADES = { critica: 'Crítica', alta: 'Alta', media: 'Media', baja: 'Baja' } as const satisfies Record<Prioridad, string>;

/** How staff register what reached them. */
export const CANALES_DE_REGISTRO = {
  telefono: 'Llamada telefónica',
  presencial: 'Atención presencial',
  master: 'Registrado en el master',
} as const;

const CANALES: Readonly<Record<string, string>> = { ...CANALES_DE_REGISTRO, web_publico: 'Enlace público' };
export const etiquetaCanal = (canal: string | null | undefined): string => CANALES[canal ?? ''] ?? '—';

/** Staff read them so; those who report read them longer. */
export const ROLES_REPORTANTE: Readonly<Record<string, string>> = {
  estudiante: 'Estudiante',
  acudiente: 'Acudiente',
  docente: 'Docente',
  directivo: 'Directivo',
  administrativo: 'Administrativo',
  vecino: 'Vecino',
  otro: 'Otro',
};
export const etiquetaRol = (rol: string | null | undefined): string => ROLES_REPORTANTE[rol ?? ''] ?? '';

/** The school and, where it is known, the campus. */
export const dondeFue = ({ institucion_id, un_id }: Partial<Pick<ReporteEducativo, 'institucion_id' | 'un_id'>>): string =>
  [recordOf(institucion_id)?.nombre, capitalizeUnitName(recordOf(un_id)?.nombre)].filter(Boolean).join(' · ');

/** A text cut to its first characters. */
export function recortar(texto: string | null | undefined, largo = 160): string {
  if (!texto) return '';
  return texto.length > largo ? `${texto.slice(0, largo)}…` : texto;
}
