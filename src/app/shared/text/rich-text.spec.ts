/*
 * Renders stored HTML through the component and compares the resulting DOM with what a reader
 * should get. The table covers what is removed or rewritten in the markup; the last test covers
 * where links lead and what a click on one does.
 */
import { TestBed } from '@angular/core/testing';
import { RichText } from './rich-text';

/**
 * Renders once and returns the component's first child element, which holds the shown text, so
 * `innerHTML` can be compared without the host around it.
 */
function show(html: string | null): HTMLElement {
  const fixture = TestBed.createComponent(RichText);
  fixture.componentRef.setInput('html', html);
  TestBed.tick();
  document.body.append(fixture.nativeElement as HTMLElement);
  return (fixture.nativeElement as HTMLElement).firstElementChild as HTMLElement;
}

// Each row holds a name, the stored HTML and the exact markup expected, so attribute order and
// added attributes such as the empty `alt` count too.
it.each([
  ['nothing', null, ''],
  [
    'what would run',
    '<p onclick="x()">a<script>x()</script><img src="data:image/png;base64,AA" onerror="x()"></p>',
    '<p>a<img src="data:image/png;base64,AA" alt=""></p>',
  ],
  ['classes of the console', '<p class="fixed inset-0 z-50">a</p>', '<p>a</p>'],
  ['alignment', '<p style="text-align:center">a</p><p class="ql-align-right x">b</p>', '<p align="center">a</p><p align="right">b</p>'],
  [
    'lists as the editor once stored them',
    '<ol><li data-list="bullet" class="ql-indent-1">a&nbsp;b</li></ol>',
    '<ul><li class="ql-indent-1">a b</li></ul>',
  ],
  ['links that run or read files', '<a href="javascript:x()">a</a><a href="file:///etc">b</a>', '<a>a</a><a>b</a>'],
])('shows %s', (_, stored, shown) => {
  expect(show(stored).innerHTML).toBe(shown);
});

it('opens links elsewhere, and scrolls to places of the text', () => {
  const text = show(
    '<a href="#_Toc1">Capítulo 1</a><a href="www.marovia.example/x">Sitio</a><a href="mailto:a@b.co">Correo</a><h2 id="_Toc1">Uno</h2>',
  );
  const [chapter, site, mail] = Array.from(text.querySelectorAll('a'));
  expect([site!.href, site!.target, site!.rel]).toEqual(['https://www.marovia.example/x', '_blank', 'noopener noreferrer']);
  expect([mail!.href, mail!.target]).toEqual(['mailto:a@b.co', '_blank']);

  const scrolled = vi.spyOn(text.querySelector('h2')!, 'scrollIntoView');
  // It must bubble to reach a listener above the link, and be cancelable or `defaultPrevented`
  // would stay false.
  const click = new MouseEvent('click', { bubbles: true, cancelable: true });
  chapter!.dispatchEvent(click);
  expect([click.defaultPrevented, scrolled.mock.calls.length]).toEqual([true, 1]);
});
