/** An entry of the person's own history, which the person also reads in the employees' portal. */
export interface EntradaHistorial {
  titulo: string;
  contenido: string;
  fecha?: string | null;
  autor_nombre?: string | null;
  archivos?: string[];
}

/** What the system recorded about the person; nobody edits it. */
export interface EventoHistorial {
  _id: string;
  tipo?: string | null;
  created_at: string;
  actor_nombre?: string | null;
  descripcion?: string | null;
}

/** A note of the personnel staff, which the person never sees. */
export interface ObservacionEmpleado {
  _id: string;
  texto: string;
  created_at: string;
  created_by_nombre?: string | null;
}

/** Newest first; entries without a date come last. */
export function historialOrdenado(historial: readonly EntradaHistorial[] | null | undefined): EntradaHistorial[] {
  const time = ({ fecha }: EntradaHistorial): number => (fecha && Date.parse(fecha)) || 0;
  return (historial ?? []).toSorted((a, b) => time(b) - time(a));
}
