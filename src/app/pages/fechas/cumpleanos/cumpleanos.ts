export interface Cumpleanos {
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
  cargo?: string | null;
  centro_costo?: string | null;
  /** A calendar day. */
  fecha_nacimiento?: string | null;
  foto_url?: string | null;
}
