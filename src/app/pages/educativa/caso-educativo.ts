/*
 * Describes a school case with its escalations and events, gives the wording for its states and
 * closing reasons, and works out how its deadline stands. The three deadline functions start from
 * vence_at and take now as a parameter, so that one moment can serve them all. Two of them also
 * leave a closed case out of the count, while textoPlazo doesn't look at the state.
 */
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { Ref } from '@core/names/references';
import { Estado } from '@core/names/words';
import type { Prioridad } from './reporte-educativo';

export type EstadoCaso = 'abierto' | 'en_atencion' | 'escalado' | 'cerrado';

export interface Escalamiento {
  _id: string;
  destino: string;
  motivo?: string | null;
  medio?: string | null;
  fecha: string;
}

/** The screen reads kind and text, the export action and detail. */
export interface EventoCaso {
  fecha: string;
  tipo: string;
  texto: string;
  employee_nombre?: string | null;
  accion?: string;
  detalle?: string;
}

/** One situation at a school, with all the reports that told of it. */
export interface CasoEducativo {
  _id: string;
  codigo: string;
  titulo: string;
  institucion_id: Ref<Pick<InstitucionEducativa, '_id' | 'nombre'>>;
  un_id?: Ref<{ _id: string; nombre: string }>;
  tipo_hecho_nombre?: string;
  prioridad: Prioridad;
  indice_riesgo?: number;
  estado: EstadoCaso;
  responsable_employee_id?: Ref<{ _id: string }>;
  responsable_nombre?: string | null;
  reportes_count?: number;
  sla_horas?: number;
  vence_at?: string | null;
  /**
   * estaVencido works the delay out anew and doesn't read this field.
   */
  vencido?: boolean;
  escalamientos?: Escalamiento[] | null;
  timeline?: EventoCaso[] | null;
  created_at: string;
  cerrado_at?: string | null;
  cierre_motivo?: string | null;
  cierre_nota?: string | null;
}

/**
 * satisfies makes the compiler demand an entry for each EstadoCaso, while as const keeps the
 * literal values.
 */
export const ESTADOS_CASO = {
  abierto: { label: 'Abierto', severity: 'warn' },
  en_atencion: { label: 'En atención', severity: 'info' },
  escalado: { label: 'Escalado', severity: 'danger' },
  cerrado: { label: 'Cerrado', severity: 'success' },
} as const satisfies Record<EstadoCaso, Estado>;

export const MOTIVOS_CIERRE: Readonly<Record<string, string>> = {
  atendido: 'Atendido',
  remitido: 'Remitido a otra autoridad',
  sin_merito: 'Sin mérito',
  duplicado: 'Duplicado',
  otro: 'Otro',
};

const HOUR = 3_600_000;
type ConPlazo = Pick<CasoEducativo, 'estado' | 'vence_at'>;

/**
 * A closed case is never late, nor is one without a deadline. The very moment of the deadline
 * still counts as in time.
 */
export const estaVencido = ({ estado, vence_at }: ConPlazo, now = Date.now()): boolean =>
  estado !== 'cerrado' && !!vence_at && Date.parse(vence_at) < now;

/** "Quedan 5 h", "Vencido hace 3 días". */
export function textoPlazo({ vence_at }: Pick<CasoEducativo, 'vence_at'>, now = Date.now()): string {
  if (!vence_at) return 'Sin plazo';
  const left = Date.parse(vence_at) - now;
  const hours = Math.round(Math.abs(left) / HOUR);
  // Rounded to hours first: 47.6 h gives 48 and so '2 días', 47.4 h stays '47 h'. With 60 h, 2.5
  // days round up to '3 días'.
  const duration = hours >= 48 ? `${Math.round(hours / 24)} días` : `${hours} h`;
  return `${left >= 0 ? 'Quedan' : 'Vencido hace'} ${duration}`;
}

/** Late, soon due, or neither; nothing where no deadline runs. */
export function clasePlazo(caso: ConPlazo, now = Date.now()): '' | 'tarde' | 'pronto' | 'ok' {
  if (caso.estado === 'cerrado' || !caso.vence_at) return '';
  const left = Date.parse(caso.vence_at) - now;
  if (left < 0) return 'tarde';
  // With 5 h 59 min left it is 'pronto', with exactly 6 h 'ok'.
  return left < 6 * HOUR ? 'pronto' : 'ok';
}
