import { instantOf, twoDigits } from '@core/days/days';
import { Cell, writeWorkbook } from './workbook';

export interface SheetColumn<Row> {
  /** Field of the row, where no formatter gives the cell. */
  key: string;
  /** Header of the column. */
  label: string;
  /** In characters; left out, it follows the label. */
  width?: number;
  formatter?: (row: Row) => unknown;
  /** It holds money. */
  amount?: boolean;
}

export interface SheetSpec<Row> {
  name: string;
  rows: readonly Row[];
  columns: readonly SheetColumn<Row>[];
}

/**
 * Downloads lists of records as an .xlsx workbook, one sheet each, under a row of labels. Fails when no
 * file was made.
 */
export function exportWorkbook<Rows extends readonly unknown[]>(
  fileName: string,
  sheets: { [Index in keyof Rows]: SheetSpec<Rows[Index]> },
): Promise<void> {
  return writeWorkbook(
    fileName,
    (sheets as readonly SheetSpec<unknown>[]).map(({ name, rows, columns }) => ({
      name,
      rows: [columns.map(({ label }) => label), ...rows.map((row) => columns.map((column) => cellOf(row, column)))],
      widths: columns.map(({ width, label }) => width || columnWidth(label)),
      headings: 1,
      amounts: columns.flatMap(({ amount, label }) => (amount ? [label] : [])),
    })),
  );
}

function cellOf(row: unknown, { key, formatter }: SheetColumn<unknown>): Cell {
  return normalizeCell(formatter ? formatter(row) : (row as Readonly<Record<string, unknown>> | null | undefined)?.[key]);
}

function normalizeCell(value: unknown): string | number | boolean {
  if (value === null || value === undefined) return '';
  if (typeof value === 'number' || typeof value === 'boolean' || typeof value === 'string') return value;
  if (Array.isArray(value)) return value.map(normalizeCell).join(' · ');
  if (value instanceof Date) return instantOf(value) ? `${dayOf(value, 'ymd').join('-')} ${timeOf(value)}` : '';
  if (typeof value !== 'object') return '';
  const record = value as Readonly<Record<string, unknown>>;
  const name = [record['nombre'], record['label'], record['titulo']].find((text) => typeof text === 'string');
  return typeof name === 'string' ? name : JSON.stringify(value);
}

function columnWidth(label: string): number {
  if (label.length < 8) return 12;
  if (label.length < 14) return 18;
  return label.length < 22 ? 26 : Math.min(40, label.length + 6);
}

function dayOf(date: Date, order: 'dmy' | 'ymd'): string[] {
  const parts = [twoDigits(date.getDate()), twoDigits(date.getMonth() + 1), String(date.getFullYear())];
  return order === 'dmy' ? parts : parts.reverse();
}

const timeOf = (date: Date): string => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;

/** 05/03/2026, in the browser's zone; the empty text for what is no date. */
export function formatDateDmy(value: unknown): string {
  const date = instantOf(value || null);
  return date ? dayOf(date, 'dmy').join('/') : '';
}

/** 05/03/2026 14:07 */
export function formatDateTimeDmy(value: unknown): string {
  const date = instantOf(value || null);
  return date ? `${dayOf(date, 'dmy').join('/')} ${timeOf(date)}` : '';
}

/** What the file of an export is called: empleados-2026-03-05, by the day in Greenwich. */
export const datedName = (list: string): string => `${list}-${new Date().toISOString().slice(0, 10)}`;

/** Display text of a reference: what the embedded record is called, or the fallback for a bare identifier. */
export function refLabel(value: unknown, fallback = ''): string {
  if (typeof value !== 'object' || value === null) return fallback;
  const { nombre, label, titulo } = value as Readonly<Record<string, unknown>>;
  const name = [nombre, label, titulo].find((text) => typeof text === 'string' && text !== '');
  return typeof name === 'string' ? name : '';
}
