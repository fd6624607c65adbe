import { enPalabras, mesEnPalabras, pdfDay, pdfMoment, pdfTable } from './pdf-parts';

it('puts the title of a column of numbers above them', () => {
  const table = pdfTable(['Concepto', 'Total'], [['Portería', { text: '$ 100', alignment: 'right' }]]);
  expect(table).toMatchObject({
    table: {
      body: [
        [
          { text: 'Concepto', bold: true },
          { text: 'Total', alignment: 'right' },
        ],
        {},
      ],
    },
  });
  expect(pdfTable(['Concepto'], [])).toMatchObject({ table: { body: [[{ text: 'Concepto' }]] } });
});

it('writes days as the calendar has them, and moments by the clock in Colombia', () => {
  expect([pdfDay('2026-12-24'), pdfDay('2026-12-25T02:30:00.000Z'), pdfMoment('2026-12-25T02:30:00.000Z')]).toEqual([
    ...['24/12/2026', '24/12/2026', '24/12/2026 21:30'],
  ]);
  expect([pdfDay(null), pdfMoment(''), enPalabras('2026-03-05'), mesEnPalabras('2026-03')]).toEqual([
    ...['—', '—', '5 de marzo de 2026', 'marzo de 2026'],
  ]);
});
