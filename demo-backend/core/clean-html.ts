import { JSDOM } from 'jsdom';

/** What people format a text with. Any other element gives way to what stands in it. */
const ELEMENTS = new Set(
  `a b blockquote br caption code col colgroup div em figcaption figure h1 h2 h3 h4 h5 h6 hr i img li ol p pre s small span strong sub sup
  table tbody td tfoot th thead tr u ul`.split(/\s+/),
);
/** What stands in these is no text, or is read by other rules than the rest. */
const GONE = 'script,style,template,iframe,object,embed,svg,math,noscript,noembed,noframes,xmp,plaintext,title,textarea,select,audio,video';
const PLAIN =
  'align alt border class colspan data-list dir height id lang name rel rowspan scope start target title type valign value width';
const ATTRIBUTES: Readonly<Record<string, RegExp>> = {
  ...Object.fromEntries(PLAIN.split(' ').map((name) => [name, /^/])),
  href: /^\s*(https?:|mailto:|tel:|#)/i,
  src: /^\s*(https?:|data:image\/(png|jpeg|gif|webp);)/i,
  // Colours and sides, nothing that is fetched or laid over the page.
  style: /^(?!.*(url|expression|position|@|\\))/is,
};

/**
 * Formatted text as it may be stored: the console cleans what it shows, but the portal and the apps show the same text.
 * Only what is known to be harmless is kept, so that nobody has to know all that isn't.
 */
export function cleanHtml(html: string): string {
  const { DOMParser, NodeFilter } = new JSDOM().window;
  const page = new DOMParser().parseFromString(html, 'text/html');
  for (const element of page.querySelectorAll(GONE)) element.remove();
  for (const element of page.body.querySelectorAll('*')) {
    if (!ELEMENTS.has(element.localName)) element.replaceWith(...element.childNodes);
    for (const { name, value } of [...element.attributes]) if (!ATTRIBUTES[name]?.test(value)) element.removeAttribute(name);
  }
  const comments = page.createTreeWalker(page.body, NodeFilter.SHOW_COMMENT);
  const found: Node[] = [];
  while (comments.nextNode()) found.push(comments.currentNode);
  for (const comment of found) comment.parentNode?.removeChild(comment);
  return page.body.innerHTML;
}
