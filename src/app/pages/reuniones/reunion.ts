export type EstadoReunion = 'programada' | 'cancelada';
export type Alcance = 'empresa' | 'centro_costo';
export type Audiencia = 'todos' | 'cargos' | 'seleccion';

/** Somebody who is called to a meeting. */
export interface Convocado {
  employee_id: string;
  nombres: string;
  apellidos: string;
  cedula?: string | null;
  /** Name of the job title. */
  cargo?: string | null;
  cargo_id?: string | null;
  foto_url?: string | null;
}

/** What the form sends. */
export interface ReunionBody {
  titulo: string;
  descripcion: string;
  tipo_id: string | null;
  fecha_inicio: string;
  /** Null: an open end. */
  fecha_fin: string | null;
  alcance: Alcance;
  /** None for the whole company. */
  centro_costo_id: string | null;
  audiencia: Audiencia;
  cargo_ids: string[];
  empleado_ids: string[];
  ubicacion: string;
  link_reunion: string;
  color: string;
}

/** An internal meeting, a training or another event to which employees are called. */
export interface Reunion extends Partial<ReunionBody> {
  _id: string;
  titulo: string;
  fecha_inicio: string;
  estado: EstadoReunion;
  tipo_nombre?: string | null;
  tipo_color?: string | null;
  centro_costo_label?: string | null;
  convocados: Convocado[];
  created_by?: { nombres?: string | null; apellidos?: string | null } | null;
}

export const COLOR_BASE = '#0F2A5C';

/** In the calendar: its own colour, or else that of its kind. */
export const colorDe = ({ color, tipo_color }: Pick<Reunion, 'color' | 'tipo_color'>): string => color || tipo_color || COLOR_BASE;
