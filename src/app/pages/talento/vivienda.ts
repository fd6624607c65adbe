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

const PAR = /(-?\d+(?:\.\d+)?)\s*,\s*(-?\d+(?:\.\d+)?)/;

/** The first pair of coordinates in a text. In "4,65, -74,10" the commas are decimal ones, and no two of its numbers are meant. */
export function leerCoordenadas(texto: string): { lat: number; lng: number } | null {
  const found = PAR.exec(texto);
  if (!found) return null;
  const sonEnteros = !found[0].includes('.');
  if (sonEnteros && /^\s*,?\s*-?\d/.test(texto.slice(found.index + found[0].length))) return null;
  return { lat: Number(found[1]), lng: Number(found[2]) };
}
