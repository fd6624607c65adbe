/*
 * Checks that a costing template can be filled in and saved when the server has none yet.
 */
import { OpenPage } from '@testing/open-page';
import { ParametrosTab } from './parametros-tab';

const PATH = '/comercial/parametros';

describe('ParametrosTab', () => {
  it('lets the first costing template be made', async () => {
    const page = new OpenPage(ParametrosTab);
    // The template is null here, not just absent, and the tab must still offer its empty lists.
    page.answer('GET', PATH, { parametros: { anio: 2026 }, plantilla: null });
    await page.settle();
    expect(document.querySelector('input')?.value).toBe('2026');
    await page.write('Devengado mensual por persona', '2.500.000');
    await page.press('Agregar gasto');
    await page.press('Guardar plantilla de costeo');
    // Answers the read that comes before the write.
    page.answer('GET', PATH, { parametros: {}, plantilla: null });
    // The amount travels as typed, the added row brings its starting values, and a list nobody
    // touched goes as an empty one.
    expect(page.answer('PUT', '/comercial/plantilla-costeo', {})).toMatchObject({
      devengado: '2.500.000',
      gastos: [{ base: 'fijo', factor: 1 }],
      variables: [],
    });
  });
});
