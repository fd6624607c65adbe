import pdfmake from 'pdfmake/build/pdfmake';
import fonts from 'pdfmake/build/vfs_fonts';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';

pdfmake.addVirtualFileSystem(fonts);
// Texts that people typed must not fetch addresses.
pdfmake.setUrlAccessPolicy(() => false);

addEventListener('message', ({ data }: MessageEvent<TDocumentDefinitions>) => {
  pdfmake
    .createPdf({ pageSize: 'LETTER', ...data })
    .getBlob()
    .then((file) => {
      postMessage(file);
    })
    .catch((error: unknown) => {
      console.error(error);
      postMessage(null);
    });
});
