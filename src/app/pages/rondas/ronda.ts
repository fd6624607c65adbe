import { Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';
import type { Empleado } from '@pages/empleados/empleado';
import type { UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';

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
