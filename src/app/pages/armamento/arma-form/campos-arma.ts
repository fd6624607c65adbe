import { instantInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import { CAPACIDAD_POR_CLASE, diaPermiso } from '../arma';
import type { Arma, TipoPermiso, UbicacionArma } from '../arma';

/* What the weapon's form holds, and what becomes of it in the record. */

/** A centre is called "Cali - Valle del Cauca"; a site says in the same way where it lies. */
export function deptOf(lugar: string | null | undefined): string {
  const texto = (lugar ?? '').replace(/\s+/g, ' ').trim();
  const partes = texto.split(/\s-\s/);
  return (partes.length > 1 ? partes.slice(1).join(' - ') : texto).trim().toLowerCase();
}

/** The sites in the department of a cost centre. A centre that says nothing has all of them. */
export function unidadesDe<Unidad extends { ciudad_centro_trabajo?: string | null }>(
  unidades: readonly Unidad[],
  centro: string,
): Unidad[] {
  const departamento = deptOf(centro);
  return unidades.filter(({ ciudad_centro_trabajo }) => !departamento || deptOf(ciudad_centro_trabajo) === departamento);
}

export interface CamposArma {
  clase: string | null;
  marca: string;
  serie: string;
  calibre: string;
  capacidad_carga: number | null;
  /** None: the record doesn't say, and keeps number and day. */
  tipo_permiso: TipoPermiso | null;
  numero_permiso: string;
  /** The day in Colombia, wherever the browser stands. */
  vencimiento: string | null;
  ubicacion_tipo: UbicacionArma;
  ubicacion_centro_costo: string;
  ubicacion_centro_costo_id: string | null;
  ubicacion_un_id: string | null;
  notas: string;
}

export const camposDe = (arma: Partial<Arma> | null): CamposArma => ({
  clase: arma?.clase ?? null,
  marca: arma?.marca ?? '',
  serie: arma?.serie ?? '',
  calibre: arma?.calibre ?? '',
  capacidad_carga: arma?.capacidad_carga ?? null,
  tipo_permiso: arma ? ((arma.tipo_permiso as TipoPermiso | null | undefined) ?? null) : 'no_aplica',
  numero_permiso: arma?.numero_permiso ?? '',
  vencimiento: diaPermiso(arma?.vencimiento),
  ubicacion_tipo: arma?.ubicacion_tipo ?? (idOf(arma?.ubicacion_un_id) ? 'un' : 'armerillo'),
  ubicacion_centro_costo: arma?.ubicacion_centro_costo ?? '',
  ubicacion_centro_costo_id: idOf(arma?.ubicacion_centro_costo_id),
  ubicacion_un_id: idOf(arma?.ubicacion_un_id),
  notas: arma?.notas ?? '',
});

/** What is hidden by another choice is empty in the record, whatever was typed before. */
export function cuerpoDe(campos: CamposArma, { fotos, archivos }: Required<Pick<Arma, 'fotos' | 'archivos'>>): Partial<Arma> {
  const conPermiso = campos.tipo_permiso !== 'no_aplica';
  return {
    ...campos,
    tipo_permiso: campos.tipo_permiso ?? undefined,
    clase: campos.clase ?? '',
    ubicacion_centro_costo: campos.ubicacion_centro_costo || null,
    numero_permiso: conPermiso ? campos.numero_permiso : null,
    vencimiento: conPermiso && campos.vencimiento ? (instantInColombia(`${campos.vencimiento}T00:00`)?.toISOString() ?? null) : null,
    ubicacion_un_id: campos.ubicacion_tipo === 'un' ? campos.ubicacion_un_id : null,
    fotos,
    archivos,
  };
}

/** A typed capacity stays; a missing one is that of the class. */
export const capacidadPara = (clase: string | null, capacidad: number | null): number | null =>
  capacidad || (CAPACIDAD_POR_CLASE[clase ?? ''] ?? capacidad);

/** The kind of a document, for its icon. */
export function fileIcon({ mime, nombre }: { mime?: string | null; nombre?: string | null }): string {
  const texto = `${mime ?? ''} ${nombre ?? ''}`.toLowerCase();
  if (texto.includes('pdf')) return 'pi-file-pdf';
  if (/image\/|\.(png|jpe?g|webp|gif|heic)/.test(texto)) return 'pi-image';
  if (/word|\.docx?/.test(texto)) return 'pi-file-word';
  return /sheet|excel|\.xlsx?|\.csv/.test(texto) ? 'pi-file-excel' : 'pi-file';
}
