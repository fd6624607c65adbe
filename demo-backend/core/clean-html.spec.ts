/*
 * Checks the HTML cleaner with pairs of input and exact output, then with formatted text that must
 * come through unchanged.
 */
import { cleanHtml } from './clean-html';

// An element that isn't kept gives way to its children, as `<b>` outlives its form, but scripts,
// styles and SVG go with all they hold. Attributes fall singly: the link stays and loses its
// `href`, even where character references split the scheme.
it.each([
  ['<p>Hola</p><script>alert(1)</script>', '<p>Hola</p>'],
  ['<img src="x" onerror="alert(1)">', '<img>'],
  ['<a href="javascript:alert(1)">Ver</a> <a href="&#9;java&#10;script:alert(1)">Ver</a>', '<a>Ver</a> <a>Ver</a>'],
  ['<iframe src="https://otro.example"></iframe><svg onload="alert(1)"><p>x</p></svg><style>p{display:none}</style>', '<p>x</p>'],
  ['<form action="https://otro.example"><input name="clave"><b onclick="x">Clave</b></form>', '<b>Clave</b>'],
  ['<x-uno><script>1</script><x-dos><i onmouseover="x">Uno</i></x-dos></x-uno>', '<i>Uno</i>'],
  ['<math><mtext><table><mglyph><style><!--</style><img title="--&gt;&lt;img src=1 onerror=alert(1)&gt;">', ''],
  ['<noscript><p title="</noscript><img src=x onerror=alert(1)>">', '<p title="&lt;/noscript&gt;&lt;img src=x onerror=alert(1)&gt;"></p>'],
  ['<p style="background: url(https://otro.example/x)">Uno</p><!-- nota --><p style="position: fixed">Dos</p>', '<p>Uno</p><p>Dos</p>'],
])('%s', (html, clean) => {
  const cleaned = cleanHtml(html);
  expect(cleaned).toBe(clean);
  // It is read again elsewhere, and means the same there.
  expect(cleanHtml(cleaned)).toBe(cleaned);
});

it('keeps what people format a text with', () => {
  const html =
    '<h2 class="ql-align-center">Uno</h2><ol start="3"><li>Dos</li></ol><p style="color: red;">Tres &amp; más</p>' +
    '<table><tbody><tr><td colspan="2">1</td></tr></tbody></table><a href="https://marovia.example/?a=1&amp;b=2">Ver</a>' +
    '<img src="data:image/png;base64,iVBORw0KGgo=" alt="Mapa">';
  // Strict equality holds because the input is already written as `innerHTML` writes it, with
  // quoted attributes and an explicit `tbody`.
  expect(cleanHtml(html)).toBe(html);
});
