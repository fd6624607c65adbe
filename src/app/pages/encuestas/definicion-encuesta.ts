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

/**
 * New questions give way to those that a colleague has stored meanwhile under the same identifier, and to removed
 * ones that clients have `answered`.
 */
export function conIdsLibres(
  preguntas: readonly PreguntaEncuesta[],
  before: readonly PreguntaEncuesta[],
  stored: readonly PreguntaEncuesta[],
  answered: readonly string[] = [],
): PreguntaEncuesta[] {
  const has = (list: readonly PreguntaEncuesta[], id: string): boolean => list.some((one) => one.id === id);
  const taken = [...[...preguntas, ...before, ...stored].map(({ id }) => id), ...answered];
  return preguntas.map((pregunta) => {
    if (has(before, pregunta.id) || !(has(stored, pregunta.id) || answered.includes(pregunta.id))) return pregunta;
    const id = idLibre(preguntas, taken);
    taken.push(id);
    return { ...pregunta, id };
  });
}
