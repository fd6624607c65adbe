/*
 * Checks how a filled template becomes rows: days alone through aFecha, whole workbooks written
 * and read back in memory, a text file with semicolons, and the doubts that leerFilas reports. The
 * workbook cases pass through the real reader, so they also cover what the file format does to
 * dates, long numbers and zeros.
 */
import { utils, write } from '@e965/xlsx';
import { csvText } from '@core/spreadsheets/csv';
import { readWorkbook } from '@core/spreadsheets/workbook';
import { aFecha, COLUMNAS, filasDe, leerFilas } from './filas-importadas';

/**
 * Takes the month from 1 and builds local midnight as aFecha does, so the expected values hold in
 * whatever time zone the tests run.
 */
const dia = (year: number, month: number, day: number): string => new Date(year, month - 1, day).toISOString();

// The day comes first and two-digit years fall in the 2000s. 31/02 rolls over to 3 March, as Date
// counts it, and an English date gives null although the platform could parse it.
it.each([
  ['5/3/2025', dia(2025, 3, 5)],
  ['05-03-2025', dia(2025, 3, 5)],
  ['05/03/25', dia(2025, 3, 5)],
  ['31/02/2025', dia(2025, 3, 3)],
  ['2025-03-05', dia(2025, 3, 5)],
  ['2025-03-05 00:00:00', dia(2025, 3, 5)],
  ['Torre 3', null],
  ['March 5, 2025', null],
  ['', null],
])('reads the day %s', (texto, expected) => {
  expect(aFecha({ texto, valor: texto })).toBe(expected);
});

/**
 * Values follow the order of COLUMNAS. With the titles in row 1 these are rows 2 to 5: a full one,
 * an empty one, one without a system, and one with words where a code or a number is due.
 */
const FILAS = [
  [
    'CCTV',
    'Camara_Domo',
    'CAM-01',
    'Óptima',
    'X',
    358240000000000,
    'Portería',
    ' TERCERO ',
    'Ana',
    new Date(2025, 2, 5),
    '05/03/26',
    90,
    'Ñ',
  ],
  [],
  ['', 'camara_domo', 'sin sistema'],
  ['cctv', 'nvr', '', '', '', '0012', '', 'la casa', '', '', '', 'noventa', ''],
];

it.each(['xlsx', 'biff8'] as const)('takes dates, long serials and codes as they are from a %s file', async (bookType) => {
  // Titles in capitals have to be known as well. Cell F5, changed below, is the serial of the last
  // row: it holds the number 12 and only displays 0012.
  const sheet = utils.aoa_to_sheet([COLUMNAS.map((one) => one.toUpperCase()), ...FILAS], { dateNF: 'mm/dd/yy' });
  // Zeros that only the format of the cell shows.
  Object.assign(sheet['F5'] as object, { t: 'n', v: 12, z: '0000' });
  const bytes = write({ SheetNames: ['Hoja'], Sheets: { Hoja: sheet } }, { type: 'array', bookType }) as ArrayBuffer;
  const [hoja] = await readWorkbook(new Blob([bytes]));
  const filas = filasDe(hoja!);
  // Rows 3 and 4 are left out, yet they still count in the numbering.
  expect(filas.map(({ numero }) => numero)).toEqual([2, 5]);
  expect(filas[0]!.fila).toEqual({
    sistema: 'cctv',
    tipo_elemento: 'camara_domo',
    codigo: 'CAM-01',
    marca: 'Óptima',
    modelo: 'X',
    serial: '358240000000000',
    ubicacion: 'Portería',
    propiedad: 'tercero',
    propietario_nombre: 'Ana',
    observaciones: 'Ñ',
    fecha_instalacion: dia(2025, 3, 5),
    garantia_hasta: dia(2026, 3, 5),
    mantenimiento_intervalo_dias: 90,
  });
  // An unknown kind of ownership falls back to 'propio', and "noventa", which isn't a number, to
  // 0.
  expect(filas[1]!.fila).toMatchObject({ serial: '0012', propiedad: 'propio', fecha_instalacion: null, mantenimiento_intervalo_dias: 0 });
});

it('reads a text file with semicolons and accents; other titles are not known', async () => {
  const row = ['cctv', 'nvr', 'Ñ-1', '', '', '358240000000000', '', '', '', '05/03/2025', '', '30', ''];
  const read = async (titles: readonly string[]) => filasDe((await readWorkbook(new Blob([csvText([titles, row], ';')])))[0]!);
  const [leida] = await read(COLUMNAS);
  expect(leida!.fila).toMatchObject({
    codigo: 'Ñ-1',
    serial: '358240000000000',
    fecha_instalacion: dia(2025, 3, 5),
    mantenimiento_intervalo_dias: 30,
  });
  // "Sistema" is neither the title itself nor all capitals, so no column is found and no row names
  // a system.
  expect(await read(COLUMNAS.map((one) => one.charAt(0).toUpperCase() + one.slice(1)))).toEqual([]);
});

it('names what it could not read, and keeps long numbers as they were typed', () => {
  const filas = leerFilas({
    texts: [
      ['sistema', 'tipo_elemento', 'codigo', 'fecha_instalacion', 'mantenimiento_intervalo_dias'],
      ['cctv', 'camara', '7.70123E+12', '2027/12/31', '90 días'],
      ['cctv', '', 'A-2', '', ''],
    ],
    values: [[], ['cctv', 'camara', 7_701_234_567_890, '2027/12/31', '90 días'], ['cctv', '', 'A-2', '', '']],
  });
  // The first row has two doubts, a year-first date with slashes and "90 días"; the second has
  // just the missing element, which ends the check.
  expect(filas.map(({ numero, dudas }) => [numero, dudas.length])).toEqual([
    [2, 2],
    [3, 1],
  ]);
  expect(filas[0]!.fila.codigo).toBe('7701234567890');
});
