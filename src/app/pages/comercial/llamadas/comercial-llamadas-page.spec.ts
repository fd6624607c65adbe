/*
 * Runs the call list and its dialog together against hand-made answers. The first case follows
 * paging and the choice of a view through the query string; the other two save a call. Saving
 * first looks the prospect up again, so a GET has to be answered before the POST exists, and the
 * last case shows what happens when that lookup finds a different state.
 */
import { OpenPage } from '@testing/open-page';
import { ComercialLlamadasPage } from './comercial-llamadas-page';

const PATH = '/comercial/prospectos';
const PROSPECTO = {
  _id: 'p1',
  empresa: 'Torres',
  estado: 'volver',
  intentos: 1,
  volver: '2026-12-30',
  base: 'Feria',
  base_id: 'b1',
  telefono: '310 1',
};
const answer = (total: number, ...items: object[]) => ({
  items,
  total,
  estados: { volver: 'Volver a llamar' },
  resultados: { volver: 'Volver a llamar', interesado: 'Interesado' },
  kpis: {},
});

describe('ComercialLlamadasPage', () => {
  it('turns pages of fifty, and asks for the view that was chosen', async () => {
    const page = new OpenPage(ComercialLlamadasPage);
    // 51 prospects make two pages of fifty. The query counts pages from 0, while the text on
    // screen counts from 1.
    expect(page.answer('GET', PATH, answer(51, PROSPECTO, { ...PROSPECTO, _id: 'p2', estado: 'convertido' }))).toBe(
      'pagina=0&estado=trabajar',
    );
    // Two rows but one button: a prospect that is already convertido can't be called.
    expect(page.texts('td button')).toEqual(['Registrar']);
    expect(page.text()).toContain('1 intento · volver el 30 dic 2026');
    await page.press('Página siguiente');
    page.answer('GET', PATH, answer(51, PROSPECTO));
    await page.settle();
    expect(page.text()).toContain('Página 2 · 51 prospectos');
    await page.press('Vista');
    await page.press('Repetidos');
    // Choosing a view on the second page starts again at page 0.
    expect(page.answer('GET', PATH, answer(0))).toBe('pagina=0&estado=duplicado');
    expect(page.text()).toContain('No hay prospectos en esta vista.');
  });

  it('logs a call, and keeps the note when another result is chosen', async () => {
    const page = new OpenPage(ComercialLlamadasPage);
    page.answer('GET', PATH, answer(1, PROSPECTO));
    await page.press('Registrar llamada a Torres');
    await page.press('Volver a llamar');
    await page.write('Nota', 'Dos porterías');
    await page.press('Interesado');
    expect(page.text()).toContain('Se creará una oportunidad en el embudo a su nombre.');
    await page.press('Guardar');
    // The lookup before saving: the stored state volver is searched in the view programadas,
    // narrowed by company name and base.
    expect(page.answer('GET', PATH, answer(1, PROSPECTO))).toBe('pagina=0&estado=programadas&q=Torres&base_id=b1');
    // The note typed under the first result is sent with the second one, and a day that was not
    // chosen goes as an empty string.
    expect(page.answer('POST', `${PATH}/p1/llamada`, { oportunidad_id: 'o1' })).toEqual({
      resultado: 'interesado',
      nota: 'Dos porterías',
      volver_fecha: '',
    });
    expect(page.told).toEqual(['Oportunidad creada en el embudo: ']);
  });

  it('shows first what came of a call that a colleague has made since', async () => {
    const page = new OpenPage(ComercialLlamadasPage);
    page.answer('GET', PATH, answer(1, PROSPECTO));
    await page.press('Registrar llamada a Torres');
    await page.press('Volver a llamar');
    await page.press('Guardar');
    const ahora = { ...PROSPECTO, estado: 'no_interesado', resultado: 'No interesado: que no lo llamen más' };
    // It is no longer where it was.
    page.answer('GET', PATH, answer(0));
    const vistas = page.waiting('GET', PATH);
    // The prospect left its old view, so other views are asked, and the one for no_interesado
    // finds it.
    vistas.find(({ request }) => request.params.get('estado') === 'no_interesado')?.flush(answer(1, ahora));
    page.answer('GET', PATH, answer(0));
    await page.settle();
    expect(page.text()).toContain('que no lo llamen más');
    // One warning and no POST: the call is held back until the user has seen the newer state.
    expect([page.told.length, page.waiting('POST', `${PATH}/p1/llamada`)]).toEqual([1, []]);
    // The dialog now holds the newer state, so the same lookup matches and the second press goes
    // through.
    await page.press('Guardar');
    page.answer('GET', PATH, answer(1, ahora));
    page.answer('POST', `${PATH}/p1/llamada`, {});
  });
});
