import type { Content, TableCell } from 'pdfmake/interfaces';

/* What the company's documents share. The font knows no arrows: ways are written with a dash. */

/** The head of a document: whose it is, what it is, and what it is about. */
export const pdfTitle = (text: string, line: string): Content[] => [
  { text: 'Marovia Ltda', color: '#0f2a5c', bold: true },
  { text, fontSize: 17, bold: true, margin: [0, 8, 0, 2] },
  { text: line, color: '#64748b', margin: [0, 0, 0, 16] },
];

/** Numbers stand at the right, and so does what they are. */
const titleOver = (text: string, cell: TableCell | undefined): TableCell => ({
  ...{ text, bold: true },
  ...(cell && typeof cell === 'object' && 'alignment' in cell && cell.alignment ? { alignment: cell.alignment } : {}),
});

/** Rows under their titles. Without widths the columns share the page. */
export const pdfTable = (
  titles: readonly string[],
  rows: readonly TableCell[][],
  widths: (string | number)[] = titles.map(() => '*'),
): Content => ({
  margin: [0, 4, 0, 14],
  layout: 'lightHorizontalLines',
  table: { headerRows: 1, widths, body: [titles.map((text, place) => titleOver(text, rows[0]?.[place])), ...rows] },
});

/** Facts, each behind its name. */
export const pdfFacts = (facts: readonly (readonly [name: string, value: string])[]): Content => ({
  margin: [0, 0, 0, 14],
  layout: 'noBorders',
  table: { widths: [120, '*'], body: facts.map(([name, value]) => [{ text: name, color: '#64748b' }, value || '—']) },
});
