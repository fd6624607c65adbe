export interface EscalaResultado {
  /** The score from which on it applies. */
  desde?: number | null;
  txt: string;
}

/** What the backend reckons with. */
export interface ConfigTalento {
  dotacion_tope_smmlv?: number | null;
  dotacion_meses_minimos?: number | null;
  dotacion_avisar_dias?: number | null;
  correo_rrhh?: string | null;
  escala?: EscalaResultado[];
}
