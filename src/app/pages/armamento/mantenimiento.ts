import type { UnidadNegocio } from '@company/unidad-negocio';
import { matchesPlainly } from '@core/lists/word-filter';
import { Ref } from '@core/names/references';
import { numberIn } from '@core/names/words';

export interface FotoParte {
  url: string;
  parte?: string | null;
}

export interface Presente {
  nombre: string;
  cedula: string;
}

/** One maintenance of one weapon. What stands below the line comes only in answers. */
export interface ArmaMantenimiento {
  _id: string;
  arma_id: string;
  fecha: string;
  lugar?: string | null;
  /** Rounds that were counted. */
  municion_cantidad?: number | null;
  estado_arma: string;
  salvoconducto?: string | null;
  realizado_por_employee_id: string;
  fotos?: { url: string; nombre?: string | null }[];
  partes_imagenes?: FotoParte[];
  improntas?: FotoParte[];
  salvoconducto_imagenes?: { url: string }[];
  presentes?: Partial<Presente>[];
  observaciones?: string | null;

  realizado_por_nombre?: string | null;
  realizado_por_foto_url?: string | null;
  realizado_por_firma_url?: string | null;
  un_id?: Ref<UnidadNegocio>;
  /** "campo": recorded by a supervisor at the post. */
  origen?: string | null;
  acta_url?: string | null;
}

/** A weapon and when its next maintenance falls due. */
export interface MantenimientoPendiente {
  arma_id: string;
  clase: string;
  marca: string;
  serie: string;
  calibre?: string | null;
  un?: { nombre: string } | null;
  ubicacion_texto?: string | null;
  ultimo_mantenimiento?: string | null;
  proximo_mantenimiento: string;
  /** Negative when it is overdue. */
  dias_restantes: number;
  /** rojo: within 7 days, or overdue · amarillo: in 8 to 15 */
  nivel: string;
}

export interface MantenimientoKpis {
  rojo?: number;
  amarillo?: number;
  intervalo_dias?: number;
}

/** The weapon of which a maintenance is recorded or read. */
export interface ArmaResumida {
  _id: string;
  clase: string;
  marca: string;
  serie: string;
  lugar?: string;
}

/** What a maintenance can find; stored as it reads. */
export const ESTADOS_ARMA_MANTENIMIENTO = [
  'Operativa / Buen estado',
  'Operativa con observaciones',
  'Requiere ajuste',
  'Requiere reparación',
  'Fuera de servicio',
  'Se recomienda dar de baja',
] as const;

/** How long there is until the next maintenance. */
export function vencePlazo({ dias_restantes }: Pick<MantenimientoPendiente, 'dias_restantes'>): string {
  const dias = numberIn(dias_restantes) ?? 0;
  if (dias < 0) return `Vencido hace ${-dias} d`;
  return dias ? `En ${dias} d` : 'Hoy';
}

/** Every word occurs somewhere in the text, with its accents as they were typed. */
export const tieneTodas = (texto: string, palabras: string): boolean =>
  palabras.split(/\s+/).every((palabra) => matchesPlainly(texto, palabra));
