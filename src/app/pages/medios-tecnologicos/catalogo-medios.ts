/** A code that records carry, and what people read for it. */
export interface Codigo {
  code: string;
  label: string;
}

/** A kind of device within a system, such as a dome camera within the CCTV. */
export interface ElementoCatalogoMedios {
  _id: string;
  sistema: string;
  /** Unique within its system. */
  code: string;
  label: string;
  orden: number;
  /** An inactive one stays on the assets that have it, but is no longer offered. */
  activo: boolean;
  /** Came with the system: never deleted. */
  is_system: boolean;
}

/** Every code of the register with its label. No screen has a table of its own. */
export interface CatalogoMedios {
  sistemas: Codigo[];
  elementos: ElementoCatalogoMedios[];
  estados_equipo: Codigo[];
  estados_requerimiento: Codigo[];
  origenes: Codigo[];
  actividades: Codigo[];
  resultados: Codigo[];
  propiedades: Codigo[];
  doc_tipos: string[];
  reporte_tipos: Codigo[];
  reporte_causas: Codigo[];
}

/** The label of a code; one that the list doesn't know stands for itself. */
export function labelDe(lista: readonly Codigo[] | null | undefined, code: string | null | undefined): string {
  if (!code) return '—';
  return lista?.find((one) => one.code === code)?.label ?? code;
}

/** The code that a name proposes: "Cámara domo 360°" → camara_domo_360 */
export const codigoPropuesto = (nombre: string): string =>
  nombre
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^_|_$/g, '');

export const esCodigo = (code: string): boolean => /^[a-z0-9_]+$/.test(code);
