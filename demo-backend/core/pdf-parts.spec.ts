import { pdfTable } from './pdf-parts';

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
