/*
 * Plays the server for the two pages that open without a session. The signing tests walk through
 * reading, drawing, code and consent, and answer each request as it comes, sometimes with a
 * failure, to see what the page makes of it. faltaParaFirmar is tested on its own with a table of
 * single changes. The last test covers looking up a code, from the link and from the field.
 */
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { OpenPage } from '@testing/open-page';
import { FirmarPublicoPage } from './firmar-publico-page';
import { faltaParaFirmar, PorFirmar } from './sesion-firma';
import { VerificarFirmaPage } from './verificar-firma-page';

/**
 * The only document is still unread, so signing is blocked until its reading has been recorded.
 */
const SESION = {
  empresa: 'Marovia Ltda',
  nit: '800',
  empleado: { nombre: 'Ana Mina', cedula: '77' },
  estado: 'pendiente',
  codigo_verificacion: 'AB23-CD45',
  correo: 'ana@correo.example',
  codigo_por_correo: true,
  documentos: [{ id: 'd1', nombre: 'Contrato', url: 'https://archivos.example/c.pdf', leido: false }],
};
/**
 * The same sending as the server tells it after the signature.
 */
const FIRMADA = {
  ...SESION,
  estado: 'firmado',
  firmado_at: '2026-12-02T15:00:00.000Z',
  documentos: [
    { ...SESION.documentos[0], leido: true, firmado_url: 'https://archivos.example/f.pdf', constancia_url: 'https://x.example' },
  ],
};

/**
 * Stands in for the route with nothing but the query, which is all that FirmarPublicoPage reads of
 * it.
 */
const withQuery = (query: Record<string, string>) => ({
  providers: [{ provide: ActivatedRoute, useValue: { snapshot: { queryParamMap: convertToParamMap(query) } } }],
});

describe('FirmarPublicoPage', () => {
  beforeEach(() => {
    // The page scrolls to the top after a signature and after each message about one.
    vi.stubGlobal('scrollTo', () => undefined);
    // A fixed picture makes the body of the signing request predictable.
    vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png;base64,AA');
    // The drawn events carry a made-up pointer id, for which a browser's own setPointerCapture
    // would throw.
    HTMLCanvasElement.prototype.setPointerCapture = () => undefined;
  });
  afterEach(() => {
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
  });

  // Takes the first link or button whose whole text matches, apart from spaces at its ends.
  const clickOn = (text: string): void => {
    const found = [...document.querySelectorAll<HTMLElement>('a, button')].find((one) => one.textContent.trim() === text);
    // A test has no tab to open.
    found?.addEventListener('click', (event) => {
      event.preventDefault();
    });
    found?.click();
  };
  // The index of each event serves as its x: down at 0, fifteen moves at 1 to 15, up at 16.
  // Fifteen moves are the fewest that count as a signature.
  const dibujar = (): void => {
    const canvas = document.querySelector('canvas')!;
    for (const [clientX, type] of ['pointerdown', ...Array.from({ length: 15 }, () => 'pointermove'), 'pointerup'].entries()) {
      // A mouse event with a pointerId added is enough to pass for a pointer event here.
      canvas.dispatchEvent(Object.assign(new MouseEvent(type, { clientX }), { pointerId: 1 }));
    }
  };

  it('leads through reading, drawing and the code, and believes the link when an answer was lost', async () => {
    const page = new OpenPage(FirmarPublicoPage, withQuery({ t: 'ficha' }));
    const [sesion] = page.waiting('GET', '/public/firma/sesion');
    // The token travels in the header, and the address that was matched above doesn't contain it.
    expect(sesion?.request.headers.get('X-Firma-Token')).toBe('ficha');
    sesion?.flush(SESION);
    await page.settle();

    clickOn('Abrir y leer');
    // The failed recording leaves the document unread, so "Firmar" sends nothing and says why.
    page.answer('POST', '/public/firma/leido/d1', 500);
    await page.press('Firmar');
    expect(page.text()).toContain('No pudimos registrar la lectura de uno de los documentos.');
    clickOn('Abrir y leer');
    page.answer('POST', '/public/firma/leido/d1', {});
    await page.settle();
    clickOn('Ver de nuevo');
    // The document now counts as read, so opening it again records nothing a second time.
    expect(page.waiting('POST', '/public/firma/leido/d1')).toEqual([]);

    dibujar();
    // The spaces, the one in the middle included, are gone from the code that is sent.
    await page.write('Código de 6 dígitos', ' 012 345 ');
    document.querySelector<HTMLInputElement>('input[type=checkbox]')?.click();
    await page.press('Firmar');
    expect(page.answer('POST', '/public/firma/firmar', 504)).toEqual({ firma: 'data:image/png;base64,AA', codigo: '012345', acepta: true });
    await page.settle();
    // The first of two session requests: after the 504 the page asks whether the signature was
    // taken after all.
    page.answer('GET', '/public/firma/sesion', FIRMADA);
    await page.settle();
    // The second one is the ordinary reload that follows a success.
    page.answer('GET', '/public/firma/sesion', FIRMADA);
    // 15:00 in UTC is shown as 10:00, so the expected text depends on a time zone five hours
    // behind.
    expect(page.text()).toContain('Documentos firmados. El 02 dic 2026 - 10:00.');
    // The session also has a constancia_url, but no link for it is expected in the list.
    expect(page.texts('li a')).toEqual(['Documento', 'Documento firmado']);
  });

  it('keeps everything when the signature was refused', async () => {
    const page = new OpenPage(FirmarPublicoPage, withQuery({ t: 'ficha' }));
    // With no documents there is nothing to read first, so drawing, code and consent are enough to
    // send.
    page.answer('GET', '/public/firma/sesion', { ...SESION, documentos: [] });
    await page.settle();
    dibujar();
    await page.write('Código de 6 dígitos', '012345');
    document.querySelector<HTMLInputElement>('input[type=checkbox]')?.click();
    await page.press('Firmar');
    page.answer('POST', '/public/firma/firmar', 422);
    await page.settle();
    // The session is still pending, so the refusal stands and its message is shown.
    page.answer('GET', '/public/firma/sesion', { ...SESION, documentos: [] });
    await page.settle();
    expect(page.text()).toContain('No se pudo firmar. Intente de nuevo.');
    expect(document.querySelector<HTMLInputElement>('[name=codigo]')?.value).toBe('012345');
  });

  it('asks nothing with an incomplete link', () => {
    const page = new OpenPage(FirmarPublicoPage, withQuery({}));
    expect(page.waiting('GET', '/public/firma/sesion')).toEqual([]);
    expect(page.text()).toContain('El enlace está incompleto.');
  });
});

