import { ChangeDetectionStrategy, Component, computed, ElementRef, inject, input, ViewEncapsulation } from '@angular/core';
import { webAddress } from '@core/files/stored-file';
import { breakableBlanks, normalizeEditorLists } from '@shared/controls/editor-lists';

/**
 * Formatted text that was stored or comes from elsewhere, without anything that could run. A link to a place in the
 * text scrolls there; every other one opens a tab of its own, so nobody loses what is open here:
 *
 *   <mv-rich-text class="max-h-[60vh] overflow-y-auto" [html]="reglamento.html" />
 */
@Component({
  selector: 'mv-rich-text',
  template: '<div [innerHTML]="shown()"></div>',
  styleUrl: './rich-text.css',
  encapsulation: ViewEncapsulation.None,
  // Contained: whatever the text brings along, it covers nothing outside.
  host: { class: 'block [contain:content]', '(click)': 'follow($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RichText {
  readonly html = input.required<string | null | undefined>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly shown = computed(() => readable(breakableBlanks(normalizeEditorLists(this.html()))));

  protected follow(event: Event): void {
    const target = event.target instanceof Element ? event.target.closest('a') : null;
    const place = /^#(.*)/.exec(target?.getAttribute('href') ?? '')?.[1];
    if (place === undefined) return;
    event.preventDefault();
    this.host.getElementsByClassName(placeClass(place))[0]?.scrollIntoView({ behavior: 'smooth' });
  }
}

const placeClass = (name: string): string => `lugar-${name.replace(/\s/g, '')}`;

/**
 * The framework's sanitiser, which has the last word, drops styles and identifiers. Alignment and the places that
 * links point at survive as what it keeps. Classes go: they would be the console's own.
 */
function readable(markup: string): string {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  for (const element of body.querySelectorAll<HTMLElement>('[class],[style],[id],[name]')) {
    const align = element.style.textAlign || /ql-align-(\w+)/.exec(element.className)?.[1];
    const indent = /ql-indent-\d/.exec(element.className)?.[0];
    const place = element.id || element.getAttribute('name');
    for (const name of ['class', 'style', 'id', 'name']) element.removeAttribute(name);
    if (align) element.setAttribute('align', align);
    if (indent) element.classList.add(indent);
    if (place) element.classList.add(placeClass(place));
  }
  // Without a word on it, whoever reads by ear would hear its address.
  for (const picture of body.querySelectorAll('img:not([alt])')) picture.setAttribute('alt', '');
  for (const link of body.querySelectorAll('a[href]:not([href^="#"])')) {
    const typed = link.getAttribute('href') ?? '';
    const address = /^(mailto|tel):/i.test(typed) ? typed : webAddress(typed);
    if (address) {
      link.setAttribute('href', address);
      link.setAttribute('target', '_blank');
      link.setAttribute('rel', 'noopener noreferrer');
    } else link.removeAttribute('href');
  }
  return body.innerHTML;
}
