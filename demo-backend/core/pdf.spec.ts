import { PDFDocument } from '@cantoo/pdf-lib';
import type { Content } from 'pdfmake/interfaces';
import { pdf } from './pdf';
import { pdfTable } from './pdf-parts';

const pagesOf = async (...content: Content[]): Promise<number> =>
  (await PDFDocument.load((await pdf('acta.pdf', { content })).bytes)).getPageCount();

it('opens no blank page for the room below its last line', async () => {
  const rows = pdfTable(
    ['Hora'],
    Array.from({ length: 32 }, () => ['10:00']),
  );
  const heights = Array.from({ length: 12 }, (_, index) => index * 8);
  const pages = (last: Content) => Promise.all(heights.map((height) => pagesOf({ text: '10:00', margin: [0, height, 0, 0] }, last, '')));
  const wanted = await pages({ ...rows, margin: [0, 4, 0, 0] });
  expect(new Set(wanted)).toEqual(new Set([1, 2]));
  expect(await pages(rows)).toEqual(wanted);
});
