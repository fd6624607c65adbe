import { idOf, recordOf, Ref } from '@core/names/references';
import { Opcion } from '@core/names/words';

/** A client that uses the Domus app: a residential complex or a company. */
export interface DomusEmpresa {
  _id: string;
  nombre: string;
  /** Also "mixta", of complexes with offices. */
  segmento?: string | null;
  direccion?: string | null;
  telefono?: string | null;
  logo_url?: string | null;
  /** The site that stands for its city. */
  un_id?: Ref<{ _id: string; nombre?: string | null; ciudad_centro_trabajo?: string | null }>;
  config?: { colores?: { primary?: string | null } | null } | null;
  distribuciones?: string[] | null;
  activa?: boolean | null;
  users_count?: number | null;
  offices_count?: number | null;
}

/** What things are called in a residential complex, and in a company. */
export interface Palabras {
  unidades: string;
  unidadSingular: string;
  empleadoLabel: string;
  recepcionLabel: string;
  ejemploUnidad: string;
  conjunto: string;
  copropiedad: string;
}

const PALABRAS_PH: Palabras = {
  unidades: 'Unidades',
  unidadSingular: 'Unidad',
  empleadoLabel: 'Residente',
  recepcionLabel: 'Portería',
  ejemploUnidad: 'T5B 550',
  conjunto: 'conjunto',
  copropiedad: 'copropiedad',
};
const PALABRAS_EMPRESA: Palabras = {
  unidades: 'Oficinas',
  unidadSingular: 'Oficina',
  empleadoLabel: 'Empleado',
  recepcionLabel: 'Recepción',
  ejemploUnidad: 'Oficina 305',
  conjunto: 'empresa',
  copropiedad: 'empresa',
};

type ConSegmento = Pick<DomusEmpresa, 'segmento'> | null | undefined;

export const esPh = (empresa: ConSegmento): boolean => empresa?.segmento === 'UR';
export const palabrasDe = (empresa: ConSegmento): Palabras => (esPh(empresa) ? PALABRAS_PH : PALABRAS_EMPRESA);
export const tipoEmpresa = (empresa: ConSegmento): string => (esPh(empresa) ? 'Propiedad Horizontal' : 'Empresa');

/** Only a stored "no" switches it off. */
export const estaActiva = ({ activa }: Pick<DomusEmpresa, 'activa'>): boolean => activa !== false;

/** The city of its seat, or else what the site is called. */
export function unLabel({ un_id }: DomusEmpresa): string {
  const unidad = recordOf(un_id);
  return (unidad?.ciudad_centro_trabajo?.trim() || unidad?.nombre?.trim()) ?? '';
}

export const SEGMENTOS: readonly Opcion[] = [
  { label: 'Propiedad Horizontal', value: 'UR' },
  { label: 'Empresa', value: 'empresas' },
];

const DISTRIB_DEFAULTS_UR = ['Apartamento', 'Casa', 'Local'];
const DISTRIB_DEFAULTS_EMP = ['Oficina', 'Espacio'];

export function defaultsFor(segmento: string | null | undefined): string[] {
  if (segmento === 'empresas') return [...DISTRIB_DEFAULTS_EMP];
  return segmento === 'mixta' ? [...DISTRIB_DEFAULTS_UR, ...DISTRIB_DEFAULTS_EMP] : [...DISTRIB_DEFAULTS_UR];
}

/** "  sala   de juntas" → "Sala de juntas" */
export function capitalize(text: string): string {
  const plain = text.trim().replace(/\s+/g, ' ');
  return plain.charAt(0).toUpperCase() + plain.slice(1);
}

/** Each kind of unit once, whatever its capitals; the first one stays. */
export function normalizeDistribuciones(entries: readonly string[]): string[] {
  const named = entries.map(capitalize).filter(Boolean);
  return named.filter((entry, index) => named.findIndex((other) => other.toLowerCase() === entry.toLowerCase()) === index);
}

/** What the field offers: the usual kinds that aren't chosen yet, and first of all what was typed. */
export function sugerirDistribucion(typed: string, segmento: string | null | undefined, chosen: readonly string[]): string[] {
  const text = capitalize(typed);
  const is = (list: readonly string[], entry: string): boolean => list.some((other) => other.toLowerCase() === entry.toLowerCase());
  const usual = defaultsFor(segmento).filter((entry) => !is(chosen, entry) && entry.toLowerCase().includes(text.toLowerCase()));
  if (!text || is(chosen, text)) return usual;
  const same = usual.find((entry) => is([text], entry));
  return [same ?? text, ...usual.filter((entry) => entry !== same)];
}

/** One choice for each city: the first active site there stands for it. */
export function ciudadesDe(unidades: readonly { _id: string; ciudad_centro_trabajo?: string | null }[]): Opcion[] {
  const cities = new Map<string, string>();
  for (const { _id, ciudad_centro_trabajo } of unidades) {
    const city = ciudad_centro_trabajo?.trim();
    if (city && !cities.has(city)) cities.set(city, _id);
  }
  return [...cities].map(([label, value]) => ({ label, value })).sort((a, b) => a.label.localeCompare(b.label, 'es'));
}

/** The seat of an organisation stands for its city, whichever site does so otherwise. */
export function conSede(ciudades: readonly Opcion[], empresa: DomusEmpresa | null | undefined): Opcion[] {
  const sede = { label: empresa ? unLabel(empresa) : '', value: idOf(empresa?.un_id) ?? '' };
  if (!sede.label || ciudades.some(({ value }) => value === sede.value)) return [...ciudades];
  const place = ciudades.findIndex(({ label }) => label === sede.label);
  return place < 0 ? [...ciudades, sede] : ciudades.with(place, sede);
}

const COLOR_INICIAL = '#0F2A5C';

/** The general data as the dialog edits them. */
export interface DatosEmpresa {
  nombre: string;
  segmento: string | null;
  direccion: string;
  logo_url: string;
  un_id: string | null;
  color_primary: string;
  distribuciones: string[];
}

export function datosDe(empresa: Partial<DomusEmpresa> = { segmento: 'UR' }): DatosEmpresa {
  const segmento = empresa.segmento || 'UR';
  const distribuciones = normalizeDistribuciones(empresa.distribuciones ?? []);
  return {
    nombre: empresa.nombre ?? '',
    segmento,
    direccion: empresa.direccion ?? '',
    logo_url: empresa.logo_url ?? '',
    un_id: idOf(empresa.un_id),
    color_primary: empresa.config?.colores?.primary || COLOR_INICIAL,
    distribuciones: distribuciones.length ? distribuciones : defaultsFor(segmento),
  };
}

/** As it travels: what is blank stays at home, but for the list of kinds. */
export function cuerpoDe({ nombre, segmento, direccion, logo_url, un_id, color_primary, distribuciones }: DatosEmpresa): object {
  const optional = { direccion: direccion.trim(), logo_url: logo_url.trim(), un_id, color_primary: color_primary.trim() };
  return {
    nombre: nombre.trim(),
    segmento,
    ...Object.fromEntries(Object.entries(optional).filter(([, value]) => value)),
    distribuciones: normalizeDistribuciones(distribuciones),
  };
}
