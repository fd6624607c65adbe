import type { SeveridadCaso } from './caso-operacion';

/** The rules of the cases. What else the backend keeps among them goes back as it came. */
export interface ConfigOperacion {
  /** One text with its items joined by "|", as are the causes. */
  categorias?: string;
  causas?: string;
  /** Hours to close a case, by how serious it is. */
  plazo_horas?: Partial<Record<SeveridadCaso, number | null>>;
  auto_graves?: boolean;
  auto_incidencias?: boolean;
  avisar_vencidos?: boolean;
  /** Told of overdue cases that nobody is responsible for. */
  correo_central?: string | null;
}

/** "Hurto|Daño" as its items. */
export const itemsDe = (text: string | null | undefined): string[] =>
  (text ?? '')
    .split('|')
    .map((item) => item.trim())
    .filter(Boolean);
