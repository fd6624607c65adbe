/*
 * Drives the public request form through a fake server: first a full round with a refused and a
 * repeated sending, then the answers after which no form may appear. Time is simulated, so the
 * enforced wait passes without delay.
 */
import { OpenPage } from '@testing/open-page';
import { CotizarPublicoPage } from './cotizar-publico-page';

const PATH = '/public/cotizacion';
const open = (opciones: object | number) => {
  const page = new OpenPage(CotizarPublicoPage);
  page.answer('GET', `${PATH}/opciones`, opciones);
  return page;
};
/**
 * Finds a checkbox by the exact text of its label; a name that matches nothing is silently
 * ignored.
 */
const tick = (name: string) => {
  const label = [...document.querySelectorAll('label')].find(({ textContent }) => textContent.trim() === name);
  label?.querySelector('input')?.click();
};

describe('CotizarPublicoPage', () => {
  it('sends what was filled in, no sooner than a person can', async () => {
    const page = open({ activo: true, servicios: ['Escoltas', 'Cámaras'], tipos_cliente: ['Comercio'] });
    window.scrollTo = vi.fn() as never;
    // Ticking "Escoltas" twice takes it out again, so only "Cámaras" is expected in the request.
    for (const name of ['Escoltas', 'Escoltas', 'Cámaras']) tick(name);
    await page.press('Enviar solicitud');
    expect([page.waiting('POST', PATH).length, page.text().includes('Enviando…')]).toEqual([0, true]);
    await vi.advanceTimersByTimeAsync(3000);
    const sent = page.answer('POST', PATH, 422) as { ms: number };
    expect(sent).toEqual({ servicios: ['Cámaras'], tipo_cliente: '', ms: sent.ms });
    // The elapsed time varies, so it is excluded from the comparison above and checked here
    // against its lower bound: 3000 ms plus the 100 ms margin.
    expect(sent.ms).toBeGreaterThanOrEqual(3100);
    await page.press('Enviar solicitud');
    page.answer('POST', PATH, {});
    expect(page.text()).toContain('Recibimos su solicitud.');
  });

  it.each([
    [{ activo: false }, 'En este momento no recibimos solicitudes'],
    [500, 'No pudimos cargar el formulario'],
    [{}, 'No pudimos cargar el formulario'],
  ])('has no form after %j', (opciones, text) => {
    const page = open(opciones);
    expect(page.text()).toContain(text);
    expect(page.text()).not.toContain('Enviar solicitud');
  });
});
