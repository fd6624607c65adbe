/*
 * Drives the quotation dialog through its buttons and fields, and answers its requests by hand to
 * pin their order. Opening a stored quotation reads it and then asks for its price; accepting asks
 * for the price again, reads what is stored, writes what was typed and only then changes the
 * state. The tests therefore answer step by step, with seen() for one simulation and page.answer()
 * for the rest. What is still waiting shows which steps were never begun.
 */
import { TestBed } from '@angular/core/testing';
import { OpenPage } from '@testing/open-page';
import { itemNuevo } from '../cotizacion';
import { CotizacionesService } from '../cotizaciones-service';
import { CotizacionDialog } from './cotizacion-dialog';

const PATH = '/comercial/cotizaciones/q1';
const SIMULAR = '/comercial/cotizaciones/simular';
const OPCIONES = { sectores: { general: 'General', residencial_13: 'Estratos 1, 2 y 3' }, medios: { con_arma: 'Con arma' } };
const PORTERIA = { ...itemNuevo(), _id: 'a', descripcion: 'Portería' };
const RONDA = { ...itemNuevo(), _id: 'b', descripcion: 'Ronda' };
/**
 * The state is 'enviada', so its fields can still be edited; tests that need a fixed one spread
 * this and set 'aceptada'.
 */
const COTIZACION = {
  _id: 'q1',
  numero: 'COT-1',
  empresa: 'Torres',
  estado: 'enviada',
  fecha: '2026-12-01',
  costeo: 't1',
  sector: 'general',
  modalidad: 'decreto',
  aiu_pct: 10,
  iva_pct: 19,
  items: [PORTERIA, RONDA],
};
/** An answer in which each line costs what the test says. */
const answerOf = (...precios: number[]) => ({
  subtotal: precios.reduce((a, b) => a + b, 0),
  aiu_pct: 10,
  base_iva: 0,
  iva_pct: 19,
  iva: 0,
  total: precios.reduce((a, b) => a + b, 0),
  items: precios.map((valor_total) => ({ valor_unitario: valor_total, cantidad: 1, valor_total, decreto: 5, costo: { margen: 4 } })),
  resultado: { personas: 4, resumen: {}, operacionales: [], variables: [] },
});

/**
 * For 'q1' the first reading is answered here. For 'nueva' the dialog asks for the parameters
 * instead, and the test answers that itself.
 */
async function open(id = 'q1') {
  const page = new OpenPage(CotizacionDialog);
  page.fixture.componentRef.setInput('id', id);
  page.fixture.componentRef.setInput('oportunidadId', 'o1');
  // Lets the effect of the dialog see the id; the first request goes out only then.
  TestBed.tick();
  if (id === 'q1') {
    page.answer('GET', PATH, { cotizacion: COTIZACION, ...OPCIONES });
    await page.settle();
  }
  // The digits end at a thousands separator, so only amounts below 1000 are read whole.
  const lines = () => page.texts('mv-servicio-cotizado').map((text) => /= \$\s(\d+)/.exec(text)?.[1]);
  /** The prices that are asked for. */
  const seen = async (...precios: number[]) => {
    // Without arguments the two services cost 100 and 200, which makes a total of 300.
    page.answer('POST', SIMULAR, answerOf(...(precios.length ? precios : [100, 200])));
    await page.settle();
  };
  return { page, lines, seen };
}

