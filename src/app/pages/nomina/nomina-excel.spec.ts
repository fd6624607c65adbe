/*
 * Checks the reading of a K42 spreadsheet from its bytes to its payslips, and the small parsers
 * and formatters beneath it. Workbooks are built in memory from rows, written as real xlsx or
 * biff8 bytes and handed to parseNominaExcel, so column places, number formats and empty rows are
 * tested together. The tables of cases call the parsers directly.
 */
import { utils, write } from '@e965/xlsx';
import { formatCantidad, formatPesos } from './desprendible';
import { parseNominaExcel, parsePeriodo, parsePesos, RegistroLeido, sinCuadrar } from './nomina-excel';

/**
 * The reader drops the first row without looking at its texts, so two titles are enough.
 */
const HEADER = ['Empresa', 'NIT'];

/** A row by the letters of its columns. */
function fila(cells: Readonly<Record<string, string | number>>): (string | number)[] {
  // Columns that aren't named stay holes: "AO" decodes to 40, so a row that fills it is 41 places
  // long.
  const row: (string | number)[] = [];
  for (const [column, value] of Object.entries(cells)) row[utils.decode_col(column)] = value;
  return row;
}

function libro(rows: readonly (readonly (string | number)[])[], bookType: 'xlsx' | 'biff8' = 'xlsx'): Blob {
  const sheet = utils.aoa_to_sheet(rows as unknown[][]);
  // Keys with "!" are properties of the sheet, not cells. Numbers get a format that groups
  // thousands with commas, the notation parsePesos takes.
  for (const [name, cell] of Object.entries(sheet) as [string, { t?: string; z?: string }][])
    if (!name.startsWith('!') && cell.t === 'n') cell.z = '#,##0.##';
  const book = utils.book_new();
  utils.book_append_sheet(book, sheet, 'Nomina');
  return new Blob([write(book, { type: 'array', bookType }) as ArrayBuffer]);
}

/**
 * N has no label, so the 99 beside it is no concept; X has a label and no amount, which counts as
 * 0. The totals agree once 1000.5 is rounded: 1234567 + 1001 + 0 = 1235568, 49383 - 5 = 49378, and
 * the difference is 1186190.
 */
const MARIA = fila({
  A: 'MAROVIA LTDA',
  B: '805',
  C: 'NOMINA # 7 DEL 16/02/2024 AL 29/02/2024',
  E: 'MARIA GIL',
  F: '31874520',
  G: 'GUARDA',
  H: 'SUELDO',
  I: 1234567,
  K: '15,5',
  L: 'RECARGO',
  M: 1000.5,
  N: '',
  O: 99,
  X: 'BONO',
  Y: '',
  AA: 1235568,
  AB: 'SALUD',
  AC: 49383,
  AL: 'FONDO',
  AM: -5,
  AN: 49378,
  AO: 1186190,
});

it.each(['xlsx', 'biff8'] as const)('a K42 run is read by its columns from %s', async (type) => {
  // The empty row and the TOTAL row, which has nothing in F, fall out. Any text in F makes a
  // payslip, so "sin datos" gives one of empty texts and zeros.
  const rows = [HEADER, [], MARIA, fila({ E: 'TOTAL', AO: 9 }), fila({ F: 'sin datos' })];
  expect(await parseNominaExcel(libro(rows, type))).toEqual({
    batch: {
      empresa_nombre: 'MAROVIA LTDA',
      empresa_nit: '805',
      numero: '7',
      periodo_inicio: '2024-02-16',
      periodo_fin: '2024-02-29',
      periodo_label: 'Febrero 2024',
    },
    registros: [
      {
        cedula: '31874520',
        nombre: 'MARIA GIL',
        cargo: 'GUARDA',
        dias_trabajados: '15.5',
        sueldo_basico: 1234567,
        devengados: [
          { etiqueta: 'SUELDO', valor: 1234567 },
          { etiqueta: 'RECARGO', valor: 1001 },
          { etiqueta: 'BONO', valor: 0 },
        ],
        deducciones: [
          { etiqueta: 'SALUD', valor: 49383 },
          { etiqueta: 'FONDO', valor: -5 },
        ],
        total_devengado: 1235568,
        total_descuentos: 49378,
        neto_a_pagar: 1186190,
      },
      {
        cedula: 'sin datos',
        nombre: '',
        cargo: '',
        dias_trabajados: '',
        sueldo_basico: 0,
        devengados: [],
        deducciones: [],
        total_devengado: 0,
        total_descuentos: 0,
        neto_a_pagar: 0,
      },
    ],
  });
});

