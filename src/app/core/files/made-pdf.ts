import { defer, Observable, tap } from 'rxjs';
import { saveFile } from './save-file';
import { openStored, webAddress } from './stored-file';

const WAITING = 'Generando el documento…';

/**
 * Shows a PDF that the backend makes in a tab of its own:
 *
 *   this.pdf.run(pdfInNewTab(this.api.download(apiPath`/un/${id}/pdf`), 'estudio.pdf'), {
 *     failed: (error) => this.messages.failure('No se pudo generar el PDF', error),
 *   });
 *
 * The tab opens in the click itself, or the browser would block it. It closes when the file didn't come,
 * and where no tab may open, the file is downloaded under the name.
 */
export function pdfInNewTab(request: Observable<Blob>, name: string): Observable<Blob> {
  return defer(() => {
    const tab = waitingTab();
    return request.pipe(
      tap({
        next: (file) => {
          if (!tab) saveFile(file, name);
          else if (!tab.closed) show(file, tab);
        },
        error: () => tab?.close(),
      }),
    );
  });
}

/**
 * The same for a document that the backend keeps: the answer says where. The tab also closes when it doesn't.
 *
 *   this.guardar.run(addressInNewTab(this.api.post<{ acta_url?: string }>(path, body), ({ acta_url }) => acta_url), …);
 */
export function addressInNewTab<Answer>(
  request: Observable<Answer>,
  addressOf: (answer: Answer) => string | null | undefined,
): Observable<Answer> {
  return defer(() => {
    const tab = waitingTab();
    return request.pipe(
      tap({
        next: (answer) => {
          const address = webAddress(addressOf(answer));
          if (!address) tab?.close();
          else if (!tab) openStored(address);
          else if (!tab.closed) tab.location.replace(address);
        },
        error: () => tab?.close(),
      }),
    );
  });
}

function waitingTab(): Window | null {
  const tab = window.open('', '_blank');
  if (tab) {
    tab.opener = null;
    tab.document.title = WAITING;
    tab.document.body.textContent = WAITING;
  }
  return tab;
}

/** Whatever came is read as a PDF: a page would run with the console's own rights there. */
function show(file: Blob, tab: Window): void {
  const address = URL.createObjectURL(new Blob([file], { type: 'application/pdf' }));
  tab.location.replace(address);
  setTimeout(() => {
    URL.revokeObjectURL(address);
  }, 60_000);
}
