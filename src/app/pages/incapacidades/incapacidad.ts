/** What proves a sick leave. */
export interface SoporteIncapacidad {
  url: string;
  nombre?: string | null;
  mime?: string | null;
  subido_por_nombre?: string | null;
  fecha?: string | null;
}

/** A sick leave of the absences, as far as its medical support is looked after. */
export interface Incapacidad {
  _id: string;
  employee_nombre?: string | null;
  employee_cedula?: string | null;
  cargo?: string | null;
  /** Calendar days. */
  fecha_inicio?: string | null;
  fecha_fin?: string | null;
  dias_calendario?: number | null;
  reportada_por?: string | null;
  created_at?: string | null;
  soporte_pendiente?: boolean | null;
  /* These only when one is opened. */
  subtipo?: string | null;
  estado?: string | null;
  descripcion?: string | null;
  adjuntos?: readonly SoporteIncapacidad[] | null;
}

export interface IncapacidadesKpis {
  pendientes?: number | null;
  vigentes?: number | null;
  este_mes?: number | null;
  total?: number | null;
}
