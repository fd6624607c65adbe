export const MODOS_IVA = {
  aiu: 'Sobre el AIU (vigilancia)',
  pleno: 'Sobre todo el valor',
  ninguno: 'Sin IVA',
} as const;

export type ModoIva = keyof typeof MODOS_IVA;

/** How documents are numbered, taxed and printed. */
export interface ConfiguracionFacturacion {
  /** "Cuenta de cobro", "Factura". */
  tipo?: string | null;
  prefijo?: string | null;
  /** The next number. */
  consecutivo: number;
  /** Days to pay, for clients without a term of their own. */
  dias: number;
  modo: ModoIva;
  /** Per cent. */
  iva: number;
  /** The part of the value on which IVA is paid in the mode `aiu`, per cent. */
  aiu: number;
  empresa?: { nombre?: string | null; nit?: string | null; telefono?: string | null; correo?: string | null } | null;
  pie?: string | null;
  resolucion?: string | null;
}
