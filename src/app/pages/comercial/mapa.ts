import { Opcion, opcionesDe } from '@core/names/words';

/** A vocabulary of the backend: what is stored, and what people read. Its order is the order in which it is shown. */
export type Mapa = Readonly<Record<string, string>>;

/** A number as it is stored, or the text that somebody typed in its place. */
export type Importe = number | string | null;

/** The name of a key, or the key where it has none. */
export const nombreEn = (mapa: Mapa | undefined, clave: string | null | undefined): string =>
  (clave && mapa && Object.hasOwn(mapa, clave) ? mapa[clave] : clave) ?? '';

export const opcionesEn = (mapa: Mapa | undefined, salvo: readonly string[] = []): Opcion[] =>
  opcionesDe(mapa ?? {}).filter(({ value }) => !salvo.includes(value));
