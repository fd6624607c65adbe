/** Kinds of the editor's list items that are bullets; every other one is a number. */
const BULLETS: readonly (string | null)[] = ['bullet', 'checked', 'unchecked'];

/**
 * The rich-text editor used to store every list as a numbered one, with the kind of each item in an attribute.
 * This makes ordinary lists of them, for texts stored then, and leaves all other markup as it is. What it
 * returns is as safe or unsafe as what it got: it still has to pass the framework's sanitiser.
 */
export function normalizeEditorLists(markup: string | null | undefined): string {
  const text = markup ?? '';
  if (!/data-list|ql-ui/.test(text) || typeof DOMParser === 'undefined') return text;
  try {
    // A document of its own: nothing in it runs or loads.
    const page = new DOMParser().parseFromString('', 'text/html');
    const root = page.body;
    root.innerHTML = text;
    for (const marker of root.querySelectorAll('span.ql-ui')) marker.remove();
    for (const list of [...root.querySelectorAll('ol')]) splitFlatList(page, list);
    return root.innerHTML;
  } catch {
    return text;
  }
}

/** A list of the editor becomes one list for each run of items of the same kind. */
function splitFlatList(page: Document, list: HTMLElement): void {
  const items = [...list.children].filter((child) => child.localName === 'li');
  if (!items.some((item) => item.hasAttribute('data-list'))) return;
  let run = null as HTMLElement | null;
  for (const item of items) {
    const kind = BULLETS.includes(item.getAttribute('data-list')) ? 'ul' : 'ol';
    if (run?.localName !== kind) {
      run = page.createElement(kind);
      list.before(run);
    }
    item.removeAttribute('data-list');
    run.append(item);
  }
  list.remove();
}

/** The editor writes every blank as one that can't break, and long lines then never wrap. Before saving. */
export function breakableBlanks(markup: string | null | undefined): string {
  return (markup ?? '').replace(/&nbsp;|\u00a0/g, ' ');
}
