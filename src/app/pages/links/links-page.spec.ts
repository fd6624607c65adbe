/*
 * Checks the two ways an address is rewritten, the order number of a new link, and the page itself
 * against answered requests. Each page test opens LinksPage, answers its first read of the list,
 * and then presses and writes as a person would.
 */
import { OpenPage } from '../../../testing/open-page';
import { conEsquema, LinkInterno, prettyUrl, siguienteOrden } from './link-interno';
import { LinksPage } from './links-page';

const PATH = '/internal-links';
const PORTAL: LinkInterno = { _id: 'l1', titulo: 'Portal', url: 'portal.example.com', orden: 7 };

it.each([
  ['portal.co/a', 'https://portal.co/a', 'portal.co/a'],
  [' HTTP://portal.co/ ', 'HTTP://portal.co/', 'portal.co'],
  ['https://portal.co//', 'https://portal.co//', 'portal.co/'],
  ['javascript:alert(1)', 'https://javascript:alert(1)', 'javascript:alert(1)'],
])('%s is stored as %s and read as %s', (typed, stored, read) => {
  expect([conEsquema(typed), prettyUrl(typed)]).toEqual([stored, read]);
});

it('a new link comes last', () => {
  // Null counts as 0, so 3, null and 7 give 7 + 1 = 8; an empty list gives 1.
  expect([siguienteOrden([]), siguienteOrden([{ ...PORTAL, orden: 3 }, { ...PORTAL, orden: null }, PORTAL])]).toEqual([1, 8]);
});

describe('LinksPage', () => {
  it('edits a link without taking back what a colleague changed', async () => {
    const page = new OpenPage(LinksPage);
    page.answer('GET', PATH, { items: [PORTAL], total: 1 });
    expect(document.querySelector('li a')?.getAttribute('href')).toBe('https://portal.example.com');
    await page.press('Editar: Portal');
    await page.write('Título', 'Portal Empleado');
    await page.press('Guardar');
    // Saving reads the list again before the PUT, so the colleague's description goes along with
    // the new title.
    page.answer('GET', PATH, { items: [{ ...PORTAL, descripcion: 'Nueva' }], total: 1 });
    expect(page.answer('PUT', `${PATH}/l1`, {})).toEqual({
      titulo: 'Portal Empleado',
      url: 'https://portal.example.com',
      descripcion: 'Nueva',
      orden: 7,
    });
  });

  it('shows a link whose address is missing, without one', () => {
    const page = new OpenPage(LinksPage);
    page.answer('GET', PATH, { items: [{ ...PORTAL, url: null }, { _id: 'l2', titulo: 'Correo', url: ' ' }, PORTAL], total: 3 });
    expect(page.texts('li')).toEqual(['Portal', 'Correo', expect.stringContaining('portal.example.com')]);
    // Both belong to the third row: its link and its copy button.
    expect(document.querySelectorAll('li a, [title="Copiar enlace"]')).toHaveLength(2);
  });

  it('asks before it deletes, and goes on asking when that failed', async () => {
    const page = new OpenPage(LinksPage);
    page.answer('GET', PATH, { items: [PORTAL], total: 1 });
    await page.press('Eliminar: Portal');
    await page.press('Eliminar');
    page.answer('DELETE', `${PATH}/l1`, 500);
    await page.settle();
    // The failure left the question open, so the second press needs no new choice of a row.
    expect(page.text()).toContain('Vas a eliminar Portal.');
    await page.press('Eliminar');
    page.answer('DELETE', `${PATH}/l1`, {});
    await page.settle();
    expect(page.told).toEqual(['No se pudo eliminar: ', 'Link eliminado: ']);
  });
});
