export interface PreguntaPublica {
  /** By this the answer is known, wherever the question stands. */
  i: number;
  texto: string;
  opciones: string[];
}

/** A test as whoever takes it sees it: without the right answers, and without its questions before the clock runs. */
export interface PruebaPublica {
  prueba: string;
  /** Who takes it. */
  nombre: string;
  total: number;
  minutos: number;
  instrucciones?: string | null;
  iniciada: boolean;
  terminada: boolean;
  /** Seconds left, while it runs. */
  restante_s?: number;
  preguntas: PreguntaPublica[];
}

/** Position of the chosen option, by the question's `i`. */
export type RespuestasPrueba = Readonly<Record<string, number>>;

/** 65 → 1:05 */
export function relojDe(segundos: number): string {
  const left = Math.max(0, segundos);
  return `${Math.floor(left / 60)}:${String(left % 60).padStart(2, '0')}`;
}

/** What the tab has kept of the answers; nothing readable counts as none. */
export function respuestasGuardadas(texto: string | null): RespuestasPrueba {
  try {
    const kept = JSON.parse(texto ?? '') as unknown;
    if (typeof kept !== 'object' || kept === null) return {};
    return Object.fromEntries(Object.entries(kept).filter((entry): entry is [string, number] => Number.isInteger(entry[1])));
  } catch {
    return {};
  }
}
