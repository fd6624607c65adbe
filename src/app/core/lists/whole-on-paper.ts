import { ApplicationRef, signal } from '@angular/core';

const printing = signal(false);

/** Somebody prints: lists that are drawn as far as one scrolls have to be there to their end. */
export const onPaper = printing.asReadonly();

/** The browser takes the page as it stands once it was told, so it is drawn at once. */
export function wholeOnPaper(document: Document, app: ApplicationRef): void {
  const tell = (on: boolean) => (): void => {
    printing.set(on);
    app.tick();
  };
  document.defaultView?.addEventListener('beforeprint', tell(true));
  document.defaultView?.addEventListener('afterprint', tell(false));
}
