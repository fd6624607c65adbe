import { foldForMatch } from '@core/lists/word-filter';

export interface EstudioEmpleado {
  _id: string;
  /** One of `NIVELES_ESTUDIO`, "curso_peis", or typed text. */
  nivel?: string | null;
  institucion?: string | null;
  titulo?: string | null;
  fecha_inicio?: string | null;
  fecha_fin?: string | null;
  anio_inicio?: number | null;
  anio_fin?: number | null;
  en_curso?: boolean;
  archivos?: string[];
  /** The one attachment of older records. */
  anexo_url?: string | null;
}

/** What can be chosen; "curso_peis" comes only from the courses. */
export const NIVELES_ESTUDIO = {
  curso_otro: 'Curso',
  primaria: 'Primaria',
  bachiller: 'Bachiller',
  tecnico: 'Técnico',
  tecnologo: 'Tecnólogo',
  pregrado: 'Pregrado',
  posgrado: 'Posgrado',
  certificacion: 'Certificación',
  otro: 'Otro',
} as const;

/** A level that was typed as it is offered is that level. */
export function nivelEscrito(nivel: string | null | undefined): string | null | undefined {
  const typed = foldForMatch(nivel);
  return Object.entries(NIVELES_ESTUDIO).find(([, label]) => foldForMatch(label) === typed)?.[0] ?? nivel;
}

/** Such studies are listed with the courses. */
export const esCurso = ({ nivel }: Pick<EstudioEmpleado, 'nivel'>): boolean => nivel === 'curso_peis' || nivel === 'curso_otro';

/** Every supporting file of a study, the older single one last. */
export function studyArchivos({ archivos, anexo_url }: Pick<EstudioEmpleado, 'archivos' | 'anexo_url'>): string[] {
  const files = archivos ?? [];
  return anexo_url && !files.includes(anexo_url) ? [...files, anexo_url] : files;
}
