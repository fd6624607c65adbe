/** A questionnaire. */
export interface DefinicionEncuesta {
  _id: string;
  nombre: string;
  version: number;
  activa: boolean;
  preguntas?: PreguntaEncuesta[];
  created_at?: string | null;
}

export interface PreguntaEncuesta {
  /** By which the answers know it: never given to another question of the same questionnaire. */
  id: string;
  texto: string;
  tipo: TipoPregunta;
  /** In per cent. */
  peso?: number | null;
  obligatoria?: boolean;
  /** The choices of `opciones` and `multi`. */
  opciones?: string[];
}

export const TIPOS_PREGUNTA = {
  rating: 'Rating 1-5',
  si_no: 'Si / No',
  opciones: 'Opciones',
  texto: 'Texto libre',
  multi: 'Selección múltiple',
} as const;
export type TipoPregunta = keyof typeof TIPOS_PREGUNTA;

/** "q" and the next number, or the next one after it that nothing else has: old answers would stand under a new question. */
export function idLibre(preguntas: readonly PreguntaEncuesta[], taken: Iterable<string> = []): string {
  const used = new Set([...taken, ...preguntas.map(({ id }) => id)]);
  let number = preguntas.length + 1;
  while (used.has(`q${number}`)) number++;
  return `q${number}`;
}

export const nuevaPregunta = (id: string): PreguntaEncuesta => ({ id, texto: '', tipo: 'rating', peso: 10, obligatoria: true });
