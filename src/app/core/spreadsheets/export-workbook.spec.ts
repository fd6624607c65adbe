/*
 * Exports small lists, then reads the saved file back, so that a cell is judged by what arrives in
 * the workbook. savedFiles() runs before each export, since its array is looked at afterwards. The
 * zone is fixed because dates are written and formatted by the local clock.
 */
import { inZone } from '@testing/in-zone';
import { savedFiles } from '@testing/saved-files';
import { exportWorkbook, formatDateDmy, formatDateTimeDmy, refLabel } from './export-workbook';
import { readWorkbook } from './workbook';

const columns = (...labels: string[]) => labels.map((label) => ({ key: label, label }));

describe('exportWorkbook', () => {
  inZone('America/Bogota');

  it('writes one sheet per list, each value as its kind of cell', async () => {
    const saved = savedFiles();
    const filas = [
      {
        n: 0,
        si: false,
        texto: '=1+1',
        falta: null,
        fecha: new Date(2026, 2, 5, 8, 7),
        sedes: [{ nombre: 'A' }, { nombre: '', label: 'x' }, 'B'],
        otra: { x: 1 },
      },
      null,
    ];
    await exportWorkbook('casos', [
      { name: 'Informe: ventas/mes', rows: filas, columns: columns('n', 'si', 'texto', 'falta', 'fecha', 'sedes', 'otra') },
      { name: '[]', rows: [{ a: 2 }], columns: [{ key: 'a', label: 'Doble', formatter: ({ a }) => a * 2 }] },
      { name: 'x'.repeat(40), rows: [], columns: columns('Vacía') },
    ]);
    expect(saved.map(({ name }) => name)).toEqual(['casos.xlsx']);
    const sheets = await readWorkbook(saved[0]!.file);
    // Forbidden signs are dropped, not replaced; '[]' leaves nothing and becomes Hoja1; 40 letters
    // are cut to 31.
    expect(sheets.map(({ name }) => name)).toEqual(['Informe ventasmes', 'Hoja1', 'x'.repeat(31)]);
    // An empty nombre still wins over label inside a cell, hence the gap between A and B; refLabel
    // skips empty names instead.
    expect(sheets.map(({ values }) => values.slice(0, 2))).toEqual([
      [
        ['n', 'si', 'texto', 'falta', 'fecha', 'sedes', 'otra'],
        [0, false, '=1+1', '', '2026-03-05 08:07', 'A ·  · B', '{"x":1}'],
      ],
      [['Doble'], [4]],
      [['Vacía']],
    ]);
  });

  it('fits the columns to their labels', async () => {
    const saved = savedFiles();
    const labels = [7, 8, 14, 30, 34].map((length) => 'L'.repeat(length));
    await exportWorkbook('a.XLSX', [{ name: 'A', rows: [], columns: [...columns(...labels), { key: 'x', label: 'L', width: 50 }] }]);
    expect(saved[0]!.name).toBe('a.XLSX.xlsx');
    const { read } = await import('@e965/xlsx');
    const book = read(await saved[0]!.file.arrayBuffer(), { cellStyles: true });
    // 34 letters land exactly on the limit, 34 + 6 = 40; a width that the column gives itself, 50,
    // isn't held to it.
    expect(book.Sheets['A']!['!cols']!.map(({ width }) => Math.floor(width!))).toEqual([12, 18, 26, 36, 40, 50]);
  });

  // A bare day is midnight in Greenwich, 19:00 of the day before in Bogotá; 0 counts as no date,
  // not as 1970.
  it.each([
    ['2026-03-05', '04/03/2026', '04/03/2026 19:00'],
    ['2026-03-05T10:00:00-05:00', '05/03/2026', '05/03/2026 10:00'],
    ['', '', ''],
    [0, '', ''],
    ['abc', '', ''],
  ])('formats the date %s', (value, day, time) => {
    expect([formatDateDmy(value), formatDateTimeDmy(value)]).toEqual([day, time]);
  });

  it('names a reference', () => {
    // The fallback is for what is no object: a record without a name gives the empty text even
    // when a fallback is passed.
    expect([refLabel({ nombre: '', label: 'Bodega' }), refLabel('65f', '—'), refLabel({}, '—'), refLabel(null)]).toEqual([
      'Bodega',
      '—',
      '',
      '',
    ]);
  });
});
