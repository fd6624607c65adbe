import type { PuntoControl } from './servicio-escolta';

/** A way that is escorted again and again. */
export interface RutaEscolta {
  _id: string;
  nombre: string;
  /** Typed freely. */
  cliente?: string | null;
  origen?: string | null;
  destino?: string | null;
  puntos?: PuntoControl[];
}
