/** An employment letter that was issued, and can be verified by its code. */
export interface CartaLaboral {
  _id: string;
  dirigida_a?: string | null;
  fecha?: string | null;
  created_at?: string;
  codigo_validacion?: string | null;
  validaciones_count?: number;
  pdf_url?: string | null;
}
