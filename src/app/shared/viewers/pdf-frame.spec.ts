/*
 * Checks which addresses get an iframe and that an unchanged one leaves it alone. One component
 * goes through all the addresses in turn, so a refused address must also take away the frame shown
 * before it.
 */
import { TestBed } from '@angular/core/testing';
import { PdfFrame } from './pdf-frame';

it('shows a PDF of the web, keeps its frame while the address stays, and nothing that would run here', () => {
  const fixture = TestBed.createComponent(PdfFrame);
  const frame = () => (fixture.nativeElement as HTMLElement).querySelector('iframe');
  const show = (url: string | null): void => {
    fixture.componentRef.setInput('url', url);
    TestBed.tick();
  };
  fixture.componentRef.setInput('title', 'Acta');
  show('https://archivos.example/acta.pdf');
  const first = frame();
  expect([first?.src, first?.title]).toEqual(['https://archivos.example/acta.pdf', 'Acta']);
  // Being the same element is not enough: writing the same src again could reload the document, so
  // writes to it are counted too.
  const setSource = vi.spyOn(first!, 'src', 'set');
  TestBed.tick();
  show('https://archivos.example/acta.pdf');
  expect([frame() === first, setSource.mock.calls.length]).toEqual([true, 0]);
  for (const url of ['javascript:alert(1)', 'data:text/html,<script>', '', null]) {
    show(url);
    expect(frame()).toBeNull();
  }
});
