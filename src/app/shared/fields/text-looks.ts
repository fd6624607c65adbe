/*
 * Whether the editor shows all of a stored text. What it doesn't know is gone with the first key that is pressed in it.
 */

const PICTURES = 'img, video, audio, iframe, object, embed, svg, hr, input';
/**
 * Tags that look the same get one name, so `<strong>` in one text equals `<b>` in the other.
 */
const SAME: Readonly<Record<string, string>> = { STRONG: 'B', EM: 'I', STRIKE: 'S', DEL: 'S', INS: 'U' };
const MARKS = ['B', 'I', 'U', 'S', 'SUB', 'SUP', 'H1', 'H2', 'H3', 'H4', 'H5', 'H6', 'BLOCKQUOTE', 'PRE'];

/** What an element adds to the look of the text in it. */
function ownLooks(element: HTMLElement): string[] {
  const { style, className } = element;
  const tag = SAME[element.tagName] ?? element.tagName;
  const looks = MARKS.includes(tag) ? [tag] : [];
  if (element.matches('a[href]')) looks.push(`link ${element.getAttribute('href') ?? ''}`);
  // A cell's place and spans count as part of its look, so the same words in another cell are a
  // difference. The second cell of the first row gives `TD 0,1 1 1`.
  if (element.matches('td, th')) {
    const row = element.closest('tr');
    const rows = Array.from(element.closest('table')?.querySelectorAll('tr') ?? []);
    const place = [row && rows.indexOf(row), Array.from(row?.children ?? []).indexOf(element)];
    looks.push(`${tag} ${place.join()} ${element.getAttribute('colspan') ?? 1} ${element.getAttribute('rowspan') ?? 1}`);
  }
  // Weights from 600 up are the same mark as the tag: `font-weight: 700` equals `<b>`. The three
  // lines below do likewise for their styles.
  if (/^(bold|[6-9]00)/.test(style.fontWeight)) looks.push('B');
  if (style.fontStyle === 'italic') looks.push('I');
  if (style.textDecoration.includes('underline')) looks.push('U');
  if (style.textDecoration.includes('line-through')) looks.push('S');
  // The first of style, attribute and editor class that is set wins, so the same alignment
  // compares equal however it was written.
  const align = style.textAlign || element.getAttribute('align') || /ql-align-(\w+)/.exec(className)?.[1];
  // Left is how text stands anyway, so naming it is no difference.
  if (align && !['left', 'start'].includes(align)) looks.push(`align ${align}`);
  const color = style.color || element.getAttribute('color');
  if (color) looks.push(`color ${color}`);
  const ground = style.backgroundColor || element.getAttribute('bgcolor');
  if (ground) looks.push(`ground ${ground}`);
  for (const size of [style.fontSize, style.fontFamily, ...(className.match(/ql-(size|font)-\w+/g) ?? [])]) if (size) looks.push(size);
  return looks;
}

/** Each letter and picture with all that gives it its look, and without the blanks, which mean nothing. */
function looksOf(markup: string): string {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  // Looks already worked out, so texts under the same parent don't climb the tree again.
  const known = new Map<Element, string[]>();
  const looks = (element: Element | null): string[] => {
    if (!element || element === body) return [];
    // An element has the looks of all its ancestors below `body`, followed by its own.
    const found = known.get(element) ?? [...looks(element.parentElement), ...ownLooks(element as HTMLElement)];
    known.set(element, found);
    return found;
  };
  const list = (element: Element | null): string => {
    const item = element?.closest('li');
    if (!item) return '';
    // The editor may write a nested item as a class on a flat list. `ql-indent-1` in one list
    // gives 1 + 1 = 2, the same as an item inside two lists, 0 + 2.
    let depth = Number(/ql-indent-(\d)/.exec(item.className)?.[1] ?? 0);
    for (let above = item.parentElement; above; above = above.parentElement) if (above.matches('ul, ol')) depth++;
    return `${item.parentElement?.tagName ?? ''} ${depth}`;
  };

  const parts: { look: string; text: string }[] = [];
  const walk = document.createTreeWalker(body, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT);
  for (let node = walk.nextNode(); node; node = walk.nextNode()) {
    const picture = node instanceof Element && node.matches(PICTURES) ? node : null;
    // A picture is compared by its address and size. Blanks are taken out of text, and the
    // contents of `style` and `script` count as empty.
    const text = picture
      ? ['src', 'width', 'height'].map((name) => picture.getAttribute(name) ?? '').join(' ')
      : node instanceof Text && !node.parentElement?.matches('style, script')
        ? node.data.replace(/\s+/g, '')
        : '';
    if (!text && !picture) continue;
    // The set and the sorting make nesting and repetition irrelevant: `<b><i>` and `<i><b>` both
    // give `B; I`. A picture takes the looks of its parent and adds its tag.
    const look = [...new Set(looks(node.parentElement))].sort().join('; ') + list(node.parentElement) + (picture?.tagName ?? '');
    const last = parts.at(-1);
    // Neighbours of one look are joined, so `<b>a</b><b>b</b>` equals `<b>ab</b>`.
    if (last?.look === look) last.text += text;
    else parts.push({ look, text });
  }
  return JSON.stringify(parts);
}

/** What of a stored text would be lost, in words; nothing when the editor shows all of it. */
export function lostPart(stored: string, shown: string): string {
  if (looksOf(stored) === looksOf(shown)) return '';
  const { body } = new DOMParser().parseFromString(stored, 'text/html');
  // The words name what the stored text contains, a video before a table, and not the place where
  // the two differ.
  if (body.querySelector('video, iframe, object, embed')) return 'un video';
  return body.querySelector('table') ? 'una tabla' : 'un formato';
}

/**
 * Cells in each row, headings included: three rows of two give `2,2,2`.
 */
const shapeOf = (table: HTMLElement): string => Array.from(table.querySelectorAll('tr'), (row) => row.children.length).join();

/** The editor knows only the words in a table: its frame, widths and headings are those that were stored. */
export function withStoredTables(edited: string, stored: string): string {
  // Without a table the text goes back untouched, not even parsed and written anew.
  if (!edited.includes('<table')) return edited;
  const [page, before] = [edited, stored].map((markup) => new DOMParser().parseFromString(markup, 'text/html').body) as [
    HTMLElement,
    HTMLElement,
  ];
  const known = Array.from(before.querySelectorAll('table'));
  for (const table of page.querySelectorAll('table')) {
    // Tables pair up by shape, in order. One whose rows or cells were changed in number finds no
    // partner and stays as edited.
    const frame = known.find((one) => shapeOf(one) === shapeOf(table));
    if (!frame) continue;
    // Each stored table serves once, so two of the same shape don't both get the first one's
    // frame.
    known.splice(known.indexOf(frame), 1);
    const cells = table.querySelectorAll('td');
    // Cells pair by position: the edited ones are `td`, while the stored ones may be headings,
    // too. One without a partner is emptied.
    frame.querySelectorAll('td, th').forEach((cell, index) => (cell.innerHTML = cells[index]?.innerHTML ?? ''));
    // Moves the stored table over from its own document. The loop runs over a fixed list, so
    // replacing is no trouble to it.
    table.replaceWith(frame);
  }
  return page.innerHTML;
}
