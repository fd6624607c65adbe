import { OpenPage } from '@testing/open-page';
import { ReajusteTab } from './reajuste-tab';

const PREVIA = '/comercial/reajuste/previa';
const item = (id: string, antes: number, despues: number) => ({
  id,
  cliente: `Cliente ${id}`,
  concepto: 'Portería',
  cantidad: 1,
  antes,
  despues,
});
const previa = (...items: object[]) => ({ porcentaje: 9.125, redondeo: 1, items, total_antes: 300, total_despues: 327 });

function open(permissions?: string[]) {
  const page = new OpenPage(ReajusteTab, { permissions });
  page.answer('GET', '/comercial/reajustes', { items: [{ _id: 'r1', porcentaje: 5, deshecho_at: '2026-01-02T00:00:00Z' }, { _id: 'r0' }] });
  return page;
}

describe('ReajusteTab', () => {
  it.each([{ conceptos: 2 }, null])('applies what was seen, and only to what is marked, whatever the answer lacks: %j', async (answer) => {
    const page = open();
    expect(page.text()).not.toContain('Deshacer');
    await page.write('Porcentaje', '9,125');
    await page.press('Ver cómo queda');
    const seen = previa(item('a', 100, 109), item('b', 200, 218), item('c', 0, 0));
    expect(page.answer('GET', PREVIA, seen)).toBe('porcentaje=9,125&redondeo=1');
    await page.write('Porcentaje', '50');
    await page.press('Aplicar a los marcados');
    // A point before three digits would group thousands.
    expect(page.answer('GET', PREVIA, seen)).toBe('porcentaje=9,125&redondeo=1');
    const [sent] = page.waiting('POST', '/comercial/reajuste');
    sent?.flush(answer);
    expect(sent?.request.body).toEqual({
      ...{ porcentaje: 9.125, redondeo: 1, conceptos: ['a', 'b'], nota: '' },
    });
    expect(page.told).toEqual(['Reajuste aplicado: 2 conceptos']);
  });

  it('raises nothing twice: when a price has changed since, it shows the new ones', async () => {
    const page = open();
    await page.press('Ver cómo queda');
    page.answer('GET', PREVIA, previa(item('a', 100, 109)));
    await page.press('Aplicar a los marcados');
    page.answer('GET', PREVIA, previa(item('a', 109, 119)));
    await page.settle();
    expect(page.waiting('POST', '/comercial/reajuste')).toHaveLength(0);
    expect(page.text()).toContain('119');
  });

  it('tells who may not what is missing', () => {
    expect(open(['comercial.bases']).text()).toContain('se necesitan los permisos de bases comerciales');
  });
});
