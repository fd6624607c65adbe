/*
 * Checks the exact text of a .csv file and that the workbook reader gets the same cells back.
 */
import { savedFiles } from '@testing/saved-files';
import { csvText, saveCsv } from './csv';
import { readWorkbook } from './workbook';

// Null becomes an empty quoted cell, inner quotes are doubled, and a line break stays inside its
// cell.
it('quotes every cell and separates them as the file asks', () => {
  expect(
    csvText(
      [
        ['Tipo', 'Año'],
        ['"Riña"\nen patio', null],
        [3.5, false],
      ],
      ';',
    ),
  ).toBe('\uFEFF"Tipo";"Año"\n"""Riña""\nen patio";""\n"3.5";"false"');
});

// Numbers keep their sign without an apostrophe, phone numbers and percentages included. A lone
// '-' has nothing after it to run.
it.each([
  ['=HYPERLINK("http://x")', `'=HYPERLINK("http://x")`],
  ['@SUM(A1)', `'@SUM(A1)`],
  ['+1+cmd|x', `'+1+cmd|x`],
  ['- Sin novedad', `'- Sin novedad`],
  ['\t=1', `'\t=1`],
  ['-1.500,5', '-1.500,5'],
  ['+57 315 5550101', '+57 315 5550101'],
  ['-12%', '-12%'],
  ['-', '-'],
  ['a=1', 'a=1'],
])('writes %j as text, never as a formula', (typed, written) => {
  expect(csvText([[typed]])).toBe(`\uFEFF"${written.replaceAll('"', '""')}"`);
});

// '001' must keep its zeros, and the comma inside a cell must not split it.
it('comes back as it was written', async () => {
  const saved = savedFiles();
  saveCsv('informe', [
    ['Puesto', 'Días'],
    ['Peñón, "Sur"', '001'],
  ]);
  expect(saved[0]!.name).toBe('informe.csv');
  expect((await readWorkbook(saved[0]!.file))[0]!.texts).toEqual([
    ['Puesto', 'Días'],
    ['Peñón, "Sur"', '001'],
  ]);
});
