/* Public guard contracts, as the backend has counted them. Days are calendar days. */

export interface ContratoPorVencer {
  entidad: string;
  /**
   * May be missing or null, as may k_prov; the market page's verEntidad and verCompetidor do
   * nothing when they get such a key.
   */
  k_ent?: string | null;
  departamento?: string | null;
  ciudad?: string | null;
  proveedor?: string | null;
  k_prov?: string | null;
  valor: number;
  fecha_fin?: string | null;
  url?: string | null;
}

export interface Competidor {
  proveedor: string;
  nit?: string | null;
  propio?: boolean;
  contratos: number;
  valor: number;
  entidades: number;
  ultimo?: string | null;
}

export interface EntidadMercado {
  entidad: string;
  nit?: string | null;
  departamento?: string | null;
  contratos: number;
  valor: number;
  ultimo_proveedor?: string | null;
  fin?: string | null;
}

export interface ResumenMercado {
  /**
   * The page takes 36 when this is missing.
   */
  meses?: number;
  /**
   * The page keeps this list only from an answer without a chosen department.
   */
  departamentos?: string[];
  /**
   * participacion_propia is already a percentage: 12 is shown as "12%". Null means unknown and
   * becomes a dash, while 0 stays a figure.
   */
  totales?: { contratos: number; valor: number; proveedores: number; participacion_propia?: number | null };
  /**
   * The page's figure of expiring contracts is the length of this list, so a shortened list would
   * lower the figure too.
   */
  por_vencer?: ContratoPorVencer[];
  vencer_dias?: number;
  competidores?: Competidor[];
  entidades?: EntidadMercado[];
}

/**
 * The yearly line that both cards share, for a contractor as well as for an entity.
 */
interface PorAnio {
  anio: number;
  contratos: number;
  valor: number;
}

export interface FichaCompetidor {
  nombre: string;
  nit?: string | null;
  propio?: boolean;
  totales: { contratos: number; valor: number; vigentes: number };
  participaciones?: { total: number; ganadas: number };
  frente_a_nosotros?: { procesos: number; gano_el: number; ganamos: number } | null;
  por_anio?: PorAnio[];
  por_departamento?: { departamento: string; contratos: number; valor: number }[];
  entidades?: { nit?: string | null; entidad: string; contratos: number; valor: number }[];
  vigentes?: { entidad: string; fecha_fin?: string | null; valor: number }[];
  /**
   * Counts shared processes instead of money, so the card shows "3 procesos" where other sections
   * have an amount.
   */
  habituales?: { nit?: string | null; proveedor: string; propio?: boolean; procesos: number }[];
  perdidas?: { _id: string; entidad?: string | null; nombre: string; adjudicatario?: string | null }[];
}

export interface FichaEntidad {
  nombre: string;
  nit?: string | null;
  departamento?: string | null;
  totales: { contratos: number; valor: number; contratistas: number };
  /**
   * Either level may be null; both cases end as a dash on the card, not as 0.
   */
  competencia?: { promedio?: number | null } | null;
  /**
   * k_prov makes the line lead to the contractor's card; without it the name is plain text. pronto
   * adds the "Por vencer" tag.
   */
  vigentes?: { k_prov?: string | null; proveedor?: string | null; fecha_fin?: string | null; pronto?: boolean; valor: number }[];
  contratistas?: { nit?: string | null; proveedor: string; propio?: boolean; contratos: number; valor: number }[];
  por_anio?: PorAnio[];
  modalidades?: { modalidad: string; contratos: number; valor: number }[];
  procesos?: {
    _id: string;
    nombre: string;
    modalidad?: string | null;
    fecha_publicacion?: string | null;
    /**
     * Null and 0 look alike on the card: the part about bidders is left out.
     */
    proponentes?: number | null;
    adjudicatario?: string | null;
    precio_base?: number | null;
  }[];
}
