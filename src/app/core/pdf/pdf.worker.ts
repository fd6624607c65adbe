import pdfmake from 'pdfmake/build/pdfmake';
import fonts from 'pdfmake/build/vfs_fonts';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';

pdfmake.addVirtualFileSystem(fonts);
// Texts that people typed must not fetch addresses.
pdfmake.setUrlAccessPolicy(() => false);

// A heavier rule under the titles and thin ones between the rows, which keep off the edges of a coloured row.
pdfmake.addTableLayouts({
  lista: {
    hLineWidth: (row, { table }) => (row === 0 || row === table.body.length ? 0 : row === table.headerRows ? 1.5 : 0.5),
    hLineColor: (row, { table }) => (row === table.headerRows ? '#0F2A5C' : '#cbd5e1'),
    vLineWidth: () => 0,
    paddingLeft: () => 5,
    paddingRight: () => 5,
    paddingTop: () => 3,
    paddingBottom: () => 3,
  },
});

/** Whoever holds some of many pages has to know which. A single page needs no number. */
const footer: TDocumentDefinitions['footer'] = (page, pages) =>
  pages > 1 ? { text: `Página ${page} de ${pages}`, alignment: 'right', fontSize: 8, color: '#64748b', margin: [40, 12, 40, 0] } : '';

addEventListener('message', ({ data }: MessageEvent<TDocumentDefinitions>) => {
  pdfmake
    .createPdf({ pageSize: 'LETTER', footer, ...data })
    .getBlob()
    .then((file) => {
      postMessage(file);
    })
    .catch((error: unknown) => {
      console.error(error);
      postMessage(null);
    });
});
