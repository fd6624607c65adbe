/** A printed code that guards scan at a site or one of its checkpoints. */
export interface CodigoQr {
  _id: string;
  un_id: string;
  /** Older rows say "ronda" for a checkpoint. */
  tipo: 'un' | 'punto' | 'ronda';
  /** The checkpoint's name. */
  nombre_ronda?: string | null;
  /** 2 is the secure format. */
  version: number;
  key_id?: string | number | null;
  /** What the code holds; only the backend can read it. */
  cipher_text: string;
  created_at: string;
  ultimo_uso?: string | null;
}

/** What the backend read in a code. */
export interface ResultadoDecodificacionQr {
  version: number;
  /** It stands in the company's list of codes. */
  registered: boolean;
  payload?: { un_id?: string; tipo?: string; nombre_ronda?: string; ts?: string };
}

export const TIPOS_QR = { un: 'UN', punto: 'Punto de ronda' } as const;

export const tipoQrLabel = ({ tipo }: Pick<CodigoQr, 'tipo'>): string => (tipo === 'un' ? TIPOS_QR.un : TIPOS_QR.punto);
