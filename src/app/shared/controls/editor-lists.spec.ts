/*
 * Feeds stored markup to the two clean-up functions and compares the resulting text exactly.
 */
import { breakableBlanks, normalizeEditorLists } from './editor-lists';

/**
 * An item as the editor stores it: its kind in an attribute and an empty marker in front of the
 * text.
 */
const item = (kind: string, text: string): string =>
  `<li data-list="${kind}"><span class="ql-ui" contenteditable="false"></span>${text}</li>`;

// The capital `<P>` shows that text without the editor's lists comes back unparsed, since parsing
// would write it small.
it.each([
  ['nothing', null, ''],
  ['no lists of the editor', '<P>a &nbsp; b</P><ol><li>uno</li></ol>', '<P>a &nbsp; b</P><ol><li>uno</li></ol>'],
  ['bullets', `<ol>${item('bullet', 'a')}${item('checked', 'b')}${item('unchecked', 'c')}</ol>`, '<ul><li>a</li><li>b</li><li>c</li></ul>'],
  [
    'runs of one kind, in their order',
    `<p>x</p><ol>${item('bullet', 'a')}${item('ordered', 'b')}<li class="ql-indent-1">c</li>${item('bullet', 'd')}</ol><p>y</p>`,
    '<p>x</p><ul><li>a</li></ul><ol><li>b</li><li class="ql-indent-1">c</li></ol><ul><li>d</li></ul><p>y</p>',
  ],
  ['a list in a list', `<ol>${item('ordered', `a<ol>${item('bullet', 'b')}</ol>`)}</ol>`, '<ol><li>a<ul><li>b</li></ul></li></ol>'],
  [
    'markers outside lists, and only those',
    '<p><span class="ql-ui"></span><span class="x">a</span></p>',
    '<p><span class="x">a</span></p>',
  ],
  [
    'a list made by hand beside one of the editor',
    `<ol><li>1</li></ol><ol>${item('bullet', 'a')}</ol>`,
    '<ol><li>1</li></ol><ul><li>a</li></ul>',
  ],
  ['a stray end of a block', `a</div><ol>${item('bullet', 'b')}</ol>`, 'a<ul><li>b</li></ul>'],
])('normalizeEditorLists: %s', (_, stored, shown) => {
  expect(normalizeEditorLists(stored)).toBe(shown);
  // A second pass changes nothing, so text already converted may go through again.
  expect(normalizeEditorLists(shown)).toBe(shown);
});

it('lets long lines wrap again', () => {
  // `&amp;nbsp;` is text that somebody typed, not a blank, and must stay.
  expect(breakableBlanks('<p>una&nbsp;ronda\u00a0larga, &amp;nbsp;</p>')).toBe('<p>una ronda larga, &amp;nbsp;</p>');
});
