import { recordOf, Ref } from '@core/names/references';

/** What the home screen shows, all from one answer. Counts are of the last 24 hours, 7 and 30 days. */
export interface Tablero {
  kpis: TableroKpis;
  chart_14d: DiaActividad[];
  top_un_rondas: UnActiva[];
  sos_recientes: SosReciente[];
  incidencias_recientes: CasoReciente[];
  novedades_recientes: CasoReciente[];
  generated_at: string;
}

/** What arrived of it: single figures may be missing. */
export type TableroLeido = Omit<Tablero, 'kpis'> & { kpis: Partial<TableroKpis> };

/** Lists that an answer leaves out show as empty. */
export function tableroOf(answer: Partial<TableroLeido> | null): TableroLeido {
  return {
    kpis: answer?.kpis ?? {},
    chart_14d: answer?.chart_14d ?? [],
    top_un_rondas: answer?.top_un_rondas ?? [],
    sos_recientes: answer?.sos_recientes ?? [],
    incidencias_recientes: answer?.incidencias_recientes ?? [],
    novedades_recientes: answer?.novedades_recientes ?? [],
    generated_at: answer?.generated_at ?? '',
  };
}

type Ventana = '24h' | '7d' | '30d';
export type Actividad = 'rondas' | 'supervisiones' | 'incidencias' | 'novedades';

export type TableroKpis = Record<`${Actividad}_${Ventana}`, number> & {
  un_total: number;
  un_activas: number;
  un_deshabilitadas: number;
  empleados_total: number;
  empleados_activos: number;
  empleados_inactivos: number;
  sos_24h: number;
  encuestas_mes: number;
};

export type DiaActividad = Record<Actividad, number> & { label: string };

export interface UnActiva {
  _id: string;
  nombre: string;
  estado: string;
  count: number;
}

interface Emisor {
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
}

type Unidad = Ref<{ _id: string; nombre?: string | null }>;

export interface SosReciente {
  _id: string;
  origen_employee_id?: Ref<Emisor>;
  un_id?: Unidad;
  fecha: string;
  canal_origen: string;
  estado: string;
}

/** An incident or a shift report. */
export interface CasoReciente {
  _id: string;
  descripcion: string;
  un_id?: Unidad;
  reportante_nombre?: string | null;
  fecha?: string | null;
  created_at: string;
  seguimiento_count?: number;
}

export function greeting(hour: number): string {
  return hour < 12 ? 'Buenos días' : hour < 19 ? 'Buenas tardes' : 'Buenas noches';
}

/** MARÍA JOSÉ → María. */
export function firstName(nombres: string | null | undefined): string {
  const [first = ''] = (nombres ?? '').trim().split(/\s/);
  return first.charAt(0).toLocaleUpperCase('es-CO') + first.slice(1).toLocaleLowerCase('es-CO');
}

/** A part in whole percent, never above 100. */
export function pctOf(part: unknown, whole: unknown): number {
  const [a, b] = [Number(part) || 0, Number(whole) || 0];
  return b <= 0 ? 0 : Math.min(100, Math.round((a / b) * 100));
}

export function sosName({ origen_employee_id: emisor }: Pick<SosReciente, 'origen_employee_id'>): string {
  if (typeof emisor === 'string' && emisor) return emisor;
  const persona = recordOf(emisor);
  return `${persona?.nombres ?? ''} ${persona?.apellidos ?? ''}`.trim() || persona?.cedula || 'Anónimo';
}

export function sosSev(estado: string): 'danger' | 'warn' | 'success' {
  return estado === 'abierta' ? 'danger' : estado === 'atendiendo' ? 'warn' : 'success';
}

/** The site of an alert or a case; a bare identifier carries no name. */
export function unidadDe({ un_id }: { un_id?: Unidad }): string {
  return recordOf(un_id)?.nombre || 'Sin UN';
}
