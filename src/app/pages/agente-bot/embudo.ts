export type TipoEtapa = 'entrada' | 'intermedio' | 'ganado' | 'perdido' | 'cerrado';

/** What moves conversations into a stage by itself. */
export type ReglaEtapa = 'arrancaIA' | 'atiendeIA' | 'disparaAsignacion' | 'silenciaIA';

export interface EtapaEmbudo {
  /** None before it was saved. */
  _id?: string;
  nombre: string;
  tipo: TipoEtapa;
  color?: string;
  orden?: number;
  /** Only the rules that are on. */
  reglas?: Partial<Record<ReglaEtapa, true>> | null;
}

export interface Embudo {
  id: string;
  nombre: string;
  esDefault?: boolean;
  estados?: EtapaEmbudo[];
}

/** How many conversations a stage holds, closed ones included. */
export interface ConteoEtapa {
  estadoId: string;
  estado?: string;
  tipo?: string;
  funnel?: string;
  conversaciones?: number;
}

/** Of a stage that has none. */
export const COLOR_ETAPA = '#64748B';
export const colorEtapa = ({ color }: EtapaEmbudo): string => color || COLOR_ETAPA;
/** As light as is needed to read what stands on it. */
export const fondoEtapa = (etapa: EtapaEmbudo): string => `color-mix(in srgb, ${colorEtapa(etapa)}, transparent 78%)`;

/** The one that the chat works with, and with which the board begins. */
export const embudoPrincipal = (embudos: readonly Embudo[]): Embudo | undefined => embudos.find(({ esDefault }) => esDefault) ?? embudos[0];
