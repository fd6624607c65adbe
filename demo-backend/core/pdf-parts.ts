import { nowInColombia } from '@core/days/colombia';
import { dayParts, instantOf, MESES_COMPLETOS } from '@core/days/days';
import { pesos } from '@core/names/words';
import type { Column, Content, ContentTable, CustomTableLayout, TableCell } from 'pdfmake/interfaces';
import { NIT } from '../company/nit';
import { SIGNATURES } from './pdf';

/* What the company's documents share. The font knows no arrows: ways are written with a dash. */

const BLUE = '#0f2a5c';
export const GREY = '#64748b';
export const LINE = '#cbd5e1';

/** 24/12/2026, for tables and facts. */
export function pdfDay(value: string | null | undefined): string {
  const instant = value?.length === 10 ? null : instantOf(value);
  const [year, month, day] = (instant ? nowInColombia(instant.getTime()) : (value ?? '')).slice(0, 10).split('-');
  return day ? `${day}/${month}/${year}` : '—';
}

/** 24/12/2026 15:04, on the clock in Colombia. */
export function pdfMoment(value: string | null | undefined): string {
  const instant = instantOf(value);
  return instant ? `${pdfDay(value)} ${nowInColombia(instant.getTime()).slice(11)}` : '—';
}

/** 5 de marzo de 2026, for sentences. */
export function enPalabras(dia: string | null | undefined, missing = '________'): string {
  const [year, month = 0, day] = dayParts(dia) ?? [];
  return year ? `${day} de ${MESES_COMPLETOS[month - 1] ?? ''} de ${year}` : missing;
}

/** diciembre de 2026 */
export const mesEnPalabras = (periodo: string): string =>
  `${MESES_COMPLETOS[Number(periodo.slice(5, 7)) - 1] ?? ''} de ${periodo.slice(0, 4)}`;

export interface Letterhead {
  nombre?: string | null;
  nit?: string | null;
  telefono?: string | null;
  correo?: string | null;
}

const OWN: Letterhead = { nombre: 'Marovia Ltda', nit: NIT };

/** Whose paper it is. */
export const pdfLetterhead = (company?: Letterhead | null): Content => {
  const { nombre, nit, telefono, correo } = company ?? OWN;
  return {
    margin: [0, 0, 0, 18],
    layout: {
      hLineWidth: (row) => (row ? 0.75 : 0),
      vLineWidth: () => 0,
      hLineColor: () => BLUE,
      paddingLeft: () => 0,
      paddingRight: () => 0,
    },
    table: {
      widths: ['auto', '*'],
      body: [
        [
          { text: nombre ?? '', color: BLUE, bold: true, fontSize: 13 },
          {
            text: [nit && `NIT ${nit}`, telefono, correo].filter(Boolean).join(' · '),
            color: GREY,
            fontSize: 9,
            alignment: 'right',
            margin: [0, 4, 0, 2],
          },
        ],
      ],
    },
  };
};

/** The head of a document: whose it is, what it is, and what it is about. */
export const pdfTitle = (text: string, line: string, company?: Letterhead | null): Content[] => [
  pdfLetterhead(company),
  { text, fontSize: 17, bold: true, lineHeight: 1.05, margin: [0, 0, 0, 2] },
  { text: line, color: GREY, margin: [0, 0, 0, 14] },
];

/** What a part of the document is called. It never stays behind alone at the foot of a page. */
export const pdfHeading = (text: string): Content => ({
  text,
  headlineLevel: 1,
  fontSize: 12.5,
  bold: true,
  color: BLUE,
  margin: [0, 12, 0, 4],
});

/** A text under its name; nothing where there is none. */
export const pdfParagraph = (title: string, text: string | null | undefined): Content[] =>
  text?.trim()
    ? [
        { text: title, headlineLevel: 2, bold: true, margin: [0, 4, 0, 2] },
        { text, margin: [0, 0, 0, 10] },
      ]
    : [];

