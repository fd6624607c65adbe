import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf, recordOf, Ref } from '@core/names/references';
import { Estado, estadoDe } from '@core/names/words';
import { fechaDe, personaName, sitioDe } from '@shared/casos/caso';
import type { Incidencia } from '@shared/casos/incidencia';

export type EstadoRonda = 'en_curso' | 'completada' | 'cancelada' | 'incompleta';

/** A checkpoint that the guard scanned. */
export interface PuntoRonda {
  nombre_punto?: string | null;
  timestamp?: string | null;
  gps?: { lat: number; lng: number; accuracy?: number } | null;
  foto_url?: string | null;
  observacion?: string | null;
}

export interface PuntoTrack {
  lat: number;
  lng: number;
  ts?: string | null;
}

/** A patrol through a site. */
export interface Ronda {
  _id: string;
  un_id?: Ref<UnidadNegocio>;
  rondero_employee_id?: Ref<Partial<Empleado>>;
  created_by?: Ref<Partial<Pick<Empleado, 'nombres' | 'apellidos'>>>;
  /* Older records carry names in place of references. */
  un_nombre_legacy?: string | null;
  rondero_legacy_hint?: { nombre?: string | null } | null;
  fecha_inicio: string;
  /** None while it runs, or when it never ended. */
  fecha_fin?: string | null;
  estado: EstadoRonda;
  puntos?: PuntoRonda[];
  novedades_ids?: string[];
  track_gps?: PuntoTrack[];
}

export const ESTADOS_RONDA = {
  en_curso: { label: 'En curso', severity: 'info' },
  completada: { label: 'Completada', severity: 'success' },
  cancelada: { label: 'Descartada', severity: 'secondary' },
  incompleta: { label: 'Incompleta', severity: 'warn' },
} as const satisfies Record<EstadoRonda, Estado>;

/** What is no state of its own counts as incomplete. */
export const estadoRonda = (estado: string | null | undefined): Estado =>
  estadoDe(ESTADOS_RONDA, estado && Object.hasOwn(ESTADOS_RONDA, estado) ? estado : 'incompleta');

/** Site, guard and role as the lists, the dialog and the file name them. */
export const unName = (ronda: Pick<Ronda, 'un_id'>): string => sitioDe(ronda).nombre || '—';

export const ronderoName = ({ rondero_employee_id, created_by, rondero_legacy_hint }: Partial<Ronda>): string =>
  personaName([rondero_employee_id, created_by], rondero_legacy_hint) || '—';

export function ronderoRol({ rondero_employee_id }: Partial<Ronda>): string {
  const rol = recordOf(recordOf(rondero_employee_id)?.role_id);
  return rol?.name || capitalizePersonName(rol?.slug);
}

/** 40 s are "<1m", 65 min are "1h 5m". */
export function duration({ fecha_inicio, fecha_fin, estado }: Pick<Ronda, 'fecha_inicio' | 'fecha_fin' | 'estado'>): string {
  if (!fecha_fin) return estado === 'en_curso' ? 'En curso' : '—';
  const seconds = Math.round((Date.parse(fecha_fin) - Date.parse(fecha_inicio)) / 1000);
  if (!(seconds >= 0)) return '—';
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)];
  return [hours && `${hours}h`, minutes && `${minutes}m`].filter(Boolean).join(' ') || '<1m';
}

/** Somebody in the office may end what the guard left open. */
export const esCerrableRonda = ({ estado }: Pick<Ronda, 'estado'>): boolean => estado === 'en_curso' || estado === 'incompleta';

/** The first incident that was reported at the site of each round while it was walked, by the round's identifier. */
export function incidenciasDeRondas(
  rondas: readonly Ronda[],
  incidencias: readonly Incidencia[],
  now = Date.now(),
): Map<string, Incidencia> {
  const porSitio = new Map<string, { incidencia: Incidencia; at: number }[]>();
  for (const incidencia of incidencias) {
    const sitio = idOf(incidencia.un_id) ?? '';
    const suyas = porSitio.get(sitio) ?? [];
    suyas.push({ incidencia, at: Date.parse(fechaDe(incidencia) ?? '') });
    porSitio.set(sitio, suyas);
  }
  const pares = rondas.flatMap((ronda) => {
    const sitio = idOf(ronda.un_id);
    const [from, to] = [Date.parse(ronda.fecha_inicio), ronda.fecha_fin ? Date.parse(ronda.fecha_fin) : now];
    const hallada = sitio && porSitio.get(sitio)?.find(({ at }) => at >= from && at <= to);
    return hallada ? [[ronda._id, hallada.incidencia] as const] : [];
  });
  return new Map(pares);
}
