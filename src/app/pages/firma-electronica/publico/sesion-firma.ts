import type { EstadoFirma } from '../solicitud-firma';

export interface DocumentoPorFirmar {
  id: string;
  nombre: string;
  url: string;
  leido: boolean;
  firmado_url?: string | null;
  constancia_url?: string | null;
}

/** What a worker finds behind the link. */
export interface SesionFirma {
  empresa: string;
  nit?: string | null;
  empleado: { nombre: string; cedula: string; cargo?: string | null };
  estado: EstadoFirma;
  firmado_at?: string | null;
  codigo_verificacion: string;
  correo?: string | null;
  /** The worker may ask for the code by mail. */
  codigo_por_correo: boolean;
  documentos: DocumentoPorFirmar[];
}

/** What anybody learns who has the code of a signature. */
export interface ValidacionFirma {
  valido?: boolean;
  estado?: string;
  empresa?: string;
  nit?: string | null;
  firmante?: string;
  cedula?: string;
  firmado_at?: string | null;
  metodo?: string | null;
  documentos?: {
    nombre: string;
    version?: string | null;
    /** SHA-256 of the signed file, and of the one that was sent. */
    huella_firmado?: string | null;
    huella_original?: string | null;
    /** The latter, as older requests have it. */
    huella?: string | null;
  }[];
}

/** A code as it stands in its field: a blank that was pasted along would push out its last sign. */
export const codigoEscrito = (typed: string, length: number): string => typed.replace(/\s/g, '').slice(0, length);

export interface PorFirmar {
  documentos: readonly Pick<DocumentoPorFirmar, 'id' | 'leido'>[];
  /** Those that were opened, though nobody could be told. */
  sinRegistrar: ReadonlySet<string>;
  /** Moves of the pen. */
  movidas: number;
  codigo: string;
  acepta: boolean;
}

/** A signature takes more than this. */
const POCAS_MOVIDAS = 15;

/** The first thing that keeps the documents from being signed. */
export function faltaParaFirmar({ documentos, sinRegistrar, movidas, codigo, acepta }: PorFirmar): string {
  const sinLeer = documentos.filter(({ leido }) => !leido);
  if (sinLeer.some(({ id }) => sinRegistrar.has(id))) {
    return 'No pudimos registrar la lectura de uno de los documentos. Ábralo de nuevo antes de firmar.';
  }
  if (sinLeer.length) return 'Primero abra y lea todos los documentos.';
  if (movidas < POCAS_MOVIDAS) return 'Dibuje su firma en el recuadro.';
  if (!/^[0-9]{6}$/.test(codigo.trim())) return 'Escriba el código de 6 dígitos.';
  return acepta ? '' : 'Marque la casilla para aceptar y firmar.';
}
