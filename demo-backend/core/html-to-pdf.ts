import htmlToPdfmake from 'html-to-pdfmake';
import { JSDOM } from 'jsdom';
import type { Content } from 'pdfmake/interfaces';

/** Any other picture would make the whole document fail. */
const SHOWN = /^data:image\/(png;base64,iVBORw0KGgo|jpeg;base64,\/9j\/)/;

/** What a PDF can't show, and would fail for. */
const UNPRINTABLE = 'svg, tr:not(:has(td, th)), table:not(:has(td, th))';

/** Stored rich text as the content of a PDF, with its headings, lists, tables, pictures and jumps. */
export function fromHtml(html: string, { pictures = true } = {}): Content {
  const { window } = new JSDOM();
  const { body } = new window.DOMParser().parseFromString(html, 'text/html');
  for (const element of body.querySelectorAll(UNPRINTABLE)) element.remove();
  const ids = new Set<string>();
  for (const element of body.querySelectorAll<HTMLElement>('*')) {
    // What the text says of its own printing doesn't count.
    element.removeAttribute('data-pdfmake');
    if (element.id && ids.size === ids.add(element.id).size) element.removeAttribute('id');
    const side = /ql-align-(\w+)/.exec(element.className)?.[1];
    if (side) element.style.textAlign = side;
    // The document has one font.
    element.style.fontFamily = '';
    element.removeAttribute('face');
    if (element.localName === 'table') {
      const headerRows = element.querySelectorAll(':scope > thead > tr').length;
      element.dataset['pdfmake'] = JSON.stringify({ dontBreakRows: true, headerRows });
    }
    if (element.localName === 'img') {
      if (pictures && SHOWN.test(element.getAttribute('src') ?? '')) element.dataset['pdfmake'] = '{"maxWidth":480,"maxHeight":640}';
      else element.remove();
    }
  }
  return htmlToPdfmake(body.innerHTML, { window: window as never, tableAutoSize: true }) as Content;
}
