/*
 * Converts the bytes of a file to HTML in a worker made for that one call, or on the calling
 * thread where Worker does not exist. A null answer and a worker error both become a rejection.
 */
import type { WordText } from './word-to-html';

/** The text of a .docx file. Fails when it is none. */
export async function readWord(file: Blob): Promise<WordText> {
  const bytes = await file.arrayBuffer();
  if (typeof Worker === 'undefined') return (await import('./word-to-html')).wordToHtml(bytes);
  const worker = new Worker(new URL('./word.worker', import.meta.url), { type: 'module' });
  return new Promise<WordText>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<WordText | null>) => {
      if (data) resolve(data);
      else reject(new Error('The document could not be converted'));
    };
    worker.onerror = ({ message }) => {
      reject(new Error(message || 'The worker for Word documents failed'));
    };
    // Transfers the buffer instead of copying it, so bytes is detached here from now on.
    worker.postMessage(bytes, [bytes]);
  }).finally(() => {
    // Runs on success and on failure, so no worker outlives its call.
    worker.terminate();
  });
}
