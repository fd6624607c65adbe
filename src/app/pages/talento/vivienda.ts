/** Where an employee lives, as far as the map knows. */
export interface UbicacionVivienda {
  employee_id: string;
  nombre: string;
  cedula: string;
  /** As it was recorded, with its city. */
  direccion?: string | null;
  lat?: number | null;
  lng?: number | null;
  /** The address that the map found. */
  ubicada?: string | null;
  precision?: string | null;
  /** "manual" when somebody typed the coordinates. */
  fuente?: string | null;
}

export interface CercaDeUnPuesto {
  puesto: { nombre: string; direccion?: string };
  items: { nombre: string; cargo?: string; direccion?: string; km: number; celular?: string; en_este?: boolean }[];
}

export interface AsignadoLejos {
  nombre: string;
  cargo?: string;
  puesto?: string;
  km: number;
}

export const estaUbicada = ({ lat }: UbicacionVivienda): boolean => lat !== null && lat !== undefined;

/** Worse matches than this lie somewhere else. */
export const RELEVANCIA_MINIMA = 0.6;
