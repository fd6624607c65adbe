/*
 * Takes workbooks through both directions: sheets are written, caught by savedFiles() and read
 * again, or files are built with the library itself to stand for those of other programs. Where
 * the reader would hide a detail, such as styles, frozen rows, widths or heights, the saved bytes
 * are opened with the library instead. The rest covers .csv text, refused files and the conversion
 * between rows and records, which needs no file.
 */
import { inZone } from '@testing/in-zone';
import { savedFiles } from '@testing/saved-files';
import { read, utils, write } from '@e965/xlsx';
import { asRecords, fromRecords, readWorkbook, typedRows, writeWorkbook } from './workbook';

/**
 * Functions rather than constants, so that each date is made while a test runs and its local hours
 * belong to the zone in force then.
 */
const day = (): Date => new Date(2026, 0, 5);
const moment = (): Date => new Date(2026, 0, 5, 14, 30);

// Behind, at and ahead of Greenwich: cells hold the time on the wall, so a slip into UTC would
// move the day or the hour in at least one of these zones.
describe.each(['America/Bogota', 'UTC', 'Asia/Tokyo'])('a workbook in %s', (zone) => {
  inZone(zone);

  it('comes back as it was written, dates as dates', async () => {
    const saved = savedFiles();
    await writeWorkbook('turnos', [
      {
        name: 'Programación',
        widths: [30],
        rows: [['Puesto', 'Día'], [], ['=HYPERLINK("x")', day(), 1234567, true], ['x'.repeat(40_000), moment(), '0012']],
      },
      { name: 'programación', rows: [] },
    ]);
    const [turnos, other] = await readWorkbook(saved[0]!.file);
    // The longest row has four cells, so shorter ones are filled up with null, and the blank row
    // keeps its place.
    expect(turnos!.values.slice(0, 3)).toEqual([
      ['Puesto', 'Día', null, null],
      [null, null, null, null],
      ['=HYPERLINK("x")', day(), 1234567, true],
    ]);
    // The first cell is passed over because its 40,000 letters were cut to the 32,767 that a cell
    // may hold.
    expect(turnos!.values[3]!.slice(1)).toEqual([moment(), '0012', null]);
    // The two names differ only in their capitals, which the format counts as the same, so the
    // second gets a number.
    expect(other).toEqual({ name: 'programación 2', texts: [], values: [] });
    expect(turnos!.texts[2]).toEqual(['=HYPERLINK("x")', '05/01/2026', '1234567', 'TRUE']);
    expect(turnos!.texts[3]!.slice(1)).toEqual(['05/01/2026 14:30', '0012', '']);
  });

  it('is read from other programs, old ones too, as it is displayed there', async () => {
    const sheet = utils.aoa_to_sheet([['', 'Cédula', 'Neto', 'Fecha'], [], ['', 1144038217, 1234567.5, 46027]], { sheetStubs: false });
    // Nothing is left in column A, and the sheet's own range begins at B. Reading starts at A all
    // the same, so the places of the cells still match their column letters.
    delete sheet['A1'];
    delete sheet['A3'];
    sheet['!ref'] = 'B1:D3';
    Object.assign(sheet['C3'] as object, { z: '#,##0' });
    // The built-in day format, which every program shows in its own way.
    Object.assign(sheet['D3'] as object, { z: 'm/d/yy' });
    const book = { SheetNames: ['K42'], Sheets: { K42: sheet } };
    for (const bookType of ['xlsx', 'biff8'] as const) {
      const file = new Blob([write(book, { type: 'array', bookType }) as ArrayBuffer]);
      const [k42] = await readWorkbook(file);
      expect(k42!.texts).toEqual([
        ['', 'Cédula', 'Neto', 'Fecha'],
        ['', '', '', ''],
        ['', '1144038217', '1,234,568', '05/01/2026'],
      ]);
      // 46027 is the number of days from 30 December 1899 to 5 January 2026. The values keep the
      // half that the displayed 1,234,568 has rounded away.
      expect(k42!.values[2]).toEqual([null, 1144038217, 1234567.5, day()]);
    }
  });
});

it('gives phones and document numbers as they were typed, whatever the sheet makes of them', async () => {
  const sheet = utils.aoa_to_sheet([[573001234567, 1144038217, 101, '0310', 12.5, new Date(2026, 0, 5)]], { cellDates: true });
  for (const [cell, z] of Object.entries({ B1: '#,##0', C1: '0000', F1: 'dd/mm/yyyy' })) Object.assign(sheet[cell] as object, { z });
  const file = new Blob([write({ SheetNames: ['Base'], Sheets: { Base: sheet } }, { type: 'array', bookType: 'xlsx' }) as ArrayBuffer]);
  const [base] = await readWorkbook(file);
  expect(base!.texts[0]!.slice(0, 2)).toEqual(['5.73001E+11', '1,144,038,217']);
  // A number whose text isn't purely digits is taken from its value, as with 5.73001E+11 and
  // 1,144,038,217. The 101 displayed as 0101 is all digits, so the text wins and the zero stays;
  // texts and dates keep what is displayed.
  expect(typedRows(base!)).toEqual([['573001234567', '1144038217', '0101', '0310', '12.5', '05/01/2026']]);
});

