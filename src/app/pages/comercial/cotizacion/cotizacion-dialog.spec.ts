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
  total: 0,
  items: precios.map((valor_total) => ({ valor_unitario: valor_total, cantidad: 1, valor_total, decreto: 5, costo: { margen: 4 } })),
  resultado: { personas: 4, resumen: {}, operacionales: [], variables: [] },
});

async function open(id = 'q1') {
  const page = new OpenPage(CotizacionDialog);
  page.fixture.componentRef.setInput('id', id);
  page.fixture.componentRef.setInput('oportunidadId', 'o1');
  TestBed.tick();
  if (id === 'q1') {
    page.answer('GET', PATH, { cotizacion: COTIZACION, ...OPCIONES });
    await page.settle();
  }
  const lines = () => page.texts('mv-servicio-cotizado').map((text) => /= \$\s(\d+)/.exec(text)?.[1]);
  return { page, lines };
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
    expect(lines()).toEqual(['200']);
    page.answer('POST', SIMULAR, answerOf(250));
    await page.settle();
    expect(lines()).toEqual(['250']);
  });

  it('stores unsaved changes before the client is told, and tells nobody when that fails', async () => {
    const { page } = await open();
    page.answer('POST', SIMULAR, answerOf(100, 200));
    await page.settle();
    await page.write('Condiciones', 'A 30 días');
    await page.press('Aceptada');
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    expect(page.answer('PUT', PATH, 500)).toMatchObject({ condiciones: 'A 30 días', costeo: 't1' });
    await page.settle();
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    expect([page.waiting('POST', `${PATH}/estado`).length, page.told.length]).toEqual([0, 1]);
    await page.press('Aceptada');
    page.answer('GET', PATH, { cotizacion: COTIZACION });
    page.answer('PUT', PATH, { id: 'q1' });
    expect(page.answer('POST', `${PATH}/estado`, {})).toEqual({ estado: 'aceptada' });
  });

  it('shows what a colleague has done with it, once a save was refused', async () => {
    const { page } = await open();
    const cambios = vi.fn();
    TestBed.inject(CotizacionesService).cambios.subscribe(cambios);
    await page.press('Rechazada');
    page.answer('POST', `${PATH}/estado`, 409);
    page.answer('GET', PATH, { cotizacion: { ...COTIZACION, estado: 'aceptada' } });
    await page.settle();
    expect([page.texts('button').includes('Rechazada'), cambios.mock.calls.length]).toEqual([false, 1]);
  });

  it('saves no new one whose rates could not be read', async () => {
    const { page } = await open('nueva');
    page.answer('GET', '/comercial/parametros', 500);
    await page.settle();
    expect(page.text()).not.toContain('Guardar cotización');
    await page.press('Reintentar');
    page.answer('GET', '/comercial/parametros', { parametros: { cotizacion_iva: 19 }, ...OPCIONES });
    await page.settle();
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
