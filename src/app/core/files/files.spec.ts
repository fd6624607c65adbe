/*
 * Tests the way of files in and out of the console: taking them from an event, uploading them,
 * reading the stored address from the answer, and showing, downloading or copying what comes back.
 * The browser's part is replaced by spies and plain objects, so the tests see which calls were
 * made and in what order. Answers arrive through subjects where the moment matters, as with a tab
 * that must open before them.
 */
import { TestBed } from '@angular/core/testing';
import { ApiService } from '@core/api/api-service';
import { friendlyHttpError } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { savedFiles } from '@testing/saved-files';
import { of, Subject, throwError } from 'rxjs';
import { chosenFiles } from './chosen-files';
import { copyText } from './copy-text';
import { addressInNewTab, pdfInNewTab } from './made-pdf';
import { NoAddress, openStored, storedFile, storedWithKey } from './stored-file';
import { Uploads } from './uploads';

it('uploads a waiting file once, however often the save is tried', async () => {
  // Just the first call fails; later ones answer with an address.
  const upload = vi.fn(() => of({ url: '/1' })).mockReturnValueOnce(throwError(() => new Error('caída')));
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { upload } }] });
  const uploads = TestBed.inject(Uploads);
  const file = new File(['x'], 'cédula.pdf');
  await expect(uploads.send('employees/documents', file)).rejects.toThrow('caída');
  // Both sends start before either has ended, so they must share one upload. With the failed try
  // that makes two calls for three sends.
  const stored = await Promise.all([uploads.send('employees/documents', file), uploads.send('employees/documents', file)]);
  expect(stored.map(({ url }) => url)).toEqual(['/1', '/1']);
  expect(upload).toHaveBeenCalledTimes(2);
  // The empty file is refused before it reaches the API, which is why the count stays at 2.
  const refused = await uploads.send('employees/documents', new File([], 'vacía.pdf')).catch((error: unknown) => friendlyHttpError(error));
  expect([refused, upload.mock.calls.length]).toEqual(['El archivo está vacío.', 2]);
});

// A dotted name before the first slash counts as a host and gets https; "archivos/a.pdf" has no
// dot there and is resolved against the page.
it.each([
  ['https://archivos.example.com/a.pdf', 'https://archivos.example.com/a.pdf'],
  [' www.example.com ', 'https://www.example.com/'],
  ['archivos.example.com:8080/a.pdf?v=2', 'https://archivos.example.com:8080/a.pdf?v=2'],
  ['/archivos/a.pdf', `${location.origin}/archivos/a.pdf`],
  ['archivos/a.pdf', `${location.origin}/archivos/a.pdf`],
  ['javascript:alert(1)', null],
  ['data:text/html,<b>', null],
  ['', null],
  [null, null],
])('opens a stored address only when it is one of the web: %s', (url, opened) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  openStored(url);
  expect(open.mock.calls).toEqual(opened ? [[opened, '_blank', 'noopener']] : []);
  open.mockRestore();
});

it('finds the address of an upload wherever the backend puts it', () => {
  const file = new File(['abc'], 'carta.pdf', { type: 'application/pdf' });
  const stored = { url: 'https://a.co/1', nombre: 'carta.pdf', mime: 'application/pdf', tamano: 3 };
  // Fields inside `item` are laid over those outside it, so both shapes give the same record.
  expect([storedFile(file, { url: stored.url }), storedFile(file, { item: { publicUrl: stored.url } })]).toEqual([stored, stored]);
  expect(() => storedFile(file, { item: null })).toThrow(NoAddress);
  const kept = { nombre: 'carta.pdf', url: '/1', key: 'cartas/1', size: 3, mimetype: 'application/pdf' };
  expect(storedWithKey(file, { url: '/1', key: 'cartas/1' })).toEqual(kept);
  const told = { url: '/1', key: 'cartas/1', tamano: 9, mime: 'application/x-pdf' };
  // Here the answer's size and type win over the file's own 3 bytes; `storedFile` takes the size
  // from the file in either case.
  expect(storedWithKey(file, told)).toEqual({ ...kept, size: 9, mimetype: 'application/x-pdf' });
});

