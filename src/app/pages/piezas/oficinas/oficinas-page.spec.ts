/*
 * Drives the offices page through its visible texts and answers its requests by hand. A call to
 * answer settles a request that the page has made and returns what was sent, the query for a GET
 * and the body for a POST, so the order of the calls follows the order of the requests. Messages
 * gather in told and are compared at the end.
 */
import { OpenPage } from '../../../../testing/open-page';
import { OficinasPage } from './oficinas-page';

const PATH = '/piezas/oficinas';
const CALI = { _id: 'o1', nombre: 'Sede principal', ciudad: 'Cali', estado: 'abierta' };
const PASTO = { _id: 'o2', nombre: 'Nariño', ciudad: 'Pasto', telefono: '602 1', estado: 'cerrada' };

/**
 * Answers the first load, so a test starts with the list in place.
 */
function open(...items: object[]) {
  const page = new OpenPage(OficinasPage);
  page.answer('GET', PATH, { items, total: items.length });
  return page;
}

describe('OficinasPage', () => {
  it('lists the offices, and finds them by state and text', async () => {
    const page = open(CALI, PASTO);
    // Cell texts run together without spaces; the office without a phone shows a dash.
    expect(page.texts('tbody tr')).toEqual(['Sede principalCali—Abierta', 'NariñoPasto602 1Cerrada']);
    await page.press('Estado');
    await page.press('Cerrada');
    await page.write('Buscar por nombre o ciudad…', 'cali');
    // State and text travel in one query, for page 1.
    expect(page.answer('GET', PATH, { items: [], total: 0 })).toBe('page=1&limit=20&estado=cerrada&search=cali');
    expect(page.text()).toContain('Ninguna oficina coincide con la búsqueda');
  });

  it('creates an office once it is complete, and keeps it on the screen when that fails', async () => {
    const page = open();
    await page.press('Nueva oficina');
    await page.write('Nombre', 'Norte');
    // The city is still missing, so this press gives only the first message and sends nothing.
    await page.press('Crear oficina');
    await page.write('Ciudad', 'Yumbo');
    await page.press('Crear oficina');
    expect(page.answer('POST', PATH, 500)).toEqual({ estado: 'abierta', nombre: 'Norte', ciudad: 'Yumbo' });
    await page.settle();
    // It may be stored all the same: it is looked for before it is sent again.
    page.answer('GET', PATH, { items: [], total: 0 });
    await page.press('Crear oficina');
    // The second try searches by name first. The empty answer is what lets the POST below go out.
    expect(page.answer('GET', PATH, { items: [], total: 0 })).toBe('search=Norte');
    page.answer('POST', PATH, { item: CALI });
    await page.settle();
    // Once created, the list is loaded again.
    page.answer('GET', PATH, { items: [CALI], total: 1 });
    expect(page.told).toEqual([
      'Falta la ciudad: Escribe en qué ciudad queda.',
      'Error: No fue posible guardar.',
      'Listo: Oficina creada.',
    ]);
  });

  it('deletes an office after a question', async () => {
    const page = open(CALI);
    await page.press('Acciones');
    await page.press('Eliminar');
    page.answer('DELETE', `${PATH}/o1`, {});
    expect(page.told).toEqual(['Eliminado: Registro borrado.']);
  });
});
