import type { WorkbookWork } from './workbook';
import { workbookBytes } from './workbook-bytes';
import { sheetsOf } from './workbook-sheets';

/* Makes and reads workbooks beside the page, which stays free meanwhile. */
addEventListener('message', ({ data }: MessageEvent<WorkbookWork>) => {
  if (data instanceof ArrayBuffer) {
    postMessage(sheetsOf(data));
  } else {
    const bytes = workbookBytes(data);
    postMessage(bytes, { transfer: [bytes] });
  }
});