describe('pdfInNewTab', () => {
  // Holds what the code under test reads or calls on a tab. With `closed` true the answer would be
  // dropped without a `replace`.
  const tab = () => ({
    document: document.implementation.createHTMLDocument(),
    location: { replace: vi.fn() },
    close: vi.fn(),
    closed: false,
  });

  // Null plays a browser that opens no tab. The subject keeps the answer back, so a test can look
  // at the moment between click and arrival.
  function press(opened: ReturnType<typeof tab> | null) {
    const open = vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
    onTestFinished(() => open.mockRestore());
    const saved = savedFiles();
    const answer = new Subject<Blob>();
    const failed = vi.fn();
    TestBed.runInInjectionContext(operation).run(pdfInNewTab(answer, 'acta.pdf'), { failed });
    return { open, saved, answer, failed };
  }

  it('opens the tab in the click, and shows the PDF there', () => {
    const opened = tab();
    const { open, saved, answer } = press(opened);
    // Nothing has been answered yet: the tab is opened on subscribing, while the click still
    // counts.
    expect(open).toHaveBeenCalledTimes(1);
    answer.next(new Blob(['<script>'], { type: 'text/html' }));
    expect([opened.location.replace.mock.calls.length, saved.length]).toEqual([1, 0]);
    // Spying again on a mocked method returns the same mock with its calls. The blob came as
    // text/html and must have been wrapped anew as a PDF.
    expect(vi.spyOn(URL, 'createObjectURL').mock.lastCall![0]).toMatchObject({ type: 'application/pdf' });
  });

  it('shows a kept document where the answer says it is, and closes without an address', () => {
    // An address that isn't http or https is treated like a missing one: the tab closes and never
    // navigates.
    for (const [url, replaced, closed] of [
      ['https://archivos.example/acta.pdf', 1, 0],
      ['javascript:alert(1)', 0, 1],
      [undefined, 0, 1],
    ] as const) {
      const opened = tab();
      const open = vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
      const answer = new Subject<{ url?: string }>();
      addressInNewTab(answer, (kept) => kept.url).subscribe();
      expect(open).toHaveBeenCalledTimes(1);
      answer.next({ url });
      expect([opened.location.replace.mock.calls.length, opened.close.mock.calls.length]).toEqual([replaced, closed]);
      open.mockRestore();
    }
  });

  it('downloads the PDF where the browser opens no tab', () => {
    const { saved, answer } = press(null);
    answer.next(new Blob(['%PDF']));
    expect(saved.map(({ name }) => name)).toEqual(['acta.pdf']);
  });

  it('closes the tab when nothing came, so that the failure is seen', () => {
    const opened = tab();
    const { answer, failed } = press(opened);
    // The error closes the tab on its way through `tap` and still reaches `failed`.
    answer.error('caída');
    expect([opened.close.mock.calls.length, failed.mock.calls.length]).toEqual([1, 1]);
  });
});

describe('copyText', () => {
  /** jsdom has neither way of copying. */
  function browser(writeText: (() => Promise<void>) | null, execCommand: () => boolean): void {
    // A null clipboard makes the call itself throw, which lands in the same catch as a refusal.
    // `configurable` lets one test define these again and the cleanup delete them.
    Object.defineProperty(navigator, 'clipboard', { configurable: true, value: writeText && { writeText } });
    Object.defineProperty(document, 'execCommand', { configurable: true, value: execCommand });
    onTestFinished(() => {
      Reflect.deleteProperty(navigator, 'clipboard');
      Reflect.deleteProperty(document, 'execCommand');
    });
  }

  it('says whether the text was copied, also by the old way', async () => {
    let selected = '';
    const field = () => document.querySelector('textarea');
    // Reads the field during the copy, because it is removed before `copyText` answers.
    const copies = (works: boolean) => () => {
      selected = field()?.value ?? '';
      return works;
    };
    // The old way would fail here, so true can only come from the clipboard.
    browser(() => Promise.resolve(), copies(false));
    expect(await copyText('clave')).toBe(true);
    browser(() => Promise.reject(new Error('denied')), copies(true));
    // The items are evaluated in order, so `selected` and `field()` are read after the copy has
    // ended.
    expect([await copyText('clave'), selected, field()]).toEqual([true, 'clave', null]);
    browser(null, copies(false));
    expect([await copyText('clave'), field()]).toEqual([false, null]);
  });
});

describe('chosenFiles', () => {
  const file = new File(['x'], 'a.png');
  // Unless the event is cancelable, `preventDefault` does nothing and `defaultPrevented` stays
  // false.
  const event = (type: string, data: object): Event => Object.assign(new Event(type, { cancelable: true }), data);

  it('lets the same file be chosen again', () => {
    const input = document.createElement('input');
    input.type = 'file';
    Object.defineProperty(input, 'files', { value: [file] });
    // The fixed `files` can't show that the input was emptied, so the setter is watched: an
    // unchanged value would fire no second change event.
    const emptied = vi.spyOn(input, 'value', 'set');
    let chosen: File[] = [];
    input.addEventListener('change', (change) => (chosen = chosenFiles(change)));
    input.dispatchEvent(new Event('change'));
    expect([chosen, emptied.mock.calls]).toEqual([[file], [['']]]);
  });

  // A drop is stopped even when it is empty, since the browser would act on it; a paste without
  // files must go on as text.
  it.each([
    ['drop', { dataTransfer: { files: [] } }, 0, true],
    ['paste', { clipboardData: { files: [file] } }, 1, true],
    ['paste', { clipboardData: { files: [] } }, 0, false],
  ])('takes a %s into its own hands only where there is something to take', (type, data, count, prevented) => {
    const taken = event(type, data);
    expect([chosenFiles(taken).length, taken.defaultPrevented]).toEqual([count, prevented]);
  });
});
