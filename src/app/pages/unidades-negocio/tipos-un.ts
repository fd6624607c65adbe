import type { TipoUnidadNegocio } from '@company/catalogos';
import { alphabetically } from '@core/names/alphabet';
import type { Opcion } from '@core/names/words';

/** The order of a catalogue whose entries have a place of their own. */
export const porOrden = (a: { orden?: number; nombre: string }, b: { orden?: number; nombre: string }): number =>
  (a.orden ?? 0) - (b.orden ?? 0) || alphabetically(a.nombre, b.nombre);

/** What can be chosen: sites keep the slug. */
export const opcionesTipoUn = (tipos: readonly TipoUnidadNegocio[]): Opcion[] =>
  tipos
    .filter(({ activo }) => activo === true)
    .sort(porOrden)
    .map(({ nombre, slug }) => ({ label: nombre, value: slug }));

const conMayuscula = (word: string): string => word.charAt(0).toLocaleUpperCase('es-CO') + word.slice(1);

/** "zona_franca" reads "Zona Franca" once the catalogue no longer offers it. */
export function tipoUnLabel(tipo: string | null | undefined, opciones: readonly Opcion[]): string {
  if (!tipo) return '—';
  return opciones.find(({ value }) => value === tipo)?.label ?? tipo.split('_').map(conMayuscula).join(' ');
}

/** "CALI - VALLE DEL CAUCA" → "Cali - Valle Del Cauca" */
export const enTitulo = (text: string | null | undefined): string =>
  (text ?? '').toLocaleLowerCase('es-CO').split(' ').map(conMayuscula).join(' ');
