/*
 * Drives the policies page through its rendered form while requests are answered by hand, so that
 * each test decides what arrives before or after a press. The tests cover publishing with an
 * uploaded PDF, editing a record that has changed on the server meanwhile, and what is shown with
 * the read permission alone. page.answer hands back what the request carried, a query string for
 * GET and the body for POST and PUT, and the expectations compare that.
 */
import { OpenPage } from '@testing/open-page';
import { PoliticasPage } from './politicas-page';

const PATH = '/politicas';
const DATOS = { _id: 'p', titulo: 'Datos', descripcion: 'Cómo se tratan.', pdf_url: 'https://a.co/datos.pdf' };

/**
 * An input takes no plain array as its files, so the property is redefined on the element;
 * configurable lets the same input get another file later. The size is overridden too, which
 * spares building a file of 15 MB.
 */
function choose(name: string, type = 'application/pdf', size = 3): void {
  const file = new File(['x'], name, { type });
  Object.defineProperty(file, 'size', { value: size });
  const input = document.querySelector<HTMLInputElement>('input[type=file]');
  Object.defineProperty(input, 'files', { value: [file], configurable: true });
  input?.dispatchEvent(new Event('change'));
}

describe('PoliticasPage', () => {
  it('publishes a PDF, and never one that was meant for another policy', async () => {
    const page = new OpenPage(PoliticasPage);
    expect(page.answer('GET', PATH, { items: [] })).toBe('limit=200');
    await page.press('Nueva política');
    choose('foto.png', 'image/png');
    // One byte over the limit, 15,728,641 bytes, is enough to be refused.
    choose('enorme.pdf', 'application/pdf', 15 * 1024 * 1024 + 1);
    choose('lenta.pdf');
    await page.settle();
    const [slow] = page.waiting('POST', '/uploads/politicas');
    await page.press('Cancelar');
    await page.press('Nueva política');
    // The upload of the cancelled opening answers only now, while the second one is open: the form
    // must still ask for its PDF.
    slow!.flush({ url: 'https://a.co/lenta.pdf' });
    await page.settle();
    expect(page.text()).toContain('Selecciona el archivo PDF');
    await page.write('Título', ' Datos ');
    await page.write('Descripción corta', 'Corta');
    await page.press('Publicar política');
    choose('datos.pdf');
    await page.settle();
    page.answer('POST', '/uploads/politicas', { url: 'https://a.co/datos.pdf' });
    await page.settle();
    await page.press('Publicar política');
    expect(page.answer('POST', PATH, {})).toEqual({
      titulo: 'Datos',
      descripcion: 'Corta',
      pdf_url: 'https://a.co/datos.pdf',
      pdf_nombre: 'datos.pdf',
    });
    await page.settle();
    expect(page.told).toEqual([
      'Formato no válido: Solo se permite PDF.',
      'Archivo muy grande: Máximo 15MB.',
      'Faltan datos: Título, descripción y PDF son obligatorios.',
      'Listo: Política publicada.',
    ]);
  });

  it('corrects a title without bringing back the PDF that a colleague has replaced', async () => {
    const page = new OpenPage(PoliticasPage);
    page.answer('GET', PATH, { items: [DATOS] });
    await page.press('Editar Datos');
    await page.write('Título', 'Datos personales');
    await page.press('Guardar cambios');
    // The save reads the list again before its PUT. The PDF wasn't touched here, so address and
    // name go out as stored by now.
    page.answer('GET', PATH, { items: [{ ...DATOS, pdf_url: 'https://a.co/nuevo.pdf', pdf_nombre: 'nuevo.pdf' }] });
    await page.settle();
    expect(page.answer('PUT', `${PATH}/p`, {})).toEqual({
      titulo: 'Datos personales',
      descripcion: 'Cómo se tratan.',
      pdf_url: 'https://a.co/nuevo.pdf',
      pdf_nombre: 'nuevo.pdf',
    });
  });

  it('offers what one may do', () => {
    const page = new OpenPage(PoliticasPage, { permissions: ['politicas.read'] });
    page.answer('GET', PATH, { items: [DATOS] });
    expect(page.texts('tbody td')).toEqual(['DatosVer PDF', 'Cómo se tratan.', '— —', '—', '']);
    expect(page.texts('button')).toEqual([]);
  });
});
