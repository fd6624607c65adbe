import { Opcion } from '@core/names/words';
import type { FaltaImputada, Gravedad } from './proceso-disciplinario';

/** A provision of the internal work rules that can be charged. */
export interface NormaRit {
  _id?: string;
  /** Can't be changed once it is stored. */
  codigo?: string;
  tipo: string;
  gravedad: Gravedad;
  texto?: string;
  /** For the first, the second and the third time. */
  sanciones?: string[];
  activo: boolean;
  articulo?: string | null;
}

/** A rule as it is edited: each sanction has a field of its own. */
export interface NormaEditada extends NormaRit {
  s1?: string;
  s2?: string;
  s3?: string;
}

/** What documents and terms of the processes are made with. */
export interface ConfigDisciplinario {
  empresa?: string;
  representante?: string;
  ciudad?: string;
  dias_descargos?: string | number;
  dias_recurso?: string | number;
  dias_inmediatez?: string | number;
}

export const normaVacia = (): NormaEditada => ({ tipo: 'prohibicion', gravedad: 'grave', activo: true });

export function normaEditada(norma: NormaRit): NormaEditada {
  const [s1 = '', s2 = '', s3 = ''] = norma.sanciones ?? [];
  return { ...norma, s1, s2, s3 };
}

/** Blank sanctions are dropped: what comes after them moves up. */
export const normaEnviada = (norma: NormaEditada): NormaEditada => ({
  ...norma,
  sanciones: [norma.s1, norma.s2, norma.s3].filter((sancion): sancion is string => !!sancion?.trim()),
});

/** Only rules in force can be charged. */
export const normasImputables = (normas: readonly NormaRit[]): Opcion[] =>
  normas
    .filter(({ activo }) => activo)
    .map(({ codigo, texto }) => ({ value: codigo ?? '', label: `${codigo ?? ''} · ${(texto ?? '').slice(0, 70)}` }));

/** A charge takes article and gravity of its rule, and its text where nothing was written yet. */
export function imputar(falta: FaltaImputada, normas: readonly NormaRit[]): void {
  const norma = normas.find(({ codigo }) => !!codigo && codigo === falta.codigo);
  if (!norma) return;
  falta.norma = norma.articulo ?? null;
  falta.gravedad = norma.gravedad;
  falta.descripcion ||= norma.texto ?? '';
}
