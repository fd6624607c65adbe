import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app-config';
import { AppRoot } from './app/app-root';

/** The stylesheet doesn't hold up the preloader, but no screen shows without it. */
async function dressed(): Promise<void> {
  const sheet = document.querySelector<HTMLLinkElement>('link[rel="stylesheet"][media="print"]');
  if (!sheet) return;
  if (!sheet.sheet) {
    await new Promise((done) => {
      sheet.addEventListener('load', done);
      sheet.addEventListener('error', done);
    });
  }
  // The page does the same by itself, unless a strict policy of the server forbids scripts in attributes.
  sheet.media = 'all';
}

dressed()
  .then(() => bootstrapApplication(AppRoot, appConfig))
  .catch((error: unknown) => {
    console.error(error);
  });
