/*
 * Describes the loosely filled data of the portal and reduces it to single texts and numbers for
 * display. The types allow for missing and null values, so the functions go through the
 * alternatives with `||`, which also passes over empty texts and 0. They change nothing and fall
 * back to an empty text, a general word or a count of 0 instead of throwing.
 */
import type { Parentesco } from '@company/catalogos';
import type { Genero } from '@company/empleado';
import { recordOf, Ref } from '@core/names/references';
import { TIPOS_REFERENCIA, TipoReferencia } from '@pages/empleados/referencia-empleado';

/* What candidates write about themselves in the portal. Everything may be missing, and some of it comes in two ways. */

/** A file: its address, or a record in which the address stands. */
export type ArchivoPortal = string | { url?: string | null; href?: string | null; file_url?: string | null };

/**
 * One shape for the spouse, the children and the other relatives. The kinship is either a
 * reference to the catalogue or typed text, which `parentescoDe` settles.
 */
export interface FamiliarCandidato {
  nombre?: string | null;
  nombres?: string | null;
  parentesco_id?: Ref<Parentesco>;
  parentesco?: string | null;
  genero?: Genero | null;
  fecha_nacimiento?: string | null;
  edad?: number | null;
  ocupacion?: string | null;
  telefono?: string | null;
}

/**
 * The files may come under `archivos` or `documentos`, so a reader has to consider both lists.
 */
export interface EstudioCandidato {
  titulo?: string | null;
  nivel?: string | null;
  institucion?: string | null;
  fecha_inicio?: string | null;
  fecha_fin?: string | null;
  estado?: string | null;
  archivos?: ArchivoPortal[];
  documentos?: ArchivoPortal[];
}

export interface TrabajoCandidato {
  cargo?: string | null;
  posicion?: string | null;
  empresa?: string | null;
  fecha_inicio?: string | null;
  fecha_fin?: string | null;
  salario?: number | null;
  descripcion?: string | null;
  archivos?: ArchivoPortal[];
}

export interface ReferenciaCandidato {
  nombre?: string | null;
  tipo?: TipoReferencia | null;
  celular?: string | null;
  telefono?: string | null;
  empresa?: string | null;
  cargo?: string | null;
  relacion?: string | null;
  parentesco_id?: Ref<Parentesco>;
  parentesco?: string | null;
  anios_conocido?: number | null;
}

/**
 * Has the same three address fields as the record form of `ArchivoPortal`, so `urlOf` accepts it
 * as it is.
 */
export interface DocumentoConDatos {
  tipo?: string | null;
  slug?: string | null;
  nombre?: string | null;
  created_at?: string | null;
  size?: number | null;
  url?: string | null;
  href?: string | null;
  file_url?: string | null;
}
export type DocumentoCandidato = string | DocumentoConDatos;

/**
 * The parts can be missing independently of one another. In `hijos` the number and the list are
 * separate entries that needn't agree; `cantidadDeHijos` prefers the number.
 */
export interface DatosDelPortal {
  contacto_emergencia?: { nombre?: string | null; parentesco?: string | null; telefono?: string | null } | null;
  conyuge?: (FamiliarCandidato & { tiene?: boolean }) | null;
  hijos?: { tiene?: boolean; cantidad?: number | null; lista?: FamiliarCandidato[] } | null;
  family?: FamiliarCandidato[];
  studies?: EstudioCandidato[];
  work_history?: TrabajoCandidato[];
  references?: ReferenciaCandidato[];
  documentos?: DocumentoCandidato[];
  seguridad_social?: { eps?: string | null; fondo_pension?: string | null; fondo_cesantias?: string | null } | null;
}

/** The address of a file, or the empty text. */
export function urlOf(archivo: ArchivoPortal | null | undefined): string {
  if (typeof archivo === 'string') return archivo;
  // The first address that isn't empty wins: `{ url: '', href: '/a.pdf' }` gives '/a.pdf'. With
  // `??` the empty `url` would win instead.
  return archivo?.url || archivo?.href || archivo?.file_url || '';
}

const DOCUMENTO_LABELS: Readonly<Record<string, string>> = {
  copia_cedula: 'Copia de cédula',
  antecedentes_judiciales: 'Antecedentes judiciales',
  procuraduria: 'Procuraduría',
  contraloria: 'Contraloría',
  hoja_vida: 'Hoja de vida',
  foto_selfie: 'Foto selfie',
};

/** What a document is called. */
export function docHumano(documento: DocumentoCandidato | null | undefined): string {
  // A bare text is only the address of a file and says nothing of its kind.
  if (!documento || typeof documento === 'string') return 'Documento';
  const tipo = documento.tipo || documento.slug || '';
  // Here the kind tells nothing, so the document's own name comes first.
  if (tipo === 'otro') return documento.nombre || 'Otro documento';
  // `Object.hasOwn` keeps a kind such as 'constructor' from finding something inherited. After the
  // label come the document's own name, the raw kind and at last 'Documento'; an unlisted 'rut'
  // without a name is shown as 'rut'.
  return (Object.hasOwn(DOCUMENTO_LABELS, tipo) && DOCUMENTO_LABELS[tipo]) || documento.nombre || tipo || 'Documento';
}

/** 1536 → "1.5 KB" */
export function humanSize(bytes: number | null | undefined): string {
  // Covers a size of 0 as well as a missing one: neither is shown.
  if (!bytes || bytes < 0) return '';
  if (bytes < 1024) return `${bytes} B`;
  // The units step by 1024: 5242880 bytes are 5 × 1024², hence "5.0 MB".
  return bytes < 1024 ** 2 ? `${(bytes / 1024).toFixed(1)} KB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}

/** A reference without a kind is a personal one. */
export const tipoDeReferencia = ({ tipo }: ReferenciaCandidato): string => {
  // An empty kind counts as missing too, and one that isn't in `TIPOS_REFERENCIA` is shown as it
  // came.
  const kind = tipo || 'personal';
  return Object.hasOwn(TIPOS_REFERENCIA, kind) ? TIPOS_REFERENCIA[kind] : kind;
};

/** How somebody is related: the catalogue's word, or as it was typed. */
export const parentescoDe = ({ parentesco_id, parentesco }: Pick<FamiliarCandidato, 'parentesco_id' | 'parentesco'>): string =>
  recordOf(parentesco_id)?.nombre || parentesco || '';

/** How many children: as they were counted, or else listed. */
export const cantidadDeHijos = ({ cantidad, lista }: NonNullable<DatosDelPortal['hijos']>): number => cantidad || (lista?.length ?? 0);