it('names its sheets as the format allows, whatever people call their forms', async () => {
  const saved = savedFiles();
  await writeWorkbook(
    'respuestas',
    ["Revisión 'norte'", 'history', `${'x'.repeat(30)}'s`].map((name) => ({ name, rows: [['a']] })),
  );
  // The name is cut before its apostrophes are trimmed: the 32 letters of the last one become 31
  // that end in an apostrophe, and then 30. The other order would leave it at the end.
  expect((await readWorkbook(saved[0]!.file)).map(({ name }) => name)).toEqual(["Revisión 'norte", 'history 2', 'x'.repeat(30)]);
});

describe('a .csv file', () => {
  const rows = [
    ['Nombre', 'Nació', 'Valor'],
    ['Ñáñez; José', '05/01/2026', '12,5'],
    ['00123', '1-2', ''],
  ];
  const semicolons = 'Nombre;Nació;Valor\r\n"Ñáñez; José";05/01/2026;12,5\r\n00123;1-2;';
  const commas = 'Nombre,Nació,Valor\nÑáñez; José,05/01/2026,"12,5"\n00123,1-2,\n';
  // The accented letters used here have the same number in Windows-1252 as in a JavaScript string,
  // so no table is needed; a sign such as € would come out wrong.
  const windows1252 = (text: string): Uint8Array<ArrayBuffer> => Uint8Array.from(text, (letter) => letter.charCodeAt(0));

  // In the Windows-1252 cases the ó of "Nació" is followed by a separator, which is invalid UTF-8,
  // and that is what sends the reader to the older encoding.
  it.each<[string, BlobPart]>([
    ['with ; in UTF-8', semicolons],
    ['with ; in UTF-8 and its mark', `\uFEFF${semicolons}`],
    ['with ; in Windows-1252', windows1252(semicolons)],
    ['with , in UTF-8', commas],
    ['with , in Windows-1252', windows1252(commas)],
  ])('%s keeps every value as it was typed', async (_, content) => {
    const file = new Blob([content]);
    const [sheet] = await readWorkbook(file);
    expect(sheet!.texts).toEqual(rows);
    expect(sheet!.values.flat().every((value) => value === null || typeof value === 'string')).toBe(true);
  });
});

it('separates a .csv file as its first line does, whatever stands further down', async () => {
  const texts = async (content: string) => (await readWorkbook(new Blob([content])))[0]!.texts;
  // Quoted parts are removed before the marks are counted, so the comma in "Cargo, área" doesn't
  // compete with the semicolon.
  expect(await texts('ID;"Cargo, área"\n1;a, b, c, d\n2;"e, f, g"')).toEqual([
    ['ID', 'Cargo, área'],
    ['1', 'a, b, c, d'],
    ['2', 'e, f, g'],
  ]);
  // No mark occurs in the header, so the tab, first in the list, wins the tie and the semicolon
  // below stays within its cell.
  expect(await texts('Nombre\nÁlvarez; Ana\n')).toEqual([['Nombre'], ['Álvarez; Ana']]);
});

it('reads a sheet to its last cell, however far its colours go', async () => {
  const sheet = { A2: { t: 's', v: '0101' }, '!ref': 'A1:C20000' };
  const file = new Blob([
    write({ SheetNames: ['Unidades'], Sheets: { Unidades: sheet } }, { type: 'array', bookType: 'xlsx' }) as ArrayBuffer,
  ]);
  // The blank first row is gone too: the range runs from the first row with a cell to the last,
  // here only A2.
  expect(await readWorkbook(file)).toEqual([{ name: 'Unidades', texts: [['0101']], values: [['0101']] }]);
});

it('makes records of rows, without the blank ones, and rows of records', () => {
  const rows = [
    [' nombre ', '', 'nit'],
    ['Alfa', 'x', ''],
    ['', '', ''],
    ['Beta', '', '9'],
  ];
  // The column without a name is dropped together with its x, while an empty nit stays in the
  // record of a row that holds something else.
  expect(asRecords(rows)).toEqual([
    { nombre: 'Alfa', nit: '' },
    { nombre: 'Beta', nit: '9' },
  ]);
  expect(fromRecords('Empresas', [{ nombre: 'Alfa' }, { nombre: 'Beta', nit: 9 }]).rows).toEqual([
    ['nombre', 'nit'],
    ['Alfa', undefined],
    ['Beta', 9],
  ]);
});

