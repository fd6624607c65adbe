import { read, utils, WorkBook, WorkSheet } from '@e965/xlsx';
import { checkUnpackedSize } from '@core/files/unpacked-size';
import type { CellValue, SheetRead } from './workbook';

/** What a spreadsheet file holds. */
export function sheetsOf(buffer: ArrayBuffer): SheetRead[] {
  checkUnpackedSize(buffer);
  const bytes = new Uint8Array(buffer);
  const text = textOf(bytes);
  const book: WorkBook =
    text === null
      ? read(bytes, { cellDates: true, dateNF: 'dd/mm/yyyy' })
      : // Values stay as they were typed: 05/01 is no first of May, and 12,5 is no 125.
        read(text, { type: 'string', raw: true, FS: separatorOf(text) });
  return book.SheetNames.map((name) => {
    const sheet = book.Sheets[name];
    const range = sheet && usedRange(sheet);
    if (!range) return { name, texts: [], values: [] };
    const rows = { header: 1, blankrows: true, range } as const;
    return {
      name,
      texts: utils.sheet_to_json<string[]>(sheet, { ...rows, raw: false, defval: '' }),
      values: utils.sheet_to_json<CellValue[]>(sheet, { ...rows, raw: true, defval: null }),
    };
  });
}

/** From column A to the last cell that holds something: a coloured column reaches down to row 1,048,576. */
function usedRange(sheet: WorkSheet): string | null {
  const cells = Object.keys(sheet)
    .filter((key) => !key.startsWith('!'))
    .map((key) => utils.decode_cell(key));
  if (!cells.length) return null;
  const end = { r: 0, c: 0 };
  let first = Infinity;
  for (const { r, c } of cells) {
    first = Math.min(first, r);
    end.r = Math.max(end.r, r);
    end.c = Math.max(end.c, c);
  }
  return utils.encode_range({ r: first, c: 0 }, end);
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

/** The headers tell it: further down, texts are full of commas. A single column has none. */
function separatorOf(text: string): string {
  const headers = /^\s*(.*)/.exec(text)?.[1]?.replace(/"[^"]*"/g, '') ?? '';
  const marks = ['\t', ';', ',', '|'].map((mark) => ({ mark, count: headers.split(mark).length }));
  return marks.reduce((best, other) => (other.count > best.count ? other : best)).mark;
}
