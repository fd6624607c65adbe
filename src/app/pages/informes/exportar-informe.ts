/*
 * Saves a generated report as a workbook, a CSV or a PDF. All three take their columns from the
 * type of the report and pass every value through `formatCell`, so the files agree cell by cell.
 * The workbook repeats the period in a last column and the PDF writes it above the table, while
 * the CSV has just the report's own columns.
 */
import { noonDate } from '@core/days/days';
import { savePdf } from '@core/pdf/pdf-file';
import { saveCsv } from '@core/spreadsheets/csv';
import { exportWorkbook, formatDateDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { diaCorto, formatCell, InformeGenerado } from './informe-operativo';

/* Each file holds every row of the report with the texts of its table. */

const AZUL = '#0F2A5C';
const GRIS = '#64748b';

export async function exportExcel({ tipo, filas, desde, hasta }: InformeGenerado): Promise<number> {
  const periodo = `${formatDateDmy(noonDate(desde))} a ${formatDateDmy(noonDate(hasta))}`;
  const columns: SheetColumn<object>[] = [
    ...tipo.columns.map((column) => ({
      key: column.field,
      label: column.header,
      width: 22,
      // Gives text for numbers and dates too, so the cells read as they do in the table.
      formatter: (fila: object) => formatCell(fila, column),
    })),
    { key: '__periodo', label: 'Período del informe', width: 26, formatter: () => periodo },
  ];
  const today = new Date().toISOString().slice(0, 10);
  // Excel takes at most 31 characters in a sheet's name; 28 stays below that.
  await exportWorkbook<[object]>(`informe_${tipo.value}_${today}`, [{ name: tipo.label.slice(0, 28), rows: filas, columns }]);
  return filas.length;
}

/**
 * The cells as text, row by row in the order of the columns, for the CSV and the PDF.
 */
const textos = ({ tipo, filas }: InformeGenerado): string[][] =>
  filas.map((fila) => tipo.columns.map((column) => formatCell(fila, column)));

export function exportCsv(informe: InformeGenerado): void {
  const { value, columns } = informe.tipo;
  saveCsv(`informe_${value}_${Date.now()}.csv`, [columns.map(({ header }) => header), ...textos(informe)]);
}

export function exportPdf(informe: InformeGenerado): Promise<void> {
  const { tipo, filas, desde, hasta } = informe;
  const headers = tipo.columns.map(({ header }) => ({ text: header, bold: true, color: 'white', fillColor: AZUL }));
  const rows = textos(informe);
  // Days and hours stay in one piece, and the column that says most takes what the others leave.
  const days = tipo.columns.map(({ format }) => !!format?.startsWith('date'));
  // Adds up the characters in each column, with 0 for those of days. Texts of 5 and 7 characters
  // in one column and of 20 and 30 in another weigh 12 and 50, so the second gets the free width.
  const lengths = days.map((isDay, place) => (isDay ? 0 : rows.reduce((sum, row) => sum + (row[place]?.length ?? 0), 0)));
  // The first one wins a tie; without rows all weigh 0 and the first column stretches.
  const longest = lengths.indexOf(Math.max(...lengths));
  // The header is repeated on every page, and no row is split between two.
  const table = {
    headerRows: 1,
    dontBreakRows: true,
    widths: lengths.map((_, place) => (place === longest ? '*' : 'auto')),
    body: [headers, ...rows.map((row) => row.map((text, place) => (days[place] ? { text, noWrap: true } : text)))],
  };
  return savePdf(`informe_${tipo.value}_${Date.now()}.pdf`, {
    pageSize: 'LETTER',
    pageOrientation: 'landscape',
    defaultStyle: { fontSize: 9 },
    content: [
      { text: tipo.label, fontSize: 18, bold: true, color: AZUL, margin: [0, 0, 0, 4] },
      { text: tipo.norm, fontSize: 10, italics: true, color: '#475569', margin: [0, 0, 0, 8] },
      { text: `Período: ${diaCorto(desde)} – ${diaCorto(hasta)}`, fontSize: 10, color: GRIS },
      { text: `${filas.length} registros`, fontSize: 10, color: GRIS, margin: [0, 0, 0, 12] },
      { layout: 'lista', table },
    ],
  });
}
