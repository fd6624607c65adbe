import { Estado, estadoDe } from '@core/names/words';

export type EstadoFirma = 'pendiente' | 'firmado' | 'vencido' | 'anulado';

/** One of the PDFs of a request. */
export interface DocumentoFirma {
  _id: string;
  /** Key of the catalogue that the list brings along; "otro" for a file that somebody uploaded. */
  tipo: string;
  nombre: string;
  /** As it was sent. */
  url: string;
  /** The worker has opened it. */
  leido: boolean;
  firmado_url?: string | null;
  constancia_url?: string | null;
}

/** One sending of documents to one worker, who signs them on the phone. */
export interface SolicitudFirma {
  _id: string;
  empleado: string;
  cedula: string;
  correo?: string | null;
  documentos: DocumentoFirma[];
  created_at: string;
  creado_por: string;
  estado: EstadoFirma;
  /** When the current link stops working. */
  expira: string;
  firmado_at?: string | null;
  /** With it anybody can check the signature: XXXX-XXXX. */
  codigo: string;
}

/** What every sending and every renewed link answers. */
export interface ResultadoEnvioFirma {
  /** For the worker alone: whoever has it can sign. */
  enlace: string;
  codigo: string;
  correo_enviado: boolean;
  correo: string;
  avisos?: string[];
}

export interface ConfigFirma {
  /** As it stands in the certificates and on the pages for outsiders. */
  empresa?: string;
  nit?: string;
  /** Life of a link. */
  dias?: number | string;
  /** Life of a code. */
  minutos?: number | string;
}

/** A code that staff dictate to the worker in front of them. */
export interface CodigoPresencial {
  codigo: string;
  minutos: number;
}

export const ESTADOS_FIRMA = {
  pendiente: { label: 'Pendiente', severity: 'warn' },
  firmado: { label: 'Firmado', severity: 'success' },
  vencido: { label: 'Vencido', severity: 'danger' },
  anulado: { label: 'Anulado', severity: 'contrast' },
} as const satisfies Record<EstadoFirma, Estado>;

/** The tag says the state as it is stored; the capitals are the filter's. */
export const marcaFirma = (estado: string): Estado => ({ ...estadoDe(ESTADOS_FIRMA, estado), label: estado });

export const sePuedeReenviar = ({ estado }: Pick<SolicitudFirma, 'estado'>): boolean => estado === 'pendiente' || estado === 'vencido';

/** Where the link went, for those who sent a document from elsewhere: by mail, or what to do about it. */
export function destinoDelEnlace({ correo_enviado, correo, avisos = [] }: Partial<ResultadoEnvioFirma>, sinAvisos: string): string {
  return correo_enviado ? `Se envió el enlace a ${correo ?? ''}.` : avisos.join(' ') || sinAvisos;
}

/** The life of link and code as numbers, or nothing when one of them makes no sense. */
export function vigenciaDe({ dias, minutos }: ConfigFirma): { dias: number; minutos: number } | null {
  const typed = { dias: Number(dias), minutos: Number(minutos) };
  return Number.isInteger(typed.dias) && Number.isInteger(typed.minutos) && typed.dias >= 1 && typed.minutos >= 5 ? typed : null;
}
