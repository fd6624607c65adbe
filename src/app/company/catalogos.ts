import { unaccented } from '@core/lists/word-filter';
import { alphabetically } from '@core/names/alphabet';
import { recordOf, Ref } from '@core/names/references';
import type { Opcion } from '@core/names/words';

/* The reference lists that administrators keep and every area offers as choices. */

interface Entrada {
  _id: string;
  nombre: string;
  /** A missing value counts as active. */
  activo?: boolean;
}

/** Two entries with the same one would be taken for each other. Punctuation counts: "Guarda-Escolta" isn't "Guarda Escolta". */
export const nombreComparable = (nombre: string | null | undefined): string => unaccented(nombre);

export const esColor = (color: string): boolean => /^#[0-9a-f]{6}$/i.test(color);

export interface Cargo extends Entrada {
  /** Who has this job may receive and hand over weapons. */
  maneja_armamento?: boolean;
}

export interface Ciudad {
  _id: string;
  municipio: string;
  departamento: string;
}

/** A city in which people are employed; its label is "Cali - Valle del Cauca". */
export interface CentroCosto {
  _id: string;
  ciudad_id?: Ref<Ciudad>;
  label: string;
  activo?: boolean;
}

/** "peis" is the regulated programme, "otro" everything else. */
export type TipoCurso = 'peis' | 'otro';

export interface Curso extends Entrada {
  tipo?: TipoCurso;
  descripcion?: string | null;
  /** Months that a passed course stays valid. */
  vigencia_meses?: number | null;
  normativa?: string | null;
}

export interface TipoUnidadNegocio extends Entrada {
  /** What units store; given by the backend, never changed. */
  slug: string;
  descripcion?: string | null;
  icono?: string | null;
  orden?: number;
}

export type TipoDocumento = Entrada;

export interface Parentesco extends Entrada {
  slug?: string;
}

export interface TipoIntendencia extends Entrada {
  orden?: number;
}

export interface TipoEvento extends Entrada {
  color?: string | null;
  icono?: string | null;
  orden?: number;
}

export type TipoEntidadSS = 'eps' | 'arl' | 'afp' | 'cesantias' | 'caja';

export const TIPOS_ENTIDAD_SS = {
  eps: 'EPS',
  arl: 'ARL',
  afp: 'Fondo de pensiones (AFP)',
  cesantias: 'Cesantías',
  caja: 'Caja de compensación',
} as const satisfies Record<TipoEntidadSS, string>;

/** Employees keep the name of their entity, not a reference: it outlives the entry. */
export interface EntidadSeguridadSocial extends Entrada {
  tipo: TipoEntidadSS;
  nit?: string | null;
}

export type CategoriaDotacion = 'uniforme' | 'calzado' | 'epp' | 'equipo' | 'documento' | 'otro';

export const CATEGORIAS_DOTACION = {
  uniforme: 'Uniforme',
  calzado: 'Calzado',
  epp: 'Protección personal (EPP)',
  equipo: 'Equipo',
  documento: 'Documento',
  otro: 'Otro',
} as const satisfies Record<CategoriaDotacion, string>;

/** The fields of an employee that hold a size. */
export type CampoTalla = 'talla_camisa' | 'talla_pantalon' | 'talla_calzado';

export const TALLAS_DOTACION = {
  '': 'No lleva talla',
  talla_camisa: 'Talla de camisa',
  talla_pantalon: 'Talla de pantalón',
  talla_calzado: 'Talla de calzado',
} as const satisfies Record<CampoTalla | '', string>;

export interface ElementoDotacion extends Entrada {
  /** A missing category counts as "otro". */
  categoria?: CategoriaDotacion;
  /** Where the employee's size for this element stands; empty when it takes none. */
  talla_campo?: CampoTalla | '';
  /** Months until it must be replaced; 0 = no control. */
  vida_util_meses?: number;
  orden?: number;
}

/** "Cali, Valle del Cauca"; empty when only the identifier came. */
export function ciudadLabel(ciudad: Ref<Ciudad>, separator = ', '): string {
  const record = recordOf(ciudad);
  return record ? [record.municipio, record.departamento].filter(Boolean).join(separator) : '';
}

/** The active entries as the choices of a filter, by their names. */
export function opcionesActivas<Item extends { _id: string; activo?: boolean }>(
  items: readonly Item[],
  nameOf: (item: Item) => string,
): Opcion[] {
  return items
    .filter(({ activo }) => activo !== false)
    .map((item) => ({ label: nameOf(item), value: item._id }))
    .sort((a, b) => alphabetically(a.label, b.label));
}
