import type { Empleado } from '@company/empleado';
import type { Ref } from '@core/names/references';
import type { ClaseEstado, Sede } from './medio-tecnologico';

/** One asset that fails, or isn't where it should be. */
export interface ItemReporteCampo {
  _id?: string;
  medio_id: Ref<{ _id: string }>;
  /* Copies of the asset, as it is shown. */
  medio_tipo_label?: string | null;
  medio_codigo?: string | null;
  medio_sistema?: string | null;
  medio_ubicacion?: string | null;
  /** "averia" or "ausencia". */
  tipo: string;
  causa?: string | null;
  descripcion?: string | null;
  /** Addresses of the pictures that the supervisor took. */
  fotos: string[];
}

/** What a supervisor tells from a post about the equipment there. */
export interface ReporteCampo {
  _id: string;
  un_id: Sede;
  fecha: string;
  supervisor_employee_id?: Ref<Pick<Empleado, '_id' | 'nombres' | 'apellidos'>>;
  supervisor_nombre?: string | null;
  items: ItemReporteCampo[];
  observaciones?: string | null;
  estado: string;
  gestionado_por_nombre?: string | null;
  /** The requirements that were opened from it. */
  requerimiento_ids?: string[];
  /** Why it was discarded: the answer to the supervisor. */
  nota_gestion?: string | null;
}

/** A report as the history of one asset tells it. */
export type ReporteDeMedio = Pick<ReporteCampo, '_id' | 'fecha' | 'estado' | 'supervisor_employee_id' | 'supervisor_nombre'> & {
  item?: Partial<ItemReporteCampo> | null;
};

interface EstadoReporte {
  label: string;
  clase: ClaseEstado;
}
const ESTADOS: Readonly<Partial<Record<string, EstadoReporte>>> = {
  pendiente: { label: 'Sin gestionar', clase: 'est-warn' },
  gestionado: { label: 'Gestionado', clase: 'est-ok' },
};
const DESCARTADO: EstadoReporte = { label: 'Descartado', clase: 'est-mute' };
export const estadoReporte = (estado: string): EstadoReporte => ESTADOS[estado] ?? DESCARTADO;
