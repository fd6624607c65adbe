import { ListAnswer } from '@core/api/api-service';
import { everyPage, EveryPageOptions } from '@core/lists/every-page';
import { Observable } from 'rxjs';
import { exportWorkbook, SheetColumn } from './export-workbook';

export interface ListExport<Row> extends EveryPageOptions {
  /** Name of the file. */
  file: string;
  sheet: string;
  columns: readonly SheetColumn<Row>[];
  /** The rows, or how the backend gives a page of them: it is asked to the end of the list. */
  rows: readonly Row[] | ((page: { page: number; limit: number }) => Observable<Partial<ListAnswer<Row>>>);
}

/**
 * Downloads a whole list, not just the page shown, and gives the number of its rows, as `mv-export-button`
 * wants it. Without rows there is no file.
 *
 *   exportar = () =>
 *     exportList({
 *       file: datedName('oficinas'),
 *       sheet: 'Oficinas',
 *       columns: COLUMNAS,
 *       rows: (page) => this.oficinas.list({ ...this.lista.criteria(), ...page }),
 *     });
 */
export async function exportList<Row>({ file, sheet, columns, rows, ...paging }: ListExport<Row>): Promise<number> {
  const all = typeof rows === 'function' ? await everyPage(rows, paging) : rows;
  if (all.length) await exportWorkbook(file, [{ name: sheet, rows: all, columns }]);
  return all.length;
}
