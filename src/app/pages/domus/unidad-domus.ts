import { Opcion } from '@core/names/words';
import { DomusEmpresa, esPh, palabrasDe } from './empresa-domus';

/** An apartment, house, shop or office to which people belong. */
export interface DomusOficina {
  _id: string;
  etiqueta?: string | null;
  /** Its name in older records. */
  numero?: string | null;
  tipo?: string | null;
  created_at?: string | null;
}

/** How many units an organisation may have, and how many people each. */
export interface DomusCupos {
  unidades?: { tope?: number; usadas?: number; disponibles?: number; lleno?: boolean };
  personas?: { tope_por_unidad?: number };
}

export const topeUnidades = (cupos: DomusCupos | null | undefined): number => cupos?.unidades?.tope ?? 500;
export const topePersonas = (cupos: DomusCupos | null | undefined): number => cupos?.personas?.tope_por_unidad ?? 10;

/** What people call it, or the empty text. */
export const etiquetaDe = (unidad: Pick<DomusOficina, 'etiqueta' | 'numero'> | null | undefined): string =>
  (unidad?.etiqueta || unidad?.numero) ?? '';

const TIPOS: Readonly<Record<string, string>> = {
  apartamento: 'Apartamento',
  casa: 'Casa',
  local: 'Local',
  oficina: 'Oficina',
  administracion: 'Administración',
  otro: 'Otro',
};

type De = Pick<DomusEmpresa, 'segmento'> | null | undefined;

export function tipoUnidadLabel(tipo: string | null | undefined, empresa: De): string {
  if (tipo === 'porteria') return palabrasDe(empresa).recepcionLabel;
  return (tipo && Object.hasOwn(TIPOS, tipo) ? TIPOS[tipo] : tipo) || '—';
}

/** The kinds that a new unit can have, the usual one first. */
export const tipoUnidadOptions = (empresa: De): Opcion[] =>
  (esPh(empresa) ? ['apartamento', 'casa', 'local', 'otro'] : ['oficina', 'local', 'otro']).map((value) => ({
    label: tipoUnidadLabel(value, empresa),
    value,
  }));

export const tipoInicial = (empresa: De): string => (esPh(empresa) ? 'apartamento' : 'oficina');

/** Units as the choices of a person's dialog. */
export const opcionesDeUnidades = (unidades: readonly DomusOficina[], empresa: De): Opcion[] =>
  unidades.map((unidad) => ({
    label: (etiquetaDe(unidad) || '—') + (unidad.tipo ? ` · ${tipoUnidadLabel(unidad.tipo, empresa)}` : ''),
    value: unidad._id,
  }));