/** Numbers and amounts stand at the right and never break. */
export const right = (text: string, bold = false): TableCell => ({ text, bold, alignment: 'right', noWrap: true });
export const amount = (value: number | null | undefined, bold = false): TableCell => right(pesos(value), bold);

const lines = (headerRows: number): CustomTableLayout => ({
  hLineWidth: (row) => (row === headerRows && row ? 1 : row ? 0.5 : 0),
  hLineColor: (row) => (row === headerRows && row ? BLUE : LINE),
  vLineWidth: () => 0,
  paddingLeft: (column) => (column ? 8 : 0),
  paddingRight: (column, { table }) => (column === (table.widths?.length ?? 0) - 1 ? 0 : 8),
  paddingTop: () => 3,
  paddingBottom: () => 3,
});

/** Numbers stand at the right, and so does what they are. */
const titleOver = (text: string, cell: TableCell | undefined): TableCell => ({
  text,
  bold: true,
  ...(cell && typeof cell === 'object' && 'alignment' in cell && cell.alignment ? { alignment: cell.alignment } : {}),
});

/** Rows under their titles; none is torn between two pages. Without widths the columns share the page. */
export const pdfTable = (
  titles: readonly string[],
  rows: readonly TableCell[][],
  widths: (string | number)[] = titles.map(() => '*'),
): ContentTable => ({
  margin: [0, 4, 0, 14],
  fontSize: 10,
  layout: lines(1),
  table: {
    headerRows: 1,
    keepWithHeaderRows: 1,
    dontBreakRows: true,
    widths,
    body: [titles.map((text, place) => titleOver(text, rows[0]?.[place])), ...rows],
  },
});

/** Facts, each behind its name. */
export const pdfFacts = (facts: readonly (readonly [name: string, value: TableCell])[]): Content => ({
  margin: [0, 0, 0, 12],
  layout: {
    hLineWidth: () => 0,
    vLineWidth: () => 0,
    paddingLeft: (column) => (column ? 8 : 0),
    paddingRight: () => 0,
    paddingTop: () => 1.5,
    paddingBottom: () => 1.5,
  },
  table: { widths: [120, '*'], body: facts.map(([name, value]) => [{ text: name, color: GREY }, value || '—']) },
});

/** Sums at the right below a table, the last one the largest. */
export const pdfTotals = (sums: readonly (readonly [name: string, value: number])[]): Content => ({
  unbreakable: true,
  margin: [0, 0, 0, 14],
  columns: [
    { text: '', width: '*' },
    {
      width: 'auto',
      layout: {
        hLineWidth: () => 0,
        vLineWidth: () => 0,
        paddingLeft: (column) => (column ? 16 : 0),
        paddingRight: () => 0,
        paddingTop: () => 1.5,
        paddingBottom: () => 1.5,
      },
      table: {
        body: sums.map(([name, value], index) => {
          const isLast = index === sums.length - 1;
          return [right(name, isLast), amount(value, isLast)].map((cell) => Object.assign(cell, isLast && { fontSize: 13 }));
        }),
      },
    },
  ],
});

/** Who signs: a drawn signature, where there is one, and the lines below it. */
export interface Signer {
  image?: string | null;
  lines: readonly (string | null | undefined)[];
}

/** Places to sign, side by side, with room for a pen. They stay together. */
export const pdfSignatures = (...signers: readonly Signer[]): Content => ({
  style: SIGNATURES,
  unbreakable: true,
  stack: [
    {
      columnGap: 36,
      columns: [...signers, ...(signers.length === 1 ? [{ lines: [] }] : [])].map(({ image, lines }: Signer): Column => ({
        width: '*',
        stack: lines.length
          ? [
              image ? { image, fit: [180, 56], margin: [0, 12, 0, 2] } : { text: '', margin: [0, 54, 0, 0] },
              { canvas: [{ type: 'line', x1: 0, y1: 0, x2: 200, y2: 0, lineWidth: 0.75 }], margin: [0, 0, 0, 4] },
              ...lines.flatMap((text, place): Content[] => (text ? [{ text, bold: !place }] : [])),
            ]
          : [],
      })),
    },
  ],
});
