import { saveFile } from '@core/files/save-file';

export type CsvCell = string | number | boolean | null | undefined;

const NUMBER = /^[-+]?[\d., ]*\d%?$/;

/** A spreadsheet would run a text that begins like a formula: behind an apostrophe it stays a text. */
function harmless(text: string): string {
  return /^[=+\-@\t\r]./s.test(text) && !NUMBER.test(text) ? `'${text}` : text;
}

/** The contents of a .csv file: every cell in quotes, and a mark by which spreadsheets know the accents. */
export function csvText(rows: readonly (readonly CsvCell[])[], separator = ','): string {
  const quoted = (cell: CsvCell): string => `"${harmless(String(cell ?? '')).replaceAll('"', '""')}"`;
  return `\uFEFF${rows.map((row) => row.map(quoted).join(separator)).join('\n')}`;
}

/** Downloads rows, the headers first: `saveCsv('tendencias', [['Tipo', 'Total'], …], ';')` */
export function saveCsv(fileName: string, rows: readonly (readonly CsvCell[])[], separator?: string): void {
  const file = new Blob([csvText(rows, separator)], { type: 'text/csv;charset=utf-8' });
  saveFile(file, fileName.endsWith('.csv') ? fileName : `${fileName}.csv`);
}
