import { numberIn } from '@core/names/words';
/** Whether, and for how much, a closed window can be opened again with an approved template. */
export interface ReglasRecuperacion {
  activa?: boolean;
  /** Attempts for each person. */
  tope?: number;
  precio?: number;
  moneda?: string;
  plantilla?: { texto?: string };
}

/** What sending the template answers. */
export interface Recuperado {
  /** WhatsApp has put the template into another category, at another price. */
  categoriaCambiada?: boolean;
  /** Attempts left with this person. */
  restantes?: number;
}

export const puedeRecuperar = (reglas: ReglasRecuperacion | null | undefined): boolean => reglas?.activa === true && (reglas.tope ?? 0) > 0;

/** "350 COP", or nothing. */
export const precioDe = ({ precio, moneda }: ReglasRecuperacion): string =>
  precio ? `${precio.toLocaleString('es-CO')} ${moneda || 'COP'}` : '';

/** What is left with this person, after a template has gone out. */
export function restantesDe(recuperado: Recuperado): string {
  const restantes = numberIn(recuperado.restantes);
  if (restantes === null) return 'Si la persona responde, se abren otras 24 horas.';
  if (restantes === 0) return 'Fue el último intento con esta persona.';
  return restantes === 1 ? 'Queda 1 intento más con esta persona.' : `Quedan ${restantes} intentos más con esta persona.`;
}
