import { Ref } from '@core/names/references';
import type { DefinicionEncuesta } from './definicion-encuesta';

interface UnidadEncuestada {
  _id: string;
  nombre?: string | null;
  tipo?: string | null;
}

interface Destinatario {
  nombre?: string | null;
  email?: string | null;
  telefono?: string | null;
}

/** A site gets its survey every few months. */
export interface EncuestaProgramada {
  _id: string;
  un_id: Ref<UnidadEncuestada>;
  definicion_id?: Ref<DefinicionEncuesta>;
  frecuencia_meses: number;
  proximo_envio?: string | null;
  ultimo_envio?: string | null;
  destinatario?: Destinatario | null;
  activa: boolean;
  /** Of the link by which the client answers. */
  token_actual?: string | null;
  created_at?: string | null;
}

const SEMANA_MS = 604_800_000;

/** To be sent within seven days; what is late counts, too. */
export const pendienteEnSemana = ({ activa, proximo_envio }: EncuestaProgramada, now = Date.now()): boolean =>
  activa && !!proximo_envio && Date.parse(proximo_envio) <= now + SEMANA_MS;
