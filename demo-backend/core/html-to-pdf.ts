import htmlToPdfmake from 'html-to-pdfmake';
import { JSDOM } from 'jsdom';
import type { Content } from 'pdfmake/interfaces';

/** Any other picture would make the whole document fail. */
const SHOWN = /^data:image\/(png;base64,iVBORw0KGgo|jpeg;base64,\/9j\/)/;

/** As large as in the company's other documents. */
const SIZES = { h1: 17, h2: 14, h3: 12.5, h4: 11.5, h5: 10.5, h6: 10.5 };
const STYLES = {
  ...Object.fromEntries(Object.entries(SIZES).map(([name, fontSize]) => [name, { fontSize, bold: true, marginTop: 8, marginBottom: 4 }])),
  p: { margin: [0, 2, 0, 6] },
  a: { color: '#1d4ed8' },
};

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
    // A heading doesn't stay behind alone at the foot of a page.
    if (element.localName in SIZES) element.dataset['pdfmake'] = '{"headlineLevel":1}';
    if (element.localName === 'table') {
      const headerRows = element.querySelectorAll(':scope > thead > tr').length;
      element.dataset['pdfmake'] = JSON.stringify({ dontBreakRows: true, headerRows });
    }
    if (element.localName === 'img') {
      if (pictures && SHOWN.test(element.getAttribute('src') ?? '')) element.dataset['pdfmake'] = '{"maxWidth":480,"maxHeight":640}';
      else element.remove();
    }
  }
  return htmlToPdfmake(body.innerHTML, { window: window as never, tableAutoSize: true, defaultStyles: STYLES }) as Content;
}
