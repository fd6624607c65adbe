import { saveFile } from '@core/files/save-file';

export type Cell = string | number | boolean | Date | null | undefined;

export interface Sheet {
  name: string;
  rows: readonly (readonly Cell[])[];
  /** Width of each column, in characters, or as its longest text; left out, all are as wide as the program likes. */
  widths?: readonly number[] | 'fit';
  /** The row that names the columns, counted from 1: it is bold, and stays in sight with those above it. */
  headings?: number;
  /** Titles of the columns that hold money, which is written with its thousands apart; without titles, what begins such rows. */
  amounts?: readonly string[];
}

/** Rows from the first to the last that holds something; blank ones between them stay. */
export interface SheetRead {
  name: string;
  /** Each cell as the text that it displays; empty ones are empty texts. */
  texts: string[][];
  /** The same cells as they are: dates as local dates, empty ones as null. A .csv file holds only texts. */
  values: CellValue[][];
}

export type CellValue = string | number | boolean | Date | null;

/** Sheets to write, or a file to read. */
export type WorkbookWork = readonly Sheet[] | ArrayBuffer;

const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Writes an .xlsx file and hands it to the browser. Fails when no file was made. */
export async function writeWorkbook(fileName: string, sheets: readonly Sheet[]): Promise<void> {
  const bytes =
    typeof Worker === 'undefined' ? (await import('./workbook-bytes')).workbookBytes(sheets) : await inWorker<ArrayBuffer>(sheets);
  saveFile(new Blob([bytes], { type: XLSX_TYPE }), fileName.endsWith('.xlsx') ? fileName : `${fileName}.xlsx`);
}

/**
 * Every sheet of an .xlsx, .xls or .csv file. Document numbers, phones and codes are read as they were typed, by
 * `typedRows`, whatever the sheet makes of them; dates from `values`:
 *
 *   const [{ texts, values }] = await readWorkbook(file);
 */
export async function readWorkbook(file: Blob): Promise<SheetRead[]> {
  const bytes = await file.arrayBuffer();
  return typeof Worker === 'undefined' ? (await import('./workbook-sheets')).sheetsOf(bytes) : inWorker<SheetRead[]>(bytes);
}

/** Thousands of rows take seconds, in which people go on typing. */
function inWorker<Result>(work: WorkbookWork): Promise<Result> {
  const worker = new Worker(new URL('./workbook.worker', import.meta.url), { type: 'module' });
  return new Promise<Result>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Result>) => {
      resolve(data);
    };
    worker.onerror = (event) => {
      // Whoever waits for it tells the person; the browser's console needn't.
      event.preventDefault();
      reject(new Error(event.message || 'The worker for workbooks failed'));
    };
    worker.postMessage(work);
  }).finally(() => {
    worker.terminate();
  });
}

/** A cell as it was typed: 573001234567 where the sheet displays 5.73001E+11 or 573,001,234,567, and 0101 with its zero. */
export const typedText = (text: string, value: CellValue | undefined): string =>
  typeof value === 'number' && !/^\d+$/.test(text.trim()) ? String(value) : text;

export const typedRows = ({ texts, values }: Pick<SheetRead, 'texts' | 'values'>): string[][] =>
  texts.map((row, index) => row.map((text, place) => typedText(text, values[index]?.[place])));

/** Rows as records named by the first row; blank rows are left out. */
export function asRecords<Value>([header = [], ...rows]: readonly (readonly Value[])[]): Record<string, Value>[] {
  const names = header.map((name) => String(name ?? '').trim());
  const filled = rows.filter((row) => row.some((value) => value !== '' && value !== null));
  return filled.map((row) => Object.fromEntries(names.flatMap((name, index) => (name ? [[name, row[index] as Value]] : []))));
}

/** The way back: a sheet of records under the names of their fields, in the order in which these first occur. */
export function fromRecords(name: string, records: readonly Readonly<Record<string, Cell>>[]): Sheet {
  const names = [...new Set(records.flatMap((record) => Object.keys(record)))];
  const rows = records.length ? [names, ...records.map((record) => names.map((field) => record[field]))] : [];
  return { name, rows, headings: 1, widths: 'fit' };
}