it('refuses a file that would swell to gigabytes, and unpacks nothing of it', async () => {
  const bytes = write({ SheetNames: ['A'], Sheets: { A: utils.aoa_to_sheet([['x']]) } }, { type: 'array' }) as ArrayBuffer;
  // These four bytes open an entry in the list at the end of a ZIP file, and the unpacked size
  // stands 24 bytes further on, lowest byte first. Only that declared size is changed; the data
  // stay tiny.
  const listed = new Uint8Array(bytes).findLastIndex((_, at, all) => String.fromCharCode(...all.subarray(at, at + 4)) === 'PK\x01\x02');
  new DataView(bytes).setUint32(listed + 24, 0xffff_ffff, true);
  await expect(readWorkbook(new Blob([bytes]))).rejects.toThrow(/^The file would take 4\d{9} bytes/);
});

// The PDF has to be told by its first bytes, or it would be read as .csv text. The zero bytes in
// the other two keep them from being taken for text.
it.each<[string, BlobPart]>([
  ['a PDF', '%PDF-1.4\n1 0 obj'],
  ['a picture', Uint8Array.from([0x89, 0x50, 0x4e, 0x47, 0, 0, 0, 0])],
  ['a damaged workbook', Uint8Array.from([0x50, 0x4b, 3, 4, 0, 0, 1, 2, 3])],
])('refuses %s', async (_, content) => {
  await expect(readWorkbook(new Blob([content]))).rejects.toThrow();
});

it('keeps the titles in bold and in sight, money apart from other numbers, and columns as wide as their texts', async () => {
  const saved = savedFiles();
  const rows = [['Nómina <de> marzo'], [], ['Nombre', 'Año', 'Neto', new Date(2026, 11, 24)], ['x'.repeat(28), 2026, 1234567]];
  await writeWorkbook('nomina', [
    { name: 'Nómina', rows, headings: 3, amounts: ['Neto'], widths: 'fit' },
    { name: 'Notas', rows: [['Sin títulos'], ['Neto', 1234567], ['Año', 2026]], amounts: ['Neto'] },
  ]);
  const book = read(await saved[0]!.file.arrayBuffer(), { cellStyles: true, cellNF: true, bookFiles: true });
  const { files } = book as unknown as { files: Record<string, { content: Uint8Array }> };
  const text = (name: string): string => new TextDecoder().decode(Uint8Array.from(files[name]!.content));
  const [styles, nomina, notas] = [text('xl/styles.xml'), text('xl/worksheets/sheet1.xml'), text('xl/worksheets/sheet2.xml')];
  // The style comes before the reference because withHeadings inserts it right at the start of the
  // cell.
  const [, style] = /<c s="(\d+)" r="A3"/.exec(nomina)!;
  const formats = /<cellXfs count="(\d+)">(.*)<\/cellXfs>/.exec(styles)!;
  // A new style takes the old count as its place, so the count and the number of entries must both
  // be one more than it.
  expect([Number(formats[1]), formats[2]!.match(/<xf /g)!.length]).toEqual([Number(style) + 1, Number(style) + 1]);
  expect(nomina).toContain('ySplit="3" topLeftCell="A4"');
  expect(notas).not.toContain('<pane');
  const sheet = book.Sheets['Nómina']!;
  // The date among the titles already has a style, which the bold one must not replace, or the
  // cell would show a bare number.
  expect([sheet['B4'].z, sheet['C4'].z, sheet['D3'].z, sheet['A1'].v]).toEqual(['General', '#,##0', 'dd/mm/yyyy', 'Nómina <de> marzo']);
  // Without a row of titles, the first cell of each row decides whether its numbers are money.
  expect(['B2', 'B3'].map((cell) => (book.Sheets['Notas']![cell] as { z: string }).z)).toEqual(['#,##0', 'General']);
  // Longest text plus 2, and at least 10: 28 + 2 = 30 for the names, 7 + 2 = 9 raised to 10 for
  // Neto, and 16 + 2 = 18 for a date.
  expect(sheet['!cols']!.map(({ width }) => Math.floor(width!))).toEqual([30, 10, 10, 18]);
});

// A line has room for the width plus 2. At 18 that is 20: "Fundamentación de" takes 17, and
// "escolta" would make it 25, so it goes below. The single word of 20 letters is broken by the
// width itself, 20 / 8, into 3 lines.
it.each([
  ['Fundamentación de escolta', 18, 2],
  ['Fundamentación de escolta', 26, 1],
  ['No remunerados', 9, 2],
  ['Electroencefalograma', 8, 3],
  ['  Cédula ', 10, 1],
])('gives the title %s in a column of %i the height of its lines', async (title, width, lines) => {
  const saved = savedFiles();
  await writeWorkbook('cursos', [{ name: 'Cursos', rows: [['Cursos'], [title], ['—']], headings: 2, widths: [width] }]);
  const { Sheets } = read(await saved[0]!.file.arrayBuffer(), { cellStyles: true });
  const heights = Sheets['Cursos']!['!rows']?.map((row) => row.hpt) ?? [];
  // A height is written only for more than one line, 14 points each; otherwise the row keeps none
  // of its own.
  expect(heights[1]).toBe(lines > 1 ? lines * 14 : undefined);
});
