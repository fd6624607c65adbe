/*
 * Turns units and people into plain rows and writes them as a workbook with one sheet. The keys of
 * each row become its columns through fromRecords, so renaming a key changes the file that people
 * download and load again.
 */
import { Cell, fromRecords, writeWorkbook } from '@core/spreadsheets/workbook';
import { DomusEmpresa } from '../empresa-domus';
import { DomusUsuario, roleLabel, unidadesDe } from '../persona-domus';
import { DomusOficina, etiquetaDe } from '../unidad-domus';
import { normHeader } from './archivo';

/** unidades-edificio-alamo-2-2026-03-05, by the day in Greenwich. */
export function nombreArchivo(prefix: string, empresa: string | null | undefined): string {
  // Each run of other characters becomes a single hyphen, so taking one off at either end is
  // enough. Without a name the slug is made from 'empresa'.
  const slug = normHeader(empresa || 'empresa')
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
  return `${prefix}-${slug}-${new Date().toISOString().slice(0, 10)}.xlsx`;
}

export const filasDeUnidades = (unidades: readonly DomusOficina[]) =>
  unidades.map((unidad) => ({ unidad: etiquetaDe(unidad), tipo: unidad.tipo ?? '' }));

/** Whoever has several units stands in a row for each, under the titles that a load recognises. */
export const filasDePersonas = (personas: readonly DomusUsuario[], empresa: Pick<DomusEmpresa, 'segmento'>) =>
  personas.flatMap((persona) => {
    const { nombres, apellidos, cedula, email, telefono, role } = persona;
    const datos = {
      nombres: nombres ?? '',
      apellidos: apellidos ?? '',
      cedula: cedula ?? '',
      correo: email ?? '',
      telefono: telefono ?? '',
    };
    const unidades = unidadesDe(persona).map(({ label }) => label);
    // Somebody without units still gets one row, with a blank unit; mapping the empty list would
    // drop them from the file.
    return (unidades.length ? unidades : ['']).map((unidad) => ({ ...datos, rol: roleLabel(role, empresa), unidad }));
  });

export function bajarExcel(filas: readonly Readonly<Record<string, Cell>>[], fileName: string, sheet: string): Promise<void> {
  return writeWorkbook(fileName, [fromRecords(sheet, filas)]);
}
