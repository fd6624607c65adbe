/*
 * Exports the sites that match some criteria to a workbook with one sheet. The caller passes in
 * the list request, all pages are gathered with it first, and only then is the file written, so a
 * failure while gathering leaves no file behind.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import type { ListAnswer, Query } from '@core/api/api-service';
import { everyPage } from '@core/lists/every-page';
import { capitalizeUnitName } from '@core/names/capitalize';
import { datedName, exportWorkbook, refLabel, SheetColumn } from '@core/spreadsheets/export-workbook';
import { Observable } from 'rxjs';

const COLUMNS: readonly SheetColumn<UnidadNegocio>[] = [
  { key: 'nombre', label: 'UN', width: 32, formatter: ({ nombre }) => capitalizeUnitName(nombre) },
  { key: 'tipo', label: 'Tipo', width: 16, formatter: ({ tipo, tipo_id }) => refLabel(tipo_id, tipo ?? '') },
  { key: 'estado', label: 'Estado', width: 14 },
  { key: 'direccion', label: 'Dirección', width: 36 },
  { key: 'ciudad_centro_trabajo', label: 'Ciudad / Centro trabajo', width: 26 },
];

/** Every site that the list found, on all its pages. Gives their number; with none there is no file. */
export async function exportarUnidades(list: (query: Query) => Observable<ListAnswer<UnidadNegocio>>, criteria: Query): Promise<number> {
  // The page settings are spread last, so they win over any of the same name in the criteria.
  const rows = await everyPage((page) => list({ ...criteria, ...page }));
  if (rows.length) await exportWorkbook(datedName('unidades-negocio'), [{ name: 'Unidades de Negocio', rows, columns: COLUMNS }]);
  return rows.length;
}
