import { afterEveryRender, ChangeDetectionStrategy, Component, DOCUMENT, inject, signal } from '@angular/core';
import { AuthService } from '@core/session/auth-service';

/** Without what is only for the eyes. */
const textOf = (heading: Element): string =>
  Array.from(heading.childNodes, (part) => ((part as Partial<Element>).ariaHidden === 'true' ? '' : part.textContent))
    .join('')
    .replace(/\s+/g, ' ')
    .trim();

/** The page's heading is its title in the browser's tab, and whoever can't see a new page hears that it is there. */
@Component({
  selector: 'mv-page-title',
  template: '<p class="sr-only" aria-live="polite">{{ title() }}</p>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageTitle {
  protected readonly title = signal('');

  constructor() {
    const document = inject(DOCUMENT);
    const { away } = inject(AuthService);
    afterEveryRender({
      read: () => {
        const headings = document.querySelectorAll('h1');
        // Signed out elsewhere, the page below is nobody's to read.
        const heading = headings[away() ? headings.length - 1 : 0];
        const title = heading && textOf(heading);
        if (!title || title === this.title()) return;
        this.title.set(title);
        document.title = `${title} — Zoduva`;
      },
    });
  }
}
