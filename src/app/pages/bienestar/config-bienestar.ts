/** How the programme works; the backend and the employees' portal follow it. */
export interface ConfigBienestar {
  activo?: boolean;
  /** Workers may ask to be called. */
  hablar?: boolean;
  /** Workers are asked how they feel. */
  animo?: boolean;
  /** Hours within which whoever asked is called. */
  plazo_hablar?: number | null;
  /** The same for a follow-up that the office opened. */
  plazo_evento?: number | null;
  /** Days of the automatic follow-ups: "7, 30". */
  seguimientos?: string | null;
  /** Help lines, one a line: "Línea 106>106". */
  lineas?: string | null;
}

/** All seven fields travel, whatever the record lacked. */
export function cuerpoConfig(config: ConfigBienestar): Required<ConfigBienestar> {
  // Emptied, a field is null here; one that was never there is missing.
  const hours = (value: number | null | undefined): number | null => (value === undefined ? null : (value ?? 0));
  return {
    activo: !!config.activo,
    hablar: !!config.hablar,
    animo: !!config.animo,
    plazo_hablar: hours(config.plazo_hablar),
    plazo_evento: hours(config.plazo_evento),
    seguimientos: config.seguimientos ?? '',
    lineas: config.lineas ?? '',
  };
}
