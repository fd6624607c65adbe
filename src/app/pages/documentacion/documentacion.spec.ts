/*
 * Tests the list and the viewer from the outside: a page is opened with a fake ActivatedRoute, its
 * requests are answered by hand, and the text, the request bodies and the messages are checked. A
 * request must have been sent before it can be answered, which is why the tests settle or tick
 * between steps.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { BehaviorSubject, of } from 'rxjs';
import { OpenPage } from '../../../testing/open-page';
import { DocumentacionPage } from './documentacion-page';
import { DocumentoPublicado, mb } from './documento';
import { DocumentoVisorPage } from './documento-visor-page';

const PATH = '/documentacion';
/**
 * The size is 2.5 × 1,048,576 bytes, so it has to read '2,5 MB' with one decimal.
 */
const ARCHIVO = { nombre: 'ficha.pdf', url: 'https://a.co/ficha.pdf', key: 'k', size: 2_621_440, mimetype: 'application/pdf' };
/**
 * With 0 pages the row must show no chip for them: the list test expects the version and the size
 * alone.
 */
const FICHA: DocumentoPublicado = { _id: 'd1', categoria: 'ficha_tecnica', titulo: 'Domus', version: '1.0', paginas: 0, archivo: ARCHIVO };

function open(staff = true) {
  // A BehaviorSubject gives its value as soon as the page subscribes, and lets the test push
  // another category later.
  const data = new BehaviorSubject({ categoria: 'documentacion' });
  const page = new OpenPage(DocumentacionPage, { staff, providers: [{ provide: ActivatedRoute, useValue: { data } }] });
  return { page, data };
}

function view(id = 'd1') {
  const paramMap = of(convertToParamMap({ id }));
  return new OpenPage(DocumentoVisorPage, { providers: [{ provide: ActivatedRoute, useValue: { paramMap } }] });
}

it('sizes have a comma', () => {
  expect(mb(2_621_440)).toBe('2,5 MB');
});

describe('DocumentacionPage', () => {
  it('follows the menu from one shelf to the other, and lets others only read', () => {
    const { page, data } = open(false);
    expect(page.answer('GET', PATH, { items: [], total: 0 })).toBe('categoria=documentacion');
    expect(page.text()).toContain('Todavía no hay documentos publicados');
    data.next({ categoria: 'ficha_tecnica' });
    // Lets the changed signal take effect, so that the request for the other category is waiting
    // when the next line answers it.
    TestBed.tick();
    expect(page.answer('GET', PATH, { items: [FICHA], total: 1 })).toBe('categoria=ficha_tecnica');
    expect(page.texts('.chip')).toEqual(['Versión 1.0', '2,5 MB']);
    expect(page.text()).not.toContain('Publicar ficha técnica');
  });

  it('publishes a document once its files are up; both may go up at a time', async () => {
    const { page } = open();
    page.answer('GET', PATH, { items: [], total: 0 });
    await page.press('Publicar documento');
    // A script can't fill a file input with an ordinary array, so the property is redefined on the
    // element and the change event is sent by hand. It is configurable because the first input
    // gets a file twice.
    const attach = async (place: number, file: File): Promise<void> => {
      const input = document.querySelectorAll<HTMLInputElement>('input[type=file]')[place]!;
      Object.defineProperty(input, 'files', { configurable: true, value: [file] });
      input.dispatchEvent(new Event('change'));
      await page.settle();
    };
    await page.write('Título', ' Redes ');
    // A File made without a type has an empty one, so this is refused in spite of its name. It
    // causes the first of the two messages expected at the end and no upload.
    await attach(0, new File(['x'], 'redes.pdf'));
    await attach(0, new File(['x'], 'redes.pdf', { type: 'application/pdf' }));
    await attach(1, new File(['x'], 'portada.png', { type: 'image/png' }));
    // Two uploads are waiting together. The refused file took no place, so index 0 is the PDF and
    // 1 the cover, which the addresses '/0' and '/1' below confirm.
    page.answerAll('POST', '/uploads/sistemas/documentacion', (index) => ({ url: `/${index}`, key: String(index) }));
    await page.settle();
    await page.press('Publicar');
    expect(page.answer('POST', PATH, {})).toMatchObject({
      titulo: 'Redes',
      descripcion: '',
      version: '1.0',
      paginas: null,
      categoria: 'documentacion',
      archivo: { nombre: 'redes.pdf', url: '/0', key: '0', size: 1, mimetype: 'application/pdf' },
      portada: { nombre: 'portada.png', url: '/1' },
    });
    await page.settle();
    // Each entry is a title, a colon and the detail; neither of these messages has a detail, hence
    // the bare ending.
    expect(page.told).toEqual(['El documento debe ser un PDF: ', 'Documento publicado: ']);
  });
});

describe('DocumentoVisorPage', () => {
  it('says that a document is gone only when an answer said so', async () => {
    const page = view();
    // A 500 tells nothing about whether the document exists, so the page has to offer another try;
    // only the 404 that follows may be shown as a missing document.
    page.answer('GET', `${PATH}/d1`, 500);
    expect([page.text().includes('No se encontró'), page.text().includes('No fue posible cargar el documento.')]).toEqual([false, true]);
    await page.press('Reintentar');
    page.answer('GET', `${PATH}/d1`, 404);
    expect(page.text()).toContain('No se encontró el documento');
  });

  it('shows the document in its frame', () => {
    const page = view();
    page.answer('GET', `${PATH}/d1`, { item: FICHA });
    expect([document.querySelector('iframe')?.src, page.texts('h1')]).toEqual([ARCHIVO.url, ['Domus']]);
  });
});
