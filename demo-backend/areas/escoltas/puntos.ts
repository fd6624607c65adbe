import { positionOf } from '@core/maps/coordinates';
import type { PuntoControl } from '@pages/escoltas/servicio-escolta';
import { isRecord, textOf } from '../../core/records';

const NUMBER = String.raw`(-?\d{1,3}(?:\.\d+)?)`;
/** Where the links of map services hold a place; the marked place itself comes before the middle of the picture. */
const EN_ENLACES = [`!3d${NUMBER}!4d${NUMBER}`, `[?&](?:q|query|ll|destination)=${NUMBER},\\s*${NUMBER}`, `@${NUMBER},${NUMBER}`].map(
  (pattern) => new RegExp(pattern),
);

const punto = (nombre: string, [, lat, lng]: readonly (string | undefined)[] = []): PuntoControl => {
  const position = positionOf({ lat, lng });
  return position ? { nombre, lat: position[1], lng: position[0] } : { nombre };
};

function decoded(text: string): string {
  try {
    return decodeURIComponent(text.replaceAll('+', ' '));
  } catch {
    return text;
  }
}

/**
 * A control point as it was typed: "Peaje | 3.76, -76.66", a bare name, or a link of a map service. A link is read as
 * text and never opened; one that holds no place stays as it is.
 */
export function leerPunto(line: string, number: number): PuntoControl {
  const text = line.trim();
  if (/^https?:\/\//i.test(text)) {
    const address = decoded(text);
    const found = EN_ENLACES.map((pattern) => pattern.exec(address)).find(Boolean);
    if (!found) return { nombre: text };
    return punto(/\/place\/([^/@]+)/.exec(address)?.[1]?.trim() ?? `Punto ${number}`, found);
  }
  const [, nombre = '', place = ''] = /^(.*?)\s*\|\s*(.*)$/.exec(text) ?? [];
  const pair = new RegExp(`^${NUMBER}\\s*,\\s*${NUMBER}$`).exec(place);
  return pair ? punto(nombre || `Punto ${number}`, pair) : { nombre: text };
}

export const leerPuntos = (value: unknown): PuntoControl[] =>
  (Array.isArray(value) ? value : [])
    .map((item: unknown, index) => leerPunto(isRecord(item) ? textOf(item['nombre']) : textOf(item), index + 1))
    .filter(({ nombre }) => nombre);
