import type { UnidadNegocio } from '@company/unidad-negocio';
import type { Ref } from '@core/names/references';
import { numberIn } from '@core/names/words';
import type { ReporteDeMedio } from './reporte-campo';
import type { IntervencionDeMedio } from './requerimiento-medio';

export type Sede = Ref<Pick<UnidadNegocio, '_id' | 'nombre'>>;

/** A stored picture. */
export interface FotoMedio {
  url: string;
}

/** A piece of electronic-security equipment, installed at a client's site. */
export interface MedioTecnologico {
  _id: string;
  un_id: Sede;
  /** Where inside the site. */
  ubicacion?: string | null;
  sistema: string;
  /** Code of an element of that system. */
  tipo_elemento: string;
  tipo_elemento_label?: string;
  /** Unique within the site. */
  codigo?: string | null;
  marca?: string | null;
  modelo?: string | null;
  serial?: string | null;
  propiedad?: string;
  propietario_nombre?: string | null;
  propietario_doc_tipo?: string | null;
  propietario_doc_numero?: string | null;
  fecha_instalacion?: string | null;
  garantia_hasta?: string | null;
  estado?: string;
  /** Days between two preventive maintenances; 0: no cycle. */
  mantenimiento_intervalo_dias?: number | null;
  observaciones?: string | null;
  fotos?: FotoMedio[];
  /* Worked out by the backend. */
  ultimo_mantenimiento_fecha?: string | null;
  proximo_mantenimiento?: string | null;
  /** Negative when overdue; none without a cycle. */
  dias_para_mantenimiento?: number | null;
  nivel_mantenimiento?: string;
}

export interface KpisMedios {
  total?: number;
  sedes_con_equipos?: number;
  por_estado?: Partial<Record<string, number>>;
  por_sistema?: Partial<Record<string, number>>;
  vencidos?: number;
}

/** An asset with all that was ever done to it or reported about it. */
export interface HojaDeVidaMedio {
  item: MedioTecnologico;
  resumen: { intervenciones: number; reportes_campo: number; abiertos: number };
  historial: IntervencionDeMedio[];
  reportes: ReporteDeMedio[];
}

/** The colour of a state, wherever it is shown. */
export type ClaseEstado = 'est-ok' | 'est-warn' | 'est-bad' | 'est-info' | 'est-mute';
/** The colour of the days that are left until a maintenance. */
export type Semaforo = 'ok' | 'warn' | 'crit' | 'na';

const CLASES: Readonly<Partial<Record<string, ClaseEstado>>> = {
  operativo: 'est-ok',
  operativo_con_observaciones: 'est-warn',
  con_falla: 'est-bad',
  fuera_de_servicio: 'est-bad',
  hurtado: 'est-bad',
  en_reparacion: 'est-info',
  pendiente_repuesto: 'est-warn',
  pendiente_cotizacion: 'est-warn',
};
export const claseEstadoMedio = (estado: string | null | undefined): ClaseEstado => CLASES[estado ?? ''] ?? 'est-mute';

const NIVELES: Readonly<Partial<Record<string, Semaforo>>> = { rojo: 'crit', amarillo: 'warn', ok: 'ok' };
export const nivelSemaforo = (nivel: string | null | undefined): Semaforo => NIVELES[nivel ?? ''] ?? 'na';

export function textoDiasRestantes(faltan: number | null | undefined, nivel?: string | null): string {
  const dias = numberIn(faltan);
  if (nivel === 'sin_ciclo' || dias === null) return 'Sin ciclo';
  if (dias < 0) return dias === -1 ? 'Venció ayer' : `Venció hace ${-dias} días`;
  if (dias === 0) return 'Vence hoy';
  return dias === 1 ? 'Vence mañana' : `Faltan ${dias} días`;
}
