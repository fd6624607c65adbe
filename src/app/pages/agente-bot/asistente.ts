import type { HorarioAtencion } from './configuracion/horario-atencion';

/** A member of the staff who attends conversations. */
export interface Agente {
  userId: string;
  nombre?: string | null;
  email?: string | null;
  estado?: string | null;
  /** Takes part when conversations are handed out. */
  atiendePublico?: boolean;
  /** Follows the company's hours; missing counts as yes. */
  heredaHorario?: boolean;
  /** Conversations in progress. */
  cargaActual?: number;
  horario?: HorarioAtencion | null;
}

/** A number that is connected to the assistant. */
export interface LineaWhatsapp {
  id: string;
  telefono?: { celularCompleto?: string | null } | null;
  /** "cloud" for the official interface, anything else for a line that was linked with a code. */
  tipo?: string;
  estado?: string;
  /** The assistant answers here, and in the line's groups. */
  iaActiva?: boolean;
  iaGruposActiva?: boolean;
}

export interface PlanAsistente {
  nombre?: string;
  caps?: {
    /** What the staff may send; none or an empty list means anything. */
    tiposMensajePermitidos?: string[];
    /** Lines linked with a code may answer in groups. */
    controlGrupos?: boolean;
  };
}

export interface EstadoAsistente {
  lineas?: LineaWhatsapp[];
  plan?: PlanAsistente;
}

export type RespuestaVoz = 'nunca' | 'si_hablan' | 'siempre';

/** The company's account. */
export interface EmpresaAsistente {
  nombreComercial?: string;
  contacto?: string;
  adminEmail?: string;
  adminUserId?: string;
  canal?: string;
  modoAsignacion?: 'automatica' | 'manual';
  textoAutoRespuestaTipoNoPermitido?: string;
  textoMediaNoInterpretable?: string;
  /** Missing counts as yes. */
  avisoMediaActivo?: boolean;
  minutosAvisoMedia?: number;
  respuestaVoz?: RespuestaVoz;
  vozAsistente?: string;
}
