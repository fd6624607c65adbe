import { Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';
import type { Empleado } from './empleado';

export type EstadoCampo = 'pending' | 'approved' | 'rejected';
export type EstadoSolicitud = EstadoCampo | 'partial';

export interface CampoSolicitud {
  _id?: string;
  /** The field of the person's file that changes. */
  field: string;
  old_value?: unknown;
  new_value?: unknown;
  status: EstadoCampo;
  reason?: string | null;
}

/** Changes of their own data that employees ask for in their portal; each field is decided on its own. */
export interface SolicitudActualizacion {
  _id: string;
  employee_id: Ref<Empleado>;
  status: EstadoSolicitud;
  created_at: string;
  fields: CampoSolicitud[];
}

export const ESTADOS_SOLICITUD = {
  pending: { label: 'Pendiente', severity: 'warn' },
  partial: { label: 'Parcial', severity: 'info' },
  approved: { label: 'Aprobado', severity: 'success' },
  rejected: { label: 'Rechazado', severity: 'danger' },
} as const satisfies Record<EstadoSolicitud, Estado>;

/** What the fields say together: all alike, or partly decided. */
export function estadoSolicitud(fields: readonly Pick<CampoSolicitud, 'status'>[]): EstadoSolicitud {
  const [first = 'pending', ...others] = new Set(fields.map(({ status }) => status));
  return others.length ? 'partial' : first;
}
