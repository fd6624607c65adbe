/* What happens at a site, as the backend counts and tells it. */

export interface KpisUn {
  total: number;
  activas: number;
  deshabilitadas: number;
}

/** A change of the record, by its kind. */
export type TipoEventoUn =
  | 'creada'
  | 'editada'
  | 'deshabilitada'
  | 'reactivada'
  | 'geofence_actualizada'
  | 'equipo_actualizado'
  | 'admin_externo_actualizado'
  | 'contrato_actualizado';

export interface EventoHistorialUn {
  _id: string;
  descripcion: string;
  actor_nombre?: string | null;
  created_at: string;
}

export type TipoActividadUn = 'historia' | 'ronda' | 'supervision' | 'incidencia' | 'novedad';

/** An entry of the activity list; its type and `_id` together tell it from the others. */
export interface EventoFeedUn {
  _id: string;
  type: TipoActividadUn;
  titulo: string;
  descripcion: string;
  fecha: string;
  actor_nombre?: string | null;
  /** Where the console shows what is behind it, path and query. */
  entity_route?: string | null;
}

export const ACTIVIDADES_UN = {
  historia: { label: 'Cambios', icon: 'pi-history', colores: 'from-[#3b82f6] to-[#1d4ed8]' },
  ronda: { label: 'Rondas', icon: 'pi-shield', colores: 'from-[#10b981] to-[#059669]' },
  supervision: { label: 'Supervisiones', icon: 'pi-eye', colores: 'from-[#8b5cf6] to-[#6d28d9]' },
  incidencia: { label: 'Incidencias', icon: 'pi-exclamation-triangle', colores: 'from-[#e63946] to-[#b71c2a]' },
  novedad: { label: 'Novedades', icon: 'pi-flag', colores: 'from-[#f4c430] to-[#d97706]' },
} as const satisfies Record<TipoActividadUn, { label: string; icon: string; colores: string }>;

export const PERIODOS_UN = { '7d': '7 días', '30d': '30 días', '90d': '90 días' } as const;
export type PeriodoUn = keyof typeof PERIODOS_UN;

interface CasoUn {
  _id: string;
  descripcion: string;
  created_at: string;
  estado: string;
}

export interface DashboardUn {
  kpis: {
    rondas: number;
    supervisiones: number;
    incidencias_total: number;
    incidencias_abiertas: number;
    novedades_total: number;
    novedades_abiertas: number;
  };
  ultimas: { incidencias: CasoUn[]; novedades: CasoUn[] };
}