it('the run is named by the first row that holds anything, and a file without payslips says what is wrong', async () => {
  // The title row has no document number and gives no payslip, yet the run is read from it, so the
  // period in MARIA's own row isn't used.
  const title = await parseNominaExcel(libro([HEADER, ['VIGILANCIA'], MARIA]));
  expect(title.batch).toMatchObject({ empresa_nombre: 'VIGILANCIA', numero: '', periodo_inicio: null, periodo_label: '' });
  expect(title.registros).toHaveLength(1);
  expect(await parseNominaExcel(libro([HEADER]))).toMatchObject({ batch: null, error: 'El archivo no contiene registros de nómina.' });
  // Here a batch comes back beside the error, unlike the case above: a caller has to look at both.
  expect((await parseNominaExcel(libro([HEADER, ['VIGILANCIA']]))).error).toContain('¿Es el Excel de nómina K42?');
  expect((await parseNominaExcel(new Blob(['%PDF-1.4 …']))).error).toContain('No pudimos leer el archivo.');
});

// Everything but digits, points and minus signs is removed first, so "(1,500)" is 1500. Two points
// fail the pattern and give 0. Halves round upwards: 1234567.5 to 1234568, but -2.5 to -2.
it.each([
  ['1,234,567', 1234567],
  ['$ 1,234,567.50', 1234568],
  ['-1,500', -1500],
  ['(1,500)', 1500],
  ['1.234.567', 0],
  ['-2.5', -2],
  ['-', 0],
  ['', 0],
])('the amount %j is %d', (text, pesos) => {
  expect(parsePesos(text)).toBe(pesos);
});

// Two pesos apart is within the 10 allowed. "875.000" is read as 875, so 875 - 35 = 840 still
// balances and only the limit of 1000 on the net pay catches it.
it.each([
  ['as it should be', [1_235_568, 49_378, 1_186_190], false],
  ['rounded apart', [1_235_568, 49_378, 1_186_188], false],
  ['texts with points', ['1.235.568', '49.378', '1.186.190'].map(parsePesos), true],
  ['texts with points below a million', ['875.000', '35.000', '840.000'].map(parsePesos), true],
  ['a column put in before the net pay', [1_235_568, 0, 49_378], true],
  ['nothing left', [1_000_000, 1_000_000, 0], true],
] as const)('a payslip with amounts %s: is it pointed out?', (_, [total_devengado = 0, total_descuentos = 0, neto_a_pagar = 0], dudoso) => {
  const registro = { total_devengado, total_descuentos, neto_a_pagar } as RegistroLeido;
  expect(sinCuadrar([registro])).toEqual(dudoso ? [registro] : []);
});

// Day and month are taken by position and not held against a calendar: month 13 passes into the
// date, and its label is just the year. One date alone leaves the end null.
it.each([
  ['#12 del 01/13/2024', ['12', '2024-13-01', null, '2024']],
  ['31/02/2024', ['', '2024-02-31', null, 'Febrero 2024']],
  ['# nada', ['', null, null, '']],
])('the period %j', (text, [numero, periodo_inicio, periodo_fin, periodo_label]) => {
  expect(parsePeriodo(text)).toEqual({ numero, periodo_inicio, periodo_fin, periodo_label });
});

it('payslips write money and days in their own way', () => {
  expect([1234567, 999, '1000', 1234.5, -1500, -150, null, 'abc'].map(formatPesos)).toEqual(
    ['1.234.567', '999', '1.000', '1.235', '-1.500', '-150', '0', '0'].map((text) => `$ ${text}`),
  );
  // The number 0 is a quantity and stays "0"; only null and the empty text become a dash.
  expect([null, '', 0, '15,50', '10.126', '30.00', ' N/A '].map(formatCantidad)).toEqual(['—', '—', '0', '15.5', '10.13', '30', 'N/A']);
});
