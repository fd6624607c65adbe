import { CellObject, utils, write } from '@e965/xlsx';
import type { Cell, Sheet } from './workbook';
import { withHeadings } from './workbook-headings';

const LONGEST_TEXT = 32_767;
const LONGEST_NAME = 31;
/** The format keeps this name for itself. */
const RESERVED = 'History';
/** Height of a line of titles, in points, and width of a column that has none of its own. */
const LINE = 14;
const USUAL_WIDTH = 8;

/** The contents of an .xlsx file. */
export function workbookBytes(sheets: readonly Sheet[]): ArrayBuffer {
  const book = utils.book_new();
  for (const { name, rows, widths, headings = 0, amounts = [] } of sheets) {
    const titles = rows[headings - 1];
    const isMoney = (row: Sheet['rows'][number], place: number): boolean => amounts.includes(String(titles ? titles[place] : row[0]));
    const sheet = utils.aoa_to_sheet(rows.map((row) => row.map((value, place) => typedCell(value, isMoney(row, place)))));
    const columns = widths === 'fit' ? fitting(rows) : widths;
    if (columns) sheet['!cols'] = columns.map((wch) => ({ wch }));
    const lines = titleLines(titles, columns);
    if (lines > 1) sheet['!rows'] = Array.from({ length: headings }, (_, row) => (row === headings - 1 ? { hpt: lines * LINE } : {}));
    utils.book_append_sheet(book, sheet, distinctName(cleanSheetName(name), [RESERVED, ...book.SheetNames]));
  }
  const plain = write(book, { type: 'array', bookType: 'xlsx' }) as ArrayBuffer;
  return withHeadings(
    plain,
    sheets.map(({ headings = 0 }) => headings),
  );
}

/** As wide as the longest text of each column, within reason. */
function fitting(rows: Sheet['rows']): number[] {
  const widths: number[] = [];
  for (const row of rows)
    row.forEach((value, place) => {
      const length = value instanceof Date ? 16 : String(value ?? '').length;
      widths[place] = Math.min(50, Math.max(widths[place] ?? 10, length + 2));
    });
  return widths;
}

/** In how many lines the titles stand: some programs leave the row as high as one, and cut the others. */
function titleLines(titles: Sheet['rows'][number] = [], widths: readonly number[] = []): number {
  return Math.max(
    ...[1, ...titles.map((title, place) => (title instanceof Date ? 1 : wrapped(String(title ?? ''), widths[place] ?? USUAL_WIDTH)))],
  );
}

function wrapped(text: string, width: number): number {
  // Titles are in smaller letters than those that a width is counted in.
  const room = width + 2;
  let [lines, used] = [1, 0];
  for (const { length } of text.split(' ')) {
    const goesOn = used + length <= room;
    if (!goesOn && used) lines++;
    // A word longer than the column is broken.
    if (length > room) lines += Math.ceil(length / width) - 1;
    used = (goesOn ? used : 0) + length + 1;
  }
  return lines;
}

/** A sheet's name as the format allows it: no apostrophe at either end. */
function cleanSheetName(name: string): string {
  const allowed = name.replace(/[[\]:*?/\\]/g, '').slice(0, LONGEST_NAME);
  return allowed.replace(/^'+|'+$/g, '') || 'Hoja1';
}

/** The format refuses a file in which two sheets are called the same, capitals aside. */
function distinctName(name: string, taken: readonly string[]): string {
  const isTaken = (candidate: string): boolean => taken.some((other) => other.toLowerCase() === candidate.toLowerCase());
  let result = name;
  for (let number = 2; isTaken(result); number++) result = `${name.slice(0, LONGEST_NAME - 4)} ${number}`;
  return result;
}

/** A text stays a text, also when it begins with "=". */
function typedCell(value: Cell, isMoney = false): CellObject | null {
  if (value === null || value === undefined) return null;
  if (typeof value === 'string') return { t: 's', v: value.slice(0, LONGEST_TEXT) };
  if (typeof value === 'boolean') return { t: 'b', v: value };
  if (typeof value === 'number') return Number.isFinite(value) ? { t: 'n', v: value, ...(isMoney && { z: '#,##0' }) } : null;
  const hasTime = value.getHours() + value.getMinutes() > 0;
  return { t: 'n', v: serialDay(value), z: hasTime ? 'dd/mm/yyyy hh:mm' : 'dd/mm/yyyy' };
}

/** Days since the format's own beginning, by the clock on the wall: a spreadsheet knows no time zones. */
function serialDay(date: Date): number {
  const wall = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate(), date.getHours(), date.getMinutes(), date.getSeconds());
  return (wall - Date.UTC(1899, 11, 30)) / 86_400_000;
}
