import { ciudadLabel } from '@company/catalogos';
import type { Ciudad } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import { instantOf } from '@core/days/days';
import { fullNameOf, labelOf, recordOf, Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';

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
  pending: { label: 'Pendiente', severity: 'warn', color: '#F59E0B' },
  partial: { label: 'Parcial', severity: 'info', color: '#2563EB' },
  approved: { label: 'Aprobado', severity: 'success', color: '#10B981' },
  rejected: { label: 'Rechazado', severity: 'danger', color: '#EF4444' },
} as const satisfies Record<EstadoSolicitud, Estado & { color: string }>;

/** What employees may correct in their own file. A request can name any other field, too: it can only be rejected. */
const CAMPOS_ACTUALIZABLES = {
  foto_url: { label: 'Foto de perfil', icon: 'pi-camera' },
  nombres: { label: 'Nombres', icon: 'pi-user' },
  apellidos: { label: 'Apellidos', icon: 'pi-user' },
  fecha_nacimiento: { label: 'Fecha de nacimiento', icon: 'pi-calendar' },
  genero: { label: 'Género', icon: 'pi-venus' },
  tipo_sangre: { label: 'Tipo de sangre', icon: 'pi-heart' },
  celular: { label: 'Celular', icon: 'pi-mobile' },
  telefono: { label: 'Teléfono fijo', icon: 'pi-phone' },
  email: { label: 'Correo', icon: 'pi-envelope' },
  doc_tipo: { label: 'Tipo de documento', icon: 'pi-id-card' },
  cedula: { label: 'Número de documento', icon: 'pi-id-card' },
  doc_fecha_exp: { label: 'Fecha de expedición', icon: 'pi-calendar-plus' },
  doc_lugar_exp: { label: 'Lugar de expedición', icon: 'pi-map-marker' },
  ciudad_id: { label: 'Ciudad', icon: 'pi-map' },
  barrio: { label: 'Barrio', icon: 'pi-map' },
  direccion: { label: 'Dirección', icon: 'pi-home' },
} as const satisfies Partial<Record<keyof Empleado, { label: string; icon: string }>>;

export type CampoActualizable = keyof typeof CAMPOS_ACTUALIZABLES;

export const esActualizable = (field: string): field is CampoActualizable => Object.hasOwn(CAMPOS_ACTUALIZABLES, field);

/** Caption and icon of a field; one that nobody knows is named by its key. */
export const campoDe = (field: string): { label: string; icon: string } =>
  esActualizable(field) ? CAMPOS_ACTUALIZABLES[field] : { label: field, icon: 'pi-pencil' };

/** An old or new value as people read it. A day without a time stays as the employee wrote it. */
export function valorTexto(value: unknown): string {
  if (value === null || value === undefined || value === '') return '—';
  if (typeof value !== 'string') return ciudadLabel(value as Ciudad) || labelOf(value, JSON.stringify(value));
  const instant = /\d{4}-\d{2}-\d{2}T/.test(value) ? instantOf(value) : null;
  return instant?.toLocaleDateString('es-CO', { day: '2-digit', month: 'short', year: 'numeric' }) ?? value;
}

/** Who asks, for the head of the request. */
export function solicitante({
  employee_id,
}: Pick<SolicitudActualizacion, 'employee_id'>): Record<'nombre' | 'cedula' | 'iniciales', string> {
  const nombre = fullNameOf(employee_id);
  const letters = nombre
    .split(' ')
    .slice(0, 2)
    .map((word) => /\p{L}/u.exec(word)?.[0] ?? '');
  return { nombre, cedula: recordOf(employee_id)?.cedula || '—', iniciales: letters.join('').toLocaleUpperCase('es-CO') || '?' };
}

/** What the fields say together: all alike, or partly decided. */
export function estadoSolicitud(fields: readonly Pick<CampoSolicitud, 'status'>[]): EstadoSolicitud {
  const [first = 'pending', ...others] = new Set(fields.map(({ status }) => status));
  return others.length ? 'partial' : first;
}
