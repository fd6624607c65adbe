/** From one time of day to a later one, as HH:MM. */
export interface RangoHorario {
  desde: string;
  hasta: string;
}

export interface DiaHorario {
  /** 0 is Sunday. */
  dia: number;
  activo: boolean;
  /** Without any, an active day is attended from midnight to midnight. */
  franjas: RangoHorario[];
  /** Hours without attention within the day. */
  pausas: RangoHorario[];
}

/** A week of attention: the company's, or an agent's own. */
export interface HorarioAtencion {
  timezone?: string;
  dias?: DiaHorario[];
}
