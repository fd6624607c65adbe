import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app-config';
import { AppRoot } from './app/app-root';

/** The built page asks for its stylesheet as one for paper, so that the preloader doesn't wait for it. Every screen does. */
async function dressed(): Promise<void> {
  const early = document.querySelector<HTMLLinkElement>('link[rel="stylesheet"][media="print"]');
  if (!early) return;
  // The same file once more, not another request: what became of the first one may have been told before anybody listened.
  const sheet = early.cloneNode() as HTMLLinkElement;
  sheet.media = 'all';
  await new Promise((done) => {
    sheet.addEventListener('load', done);
    sheet.addEventListener('error', done);
    early.after(sheet);
  });
  early.remove();
}

dressed()
  .then(() => bootstrapApplication(AppRoot, appConfig))
  .catch((error: unknown) => {
    console.error(error);
  });
