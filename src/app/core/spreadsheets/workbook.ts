import { saveFile } from '@core/files/save-file';
import type { WorkBook } from '@e965/xlsx';

export type Cell = string | number | boolean | Date | null | undefined;

export interface Sheet {
  name: string;
  rows: readonly (readonly Cell[])[];
  /** Width of each column, in characters. */
  widths?: readonly number[];
}

export interface SheetRead<Value> {
  name: string;
  /** From the first row that holds something; blank rows between others stay. */
  rows: Value[][];
}

const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Only this folder knows the library; it loads with the first workbook. */
const library = () => import('@e965/xlsx');

/** Writes an .xlsx file and hands it to the browser. Fails when no file was made. */
export async function writeWorkbook(fileName: string, sheets: readonly Sheet[]): Promise<void> {
  const bytes = typeof Worker === 'undefined' ? (await import('./workbook-bytes')).workbookBytes(sheets) : await bytesFromWorker(sheets);
  saveFile(new Blob([bytes], { type: XLSX_TYPE }), fileName.endsWith('.xlsx') ? fileName : `${fileName}.xlsx`);
}

/** Thousands of rows take seconds, in which people go on typing. */
function bytesFromWorker(sheets: readonly Sheet[]): Promise<ArrayBuffer> {
  const worker = new Worker(new URL('./workbook.worker', import.meta.url), { type: 'module' });
  return new Promise<ArrayBuffer>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
      resolve(data);
    };
    worker.onerror = ({ message }) => {
      reject(new Error(message || 'The workbook could not be made'));
    };
    worker.postMessage(sheets);
  }).finally(() => {
    worker.terminate();
  });
}

/** Every sheet of an .xlsx, .xls or .csv file, each cell as the text that it displays; empty cells are empty texts. */
export async function readTexts(file: Blob): Promise<SheetRead<string>[]> {
  return readSheets(file, { raw: false, defval: '' });
}

/** Every sheet with its typed values: dates as local dates, empty cells as null. A .csv file holds only texts. */
export async function readValues(file: Blob): Promise<SheetRead<string | number | boolean | Date | null>[]> {
  return readSheets(file, { raw: true, defval: null });
}

/** Rows as records named by the first row; blank rows are left out. */
export function asRecords<Value>([header = [], ...rows]: readonly (readonly Value[])[]): Record<string, Value>[] {
  const names = header.map((name) => String(name ?? '').trim());
  const filled = rows.filter((row) => row.some((value) => value !== '' && value !== null));
  return filled.map((row) => Object.fromEntries(names.flatMap((name, index) => (name ? [[name, row[index] as Value]] : []))));
}

/** The way back: a sheet of records under the names of their fields, in the order in which these first occur. */
export function fromRecords(name: string, records: readonly Readonly<Record<string, Cell>>[]): Sheet {
  const names = [...new Set(records.flatMap((record) => Object.keys(record)))];
  return { name, rows: records.length ? [names, ...records.map((record) => names.map((field) => record[field]))] : [] };
}

async function readSheets<Value>(file: Blob, how: { raw: boolean; defval: Value }): Promise<SheetRead<Value>[]> {
  const [{ read, utils }, buffer] = await Promise.all([library(), file.arrayBuffer()]);
  const bytes = new Uint8Array(buffer);
  const text = textOf(bytes);
  const book: WorkBook =
    text === null
      ? read(bytes, { cellDates: true, dateNF: 'dd/mm/yyyy' })
      : // Values stay as they were typed: 05/01 is no first of May, and 12,5 is no 125.
        read(text, { type: 'string', raw: true });
  return book.SheetNames.map((name) => {
    const sheet = book.Sheets[name];
    if (!sheet?.['!ref']) return { name, rows: [] };
    const range = utils.decode_range(sheet['!ref']);
    // Column A is column A, also when it is empty.
    range.s.c = 0;
    return { name, rows: utils.sheet_to_json<Value[]>(sheet, { ...how, header: 1, blankrows: true, range }) };
  });
}

/** The text of a .csv file, in UTF-8 or as older spreadsheets save it; null for a workbook. */
function textOf(bytes: Uint8Array): string | null {
  if (String.fromCharCode(...bytes.subarray(0, 5)) === '%PDF-') throw new Error('A PDF is no spreadsheet');
  if (!bytes.length || bytes.subarray(0, 1024).includes(0)) return null;
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}
