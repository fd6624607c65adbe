/*
 * Drives the rendered tab through its buttons and fields, and answers each request by hand, so
 * that the order of requests is itself under test. Each press that previews or applies sends two
 * reads side by side, the history and the calculation, and both must be answered before anything
 * follows. The cases cover a plain run, prices that moved between preview and apply, a lost
 * answer, an undo that came too late and missing permissions.
 */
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

/**
 * Newest first: r1 has been undone and r0 still stands. These two are what the tab already knows,
 * so only an id beyond them can count as a new readjustment.
 */
const HECHOS = [{ _id: 'r1', porcentaje: 5, deshecho_at: '2026-01-02T00:00:00Z' }, { _id: 'r0' }];
function open(permissions?: string[]) {
  const page = new OpenPage(ReajusteTab, { permissions });
  page.answer('GET', '/comercial/reajustes', { items: HECHOS });
  return page;
}
/** What is to be raised is read together with what was raised before. */
function answerPrevia(page: OpenPage<ReajusteTab>, answer: object, ...nuevos: object[]): unknown {
  page.answer('GET', '/comercial/reajustes', { items: [...nuevos, ...HECHOS] });
  return page.answer('GET', PREVIA, answer);
}

describe('ReajusteTab', () => {
  it.each([{ conceptos: 2 }, null])('applies what was seen, and only to what is marked, whatever the answer lacks: %j', async (answer) => {
    const page = open();
    expect(page.text()).not.toContain('Deshacer');
    await page.write('Porcentaje', '9,125');
    await page.press('Ver cómo queda');
    // The third concept stays at 0, so it starts unmarked and its id is absent from the body
    // expected below.
    const seen = previa(item('a', 100, 109), item('b', 200, 218), item('c', 0, 0));
    expect(answerPrevia(page, seen)).toBe('porcentaje=9,125&redondeo=1');
    // Typed after the preview, so it must not reach the request: what is applied is the 9,125 that
    // was seen.
    await page.write('Porcentaje', '50');
    await page.press('Aplicar a los marcados');
    // A point before three digits would group thousands.
    expect(answerPrevia(page, seen)).toBe('porcentaje=9,125&redondeo=1');
    const [sent] = page.waiting('POST', '/comercial/reajuste');
    sent?.flush(answer);
    expect(sent?.request.body).toEqual({
      porcentaje: 9.125,
      redondeo: 1,
      conceptos: ['a', 'b'],
      nota: '',
    });
    expect(page.told).toEqual(['Reajuste aplicado: 2 conceptos']);
  });

  it('raises nothing twice: what has risen meanwhile is shown, and marked no more', async () => {
    const page = open();
    const marcas = (): boolean[] => [...document.querySelectorAll<HTMLInputElement>('input[type=checkbox]')].map(({ checked }) => checked);
    const [a, b, c] = [item('a', 100, 109), item('b', 200, 218), item('c', 300, 327)];
    await page.press('Ver cómo queda');
    answerPrevia(page, previa(a, b, c));
    // Unticks c by hand, to tell a mark that the user removed from one that the tab removes.
    document.querySelectorAll<HTMLElement>('input[type=checkbox]')[2]!.click();
    await page.settle();
    await page.press('Aplicar a los marcados');
    // A colleague has raised the first one.
    answerPrevia(page, previa(item('a', 109, 119), b, c), { _id: 'r2', porcentaje: 9, creado_por: 'Eva Paz' });
    await page.settle();
    expect(page.waiting('POST', '/comercial/reajuste')).toHaveLength(0);
    // a now stands at 109, the price it was to rise to, so it loses its mark; b is still at 200
    // and keeps its own; c stays as the user left it.
    expect([page.text().includes('9%'), marcas()]).toEqual([true, [false, true, false]]);
    expect(page.told).toEqual([expect.stringMatching(/^Ya se hizo un reajuste del 9 %: Lo hizo Eva Paz/)]);
  });

  it('shows at once what was raised although the answer got lost', async () => {
    const page = open();
    await page.press('Ver cómo queda');
    answerPrevia(page, previa(item('a', 100, 109)));
    await page.press('Aplicar a los marcados');
    answerPrevia(page, previa(item('a', 100, 109)));
    await page.settle();
    // The failure makes the tab read the history once more, and r2, unknown until then, is taken
    // for the readjustment just asked for.
    page.answer('POST', '/comercial/reajuste', 504);
    page.answer('GET', '/comercial/reajustes', { items: [{ _id: 'r2', porcentaje: 9.125, creado_por: 'Yo' }, ...HECHOS] });
    await page.settle();
    expect(page.text()).toContain('9,125%');
    expect(page.told.at(-1)).toMatch(/^Ya se hizo un reajuste/);
  });

  it('shows what became of a readjustment that can’t be taken back any more', async () => {
    const page = new OpenPage(ReajusteTab);
    page.answer('GET', '/comercial/reajustes', { items: [{ _id: 'r1', porcentaje: 5 }] });
    await page.press('Deshacer');
    // The refusal leads to a reload, which brings r1 back with its deshecho_at and so with its
    // tag.
    page.answer('POST', '/comercial/reajustes/r1/deshacer', 409);
    page.answer('GET', '/comercial/reajustes', { items: HECHOS });
    await page.settle();
    expect(page.texts('mv-state-tag')).toEqual(['Deshecho']);
  });

  it('tells who may not what is missing', () => {
    expect(open(['comercial.bases']).text()).toContain('se necesitan los permisos de bases comerciales');
  });
});
