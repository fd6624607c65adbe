/*
 * Tests the check of a manual by itself, and then the page with requests answered by hand through
 * `OpenPage`.
 */
import { OpenPage } from '../../../testing/open-page';
import { faltaEnManual, Manual } from './manual';
import { ManualesPage } from './manuales-page';

const PATH = '/manuales';
const GUIA: Manual = { _id: 'm1', app: 'vl', titulo: 'Guía', version: '2', pdf_url: 'https://a.co/guia.pdf', fecha: null };

// Undefined means that nothing keeps the manual from being stored. An address of spaces counts as
// none, and the last row shows that leading spaces and capitals in the scheme are accepted.
it.each([
  [{ titulo: '' }, 'Falta título'],
  [{ titulo: ' ', pdf_url: '  ' }, undefined],
  [{ titulo: 'Guía', pdf_url: 'javascript:alert(1)' }, 'Dirección no válida'],
  [{ titulo: 'Guía', pdf_url: ' HTTPS://a.co/x.pdf' }, undefined],
])('%j: %s', (manual, missing) => {
  expect(faltaEnManual(manual)?.[0]).toBe(missing);
});

describe('ManualesPage', () => {
  it('lets who may only read open the PDFs, and finds them in the backend', async () => {
    const page = new OpenPage(ManualesPage, { permissions: ['manuales.read'] });
    page.answer('GET', PATH, { items: [GUIA, { ...GUIA, _id: 'm2', app: 'otra', version: '', pdf_url: 'ftp://a.co/x' }], total: 2 });
    // The second manual has an empty version, so no "v" is shown, and its ftp address doesn't
    // count as a PDF.
    expect(page.texts('li')).toEqual(['VelarisGuíav2 · —Abrir PDF', 'otraGuíaSin archivo']);
    // Two manuals with two buttons each make four.
    expect(document.querySelectorAll('button[title=Editar]:disabled, button[title=Eliminar]:disabled')).toHaveLength(4);
    await page.write('Buscar manuales por título…', '  ');
    // A search of spaces alone adds nothing to the query.
    expect(page.answer('GET', PATH, { items: [], total: 0 })).toBe('limit=200');
  });

  it('publishes what was filled in, and says when the list could not be read', async () => {
    const page = new OpenPage(ManualesPage);
    page.answer('GET', PATH, 500);
    // A failed read must not pass for an empty list.
    expect([page.text().includes('Sin manuales'), page.text().includes('No fue posible cargar los manuales.')]).toEqual([false, true]);
    await page.press('Nuevo manual');
    await page.write('Título', 'Rondas');
    await page.press('Publicar');
    // Only the title was typed; app and publico come from the blank form.
    expect(page.answer('POST', PATH, {})).toEqual({ app: 'master', titulo: 'Rondas', publico: false });
  });
});
