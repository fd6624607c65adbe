/*
 * Describes a document as the server tells it and as the form edits it, with the texts for each
 * category and the way a file size is written. The stored shape allows gaps, while the form's
 * shape requires a value in each field but the category; DocumentacionPage converts from the first
 * to the second.
 */
import type { ArchivoConClave } from '@core/files/archivo-con-clave';

export type CategoriaDocumento = 'documentacion' | 'ficha_tecnica';

export interface DocumentoPublicado {
  _id: string;
  categoria: CategoriaDocumento;
  titulo: string;
  descripcion?: string | null;
  codigo?: string | null;
  version?: string | null;
  fecha?: string | null;
  paginas?: number | null;
  archivo?: ArchivoConClave | null;
  /** A picture of the first page. */
  portada?: ArchivoConClave | null;
}

/** What the form edits. The category is told once, when a document is published. */
export interface DatosDocumento {
  /**
   * Texts are never null in the form, since they are trimmed before they are sent.
   */
  titulo: string;
  descripcion: string;
  codigo: string;
  version: string;
  fecha: string | null;
  paginas: number | null;
  archivo: ArchivoConClave | null;
  portada: ArchivoConClave | null;
  categoria?: CategoriaDocumento;
}

interface Textos {
  titulo: string;
  subtitulo: string;
  vacio: string;
  publicar: string;
}

/**
 * Typed as a Record over the categories, so that adding a category without its texts doesn't
 * compile.
 */
export const CATEGORIA_TEXTOS: Readonly<Record<CategoriaDocumento, Textos>> = {
  documentacion: {
    titulo: 'Documentación',
    subtitulo: 'Documentación técnica de la plataforma Marovia.',
    vacio: 'Todavía no hay documentos publicados',
    publicar: 'Publicar documento',
  },
  ficha_tecnica: {
    titulo: 'Fichas técnicas',
    subtitulo: 'Fichas técnicas de las soluciones de la plataforma, listas para entregar a clientes y entidades.',
    vacio: 'Todavía no hay fichas técnicas publicadas',
    publicar: 'Publicar ficha técnica',
  },
};

/** 2,5 MB */
export const mb = (bytes: number): string => `${(bytes / 1_048_576).toFixed(1).replace('.', ',')} MB`;
