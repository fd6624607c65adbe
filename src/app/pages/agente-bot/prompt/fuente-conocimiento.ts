import { Estado } from '@core/names/words';

/** Something that the assistant may quote: a text that was pasted, or a document. */
export interface FuenteConocimiento {
  id: string;
  /** "documento"; anything else is a text. */
  tipo?: string;
  titulo?: string | null;
  /** Documents may come without it. */
  contenido?: string | null;
  estadoIndexacion?: string;
  /** Why it could not be indexed. */
  codigoError?: string | null;
  chunksIndexados?: number;
  createdAt?: string;
}

/** What is sent for a new one. */
export type NuevaFuente = Pick<FuenteConocimiento, 'tipo' | 'titulo' | 'contenido'> & { mediaRef?: string };

const PENDIENTE: Estado = { label: 'Pendiente', severity: 'secondary' };
const INDEXACION: Readonly<Record<string, Estado>> = {
  indexado: { label: 'Indexado', severity: 'success' },
  error: { label: 'Con error', severity: 'danger' },
  indexando: { label: 'Indexando…', severity: 'info' },
};

export const indexacionDe = ({ estadoIndexacion = '' }: FuenteConocimiento): Estado => INDEXACION[estadoIndexacion] ?? PENDIENTE;

const MOTIVOS: Readonly<Record<string, string>> = {
  DOC_SIN_TEXTO: 'El documento no tiene texto (parece escaneado). Sin texto no hay nada que indexar.',
  DOC_PROTEGIDO: 'El PDF tiene contraseña.',
  DOC_CORRUPTO: 'El archivo está dañado.',
  DOC_FORMATO_NO_SOPORTADO: 'Ese formato no se puede indexar.',
  DOC_DEMASIADAS_PAGINAS: 'Pasa de 300 páginas.',
  DOC_DEMASIADO_GRANDE: 'Pasa de 20 MB.',
};

export const motivoError = ({ codigoError }: FuenteConocimiento): string => MOTIVOS[codigoError ?? ''] ?? 'No se pudo indexar.';

const LARGO_AVANCE = 220;

/** As much of the text as a closed row shows. */
export function avance({ contenido, tipo }: FuenteConocimiento): string {
  const texto = contenido?.replace(/\s+/g, ' ').trim() ?? '';
  if (!texto) return tipo === 'documento' ? 'Documento indexado' : 'Sin texto';
  return texto.length > LARGO_AVANCE ? `${texto.slice(0, LARGO_AVANCE)}…` : texto;
}
