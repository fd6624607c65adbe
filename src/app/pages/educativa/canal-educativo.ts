import type { Convenio } from '@company/institucion-educativa';

/** What is done with the data of those who report. While it isn't published, no school's channel opens. */
export interface PoliticaDatos {
  version: string;
  titulo: string;
  texto: string;
  publicada: boolean;
  actualizada_at?: string | null;
}

export type MotivoCierre = 'sin_convenio' | 'sin_politica';

/** How a school's reporting channel stands. */
export interface EstadoCanal {
  nombre?: string;
  convenio?: Convenio | null;
  abierto: boolean;
  motivos?: MotivoCierre[] | null;
  /** What the school spreads among its community. */
  url?: string;
  reportes?: number;
  reportes_abiertos?: number;
}
