import { readPlace } from '@core/maps/read-place';
import type { PuntoControl } from '@pages/escoltas/servicio-escolta';
import { isRecord, textOf } from '../../core/records';

/**
 * A control point as it was typed: "Peaje | 3.76, -76.66", a bare name, or a link of a map service. A link is read as
 * text and never opened; one that holds no place stays as it is.
 */
export function leerPunto(line: string, number: number): PuntoControl {
  const text = line.trim();
  if (/^https?:\/\//i.test(text)) {
    const place = readPlace(text);
    const nombre = /\/place\/([^/@]+)/.exec(text)?.[1] ?? `Punto ${number}`;
    return place ? { nombre: decoded(nombre), ...place } : { nombre: text };
  }
  const [, nombre = '', coordinates = ''] = /^(.*?)\s*\|\s*(.*)$/.exec(text) ?? [];
  const place = readPlace(coordinates);
  return place ? { nombre: nombre || `Punto ${number}`, ...place } : { nombre: text };
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text.replaceAll('+', ' ')).trim();
  } catch {
    return text;
  }
}

export const leerPuntos = (value: unknown): PuntoControl[] =>
  (Array.isArray(value) ? value : [])
    .map((item: unknown, index) => leerPunto(isRecord(item) ? textOf(item['nombre']) : textOf(item), index + 1))
    .filter(({ nombre }) => nombre);