describe('CotizacionDialog', () => {
  it('shows what belongs to the newest inputs, and each price at its own line', async () => {
    const { page, lines } = await open();
    page.answer('POST', SIMULAR, answerOf(100, 200));
    await page.settle();
    expect(lines()).toEqual(['100', '200']);
    // Pressed twice: the first answer is asked for no more.
    await page.press('Calcular');
    await page.press('Quitar servicio 1');
    // Ronda stands first now, but it was the second line of the question that was answered with
    // 100 and 200, so it must still show 200.
    expect(lines()).toEqual(['200']);
    page.answer('POST', SIMULAR, answerOf(250));
    await page.settle();
    expect(lines()).toEqual(['250']);
  });

  // A changed draft is read and written before the state is sent. When the write fails, the
  // quotation is read and priced again, and the state request must never have started.
  it('stores unsaved changes before the client is told, and tells nobody when that fails', async () => {
    const { page, seen } = await open();
    await seen();
    await page.write('Condiciones', 'A 30 días');
    await page.press('Aceptada');
    await seen();
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    expect(page.answer('PUT', PATH, 500)).toMatchObject({ condiciones: 'A 30 días', costeo: 't1' });
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    await seen();
    expect([page.waiting('POST', `${PATH}/estado`).length, page.told.length]).toEqual([0, 1]);
    // The typed condition has outlived the failed save, so the second press goes through price,
    // reading and writing once more before the state.
    await page.press('Aceptada');
    await seen();
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    page.answer('PUT', PATH, { id: 'q1' });
    expect(page.answer('POST', `${PATH}/estado`, {})).toEqual({ estado: 'aceptada' });
  });

  it('does one thing at a time: nothing is stored twice', async () => {
    const { page, seen } = await open();
    await seen();
    await page.press('Agregar servicio');
    await seen();
    await page.press('Guardar cambios');
    // The save is still waiting for its reading, so none of these four may start anything of its
    // own.
    for (const button of ['Aceptada', 'PDF', 'Marcar enviada', 'Rechazada']) await page.press(button);
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    page.answer('PUT', PATH, { id: 'q1' });
    // The new service isn't known by its key before it was read again.
    await page.press('Aceptada');
    // The write is done, but the reading after it is still open, and the dialog stays busy until
    // that is answered.
    expect([page.waiting('POST', SIMULAR), page.waiting('PUT', PATH), page.waiting('GET', `${PATH}/pdf`)]).toEqual([[], [], []]);
  });

  it('lets no price reach the client that nobody has seen', async () => {
    const { page, seen } = await open();
    await seen();
    // Without a new calculation, the old total stays on the screen.
    await page.write('AIU % / IVA %', '20');
    await page.press('Aceptada');
    // The screen showed 300 and the price is now 350, so this press only warns and asks for the
    // new price.
    await seen(150, 200);
    expect(page.told).toEqual([expect.stringMatching(/^Revise el valor: El total mensual es ahora \$\s350\./)]);
    // The price is checked first: once it differs, the quotation is neither read nor written.
    expect([page.waiting('GET', PATH), page.waiting('PUT', PATH)]).toEqual([[], []]);
    await seen(150, 200);
    expect(page.text()).toMatch(/Subtotal\s\$\s350/);

    // Nor one that a colleague has written meanwhile.
    const cara = { ...COTIZACION, items: [{ ...PORTERIA, valor_unitario: 999 }, RONDA] };
    await page.press('Aceptada');
    await seen(150, 200);
    // The price is the one on the screen this time, but the stored 999 differs from what was last
    // read, so the press is turned away at the second check.
    page.answer('GET', PATH, { cotizacion: cara });
    expect(page.told.at(-1)).toMatch(/^La cotización cambió/);
    expect(page.waiting('PUT', PATH)).toEqual([]);
    page.answer('GET', PATH, { cotizacion: cara });
    await seen(999, 200);

    await page.press('Aceptada');
    await seen(999, 200);
    page.answer('GET', PATH, { cotizacion: cara });
    // Both survive in one body: the 20 that was typed here and the 999 that the colleague stored.
    expect(page.answer('PUT', PATH, { id: 'q1' })).toMatchObject({ aiu_pct: '20', items: cara.items });
    page.answer('POST', `${PATH}/estado`, {});
  });

  // The save is refused with 409 because the quotation was accepted meanwhile. The reading that
  // follows must replace the typed 17.500.000 by the stored 18.000.000 and lock the field.
  it('shows what was accepted, and not what somebody was typing', async () => {
    const { page, seen } = await open();
    await seen();
    const valor = document.querySelector<HTMLInputElement>('input[placeholder="Tarifa mínima"]')!;
    await page.write('Valor mensual por servicio', '17.500.000');
    expect(valor.value).toBe('17.500.000');
    const aceptada = { ...COTIZACION, estado: 'aceptada', items: [{ ...PORTERIA, valor_unitario: 18_000_000 }, RONDA] };
    await page.press('Guardar cambios');
    page.answer('GET', PATH, { cotizacion: aceptada });
    page.answer('PUT', PATH, 409);
    page.answer('GET', PATH, { cotizacion: aceptada });
    await page.settle();
    expect([valor.value, valor.disabled]).toEqual(['18.000.000', true]);
    // The old total is gone before the new price arrives, since it was worked out for what had
    // been typed.
    expect(page.text()).not.toContain('Total mensual');
    expect(page.answer('POST', SIMULAR, answerOf(18, 0))).toMatchObject({ items: aceptada.items });
  });

  it('tells once why there is no price to send', async () => {
    const { page, seen } = await open();
    await seen();
    await page.press('Marcar enviada');
    page.answer('POST', SIMULAR, 422);
    await page.settle();
    // The failed calculation has already given its reason, so the operation that it ends must not
    // add a second message.
    expect(page.told).toEqual([expect.stringMatching(/^No se pudo calcular el valor/)]);
    expect([page.waiting('GET', PATH), page.waiting('POST', `${PATH}/estado`)]).toEqual([[], []]);
  });

  it('prints what stands on the screen', async () => {
    // Keeps a real window from being opened.
    vi.spyOn(window, 'open').mockReturnValue(null);
    const { page, seen } = await open();
    await seen();
    await page.write('Condiciones', 'A 30 días');
    await page.press('PDF');
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    // The PDF is made from what is stored, so it has to wait until the typed condition has been
    // written.
    expect(page.waiting('GET', `${PATH}/pdf`)).toEqual([]);
    expect(page.answer('PUT', PATH, { id: 'q1' })).toMatchObject({ condiciones: 'A 30 días' });
    expect(page.waiting('GET', `${PATH}/pdf`)).toHaveLength(1);
  });

  it('shows what a colleague has done with it, once a save was refused', async () => {
    const { page } = await open();
    const cambios = vi.fn();
    TestBed.inject(CotizacionesService).cambios.subscribe(cambios);
    // Nothing was typed, so a rejection goes out at once, without a price check or a reading; even
    // the first simulation is still unanswered.
    await page.press('Rechazada');
    page.answer('POST', `${PATH}/estado`, 409);
    page.answer('GET', PATH, { cotizacion: { ...COTIZACION, estado: 'aceptada' } });
    await page.settle();
    // The new reading takes the button away, and whoever listens hears of it once although the
    // request failed.
    expect([page.texts('button').includes('Rechazada'), cambios.mock.calls.length]).toEqual([false, 1]);
  });

  it('saves no new one whose rates could not be read', async () => {
    const { page } = await open('nueva');
    page.answer('GET', '/comercial/parametros', 500);
    await page.settle();
    // Without the parameters there is no draft to save, so the button must not be offered until
    // the retry succeeds.
    expect(page.text()).not.toContain('Guardar cotización');
    await page.press('Reintentar');
    page.answer('GET', '/comercial/parametros', { parametros: { cotizacion_iva: 19 }, ...OPCIONES });
    await page.settle();
    // A refused price doesn't stop a save, because saving tells the client nothing.
    page.answer('POST', SIMULAR, 422);
    await page.settle();
    await page.press('Guardar cotización');
    expect(page.answer('POST', '/comercial/cotizaciones', { id: 'q1' })).toMatchObject({
      iva_pct: 19,
      oportunidad_id: 'o1',
      sector: 'general',
    });
  });
});
