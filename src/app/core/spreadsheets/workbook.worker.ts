import { workbookBytes } from './workbook-bytes';
import type { Sheet } from './workbook';

/* Makes workbooks beside the page, which stays free meanwhile. */
addEventListener('message', ({ data }: MessageEvent<readonly Sheet[]>) => {
  const bytes = workbookBytes(data);
  postMessage(bytes, { transfer: [bytes] });
});
