import { saveFile } from '@core/files/save-file';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';

/**
 * Makes a PDF and downloads it. It is made beside the page, which long tables would keep from answering; so the
 * document may hold no functions: its table's layout goes by name, `lista` for rows under their titles.
 *
 *   await savePdf('informe.pdf', { pageOrientation: 'landscape', content: [{ layout: 'lista', table: { … } }] });
 */
export async function savePdf(fileName: string, document: TDocumentDefinitions): Promise<void> {
  const worker = new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
  const file = await new Promise<Blob>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Blob | null>) => {
      if (data) resolve(data);
      else reject(new Error('The PDF could not be made'));
    };
    worker.onerror = (event) => {
      // Whoever waits for it tells the person; the browser's console needn't.
      event.preventDefault();
      reject(new Error(event.message || 'The worker for PDFs failed'));
    };
    worker.postMessage(document);
  }).finally(() => {
    worker.terminate();
  });
  saveFile(file, fileName);
}