/**
 * Lacks nothing, so each row below shows the effect of its own change. The code has spaces around
 * it to show that they do no harm.
 */
const LISTO: PorFirmar = { documentos: [{ id: 'a', leido: true }], sinRegistrar: new Set(), movidas: 15, codigo: ' 012345 ', acepta: true };
// Two rows change two things at once to fix the order of the advice: reading comes before drawing,
// and a failed recording is named before the general call to read.
it.each<[Partial<PorFirmar>, string]>([
  [{}, ''],
  [{ documentos: [{ id: 'a', leido: false }], movidas: 0 }, 'Primero abra y lea todos los documentos.'],
  [{ documentos: [{ id: 'a', leido: false }], sinRegistrar: new Set(['a']) }, 'No pudimos registrar la lectura'],
  [{ movidas: 14 }, 'Dibuje su firma en el recuadro.'],
  [{ codigo: '01234a' }, 'Escriba el código de 6 dígitos.'],
  [{ acepta: false }, 'Marque la casilla para aceptar y firmar.'],
])('%j keeps from signing: %s', (change, falta) => {
  expect(faltaParaFirmar({ ...LISTO, ...change })).toContain(falta);
  // Every string contains the empty one, so the check above proves nothing for the first row; this
  // one does.
  if (!falta) expect(faltaParaFirmar({ ...LISTO, ...change })).toBe('');
});

describe('VerificarFirmaPage', () => {
  // Without a fingerprint of a signed file, so that heading must not appear.
  const VALIDA = {
    valido: true,
    estado: 'pendiente',
    empresa: 'Marovia Ltda',
    firmante: 'Ana Mina',
    cedula: '77',
    documentos: [{ nombre: 'Contrato', huella: 'abc' }],
  };

  it('looks up the code of the link, and what is typed as it is typed', () => {
    const page = new OpenPage(VerificarFirmaPage, withQuery({ c: 'AB23-CD45' }));
    // The code in the link is looked up at once, without a click.
    page.answer('GET', '/public/firma/validar/AB23-CD45', VALIDA);
    expect(page.text()).toContain('El documento existe pero aún no ha sido firmado.');
    expect(page.text()).toContain('Huella del documento original (SHA-256)abc');
    expect(page.text()).not.toContain('Huella del documento firmado (SHA-256)');

    const field = document.querySelector('input')!;
    // Of this text only zz22-yy33 is asked for: the space in front and the second word are
    // dropped, and the small letters stay.
    field.value = ' zz22-yy33 de';
    field.dispatchEvent(new Event('input'));
    document.querySelector('form')?.dispatchEvent(new Event('submit'));
    // A 404 is turned into an answer that says not valid, so the page can state that no such
    // signature exists.
    page.answer('GET', '/public/firma/validar/zz22-yy33', 404);
    expect(page.text()).toContain('No existe ninguna firma con ese código.');
    document.querySelector('form')?.dispatchEvent(new Event('submit'));
    // Any other failure says nothing about the code. The verdict of the search before has to go,
    // or it would seem to hold for this one.
    page.answer('GET', '/public/firma/validar/zz22-yy33', 500);
    expect(page.text()).toContain('No pudimos verificar en este momento.');
    expect(page.text()).not.toContain('No existe ninguna firma');
  });
});
