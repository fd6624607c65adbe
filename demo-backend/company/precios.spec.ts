/*
 * Tests simular with the rates that seedTarifas gives for 2026: that totals add up, which price is
 * chosen, and what is refused with which sentence.
 */
import { CotizacionForm, itemNuevo } from '@pages/comercial/cotizacion';
import { seedTarifas } from './comercial';
import { simular } from './precios';

const tarifas = seedTarifas(2026);
/**
 * Each item is a blank one with the changes of the case on top, and more comes last so that it can
 * override any field of the form.
 */
const form = (items: object[], more: object = {}): CotizacionForm => ({
  sector: 'general',
  modalidad: 'decreto',
  aiu_pct: 10,
  iva_pct: '19',
  items: items.map((item) => ({ ...itemNuevo(), ...item })),
  ...more,
});

describe('simular', () => {
  it('adds up: totals are the sum of their lines, in pesos', () => {
    const answer = simular(form([{}, { horas: '12', medio: 'sin_arma', dias: 'LS', cantidad: '1,5' }, { medio: 'canino' }]), tarifas);
    const { resumen } = answer.resultado;
    const total = (of: (item: (typeof answer.items)[number]) => number) => answer.items.reduce((sum, item) => sum + of(item), 0);
    expect(answer.subtotal).toBe(total(({ valor_total }) => valor_total));
    expect(resumen.total_costos).toBe(total(({ costo }) => costo.costo));
    expect(resumen.total_costos).toBe(
      resumen.nomina + resumen.seguridad_social + resumen.prestaciones + resumen.operacionales + resumen.variables,
    );
    // 0.1 and 0.19 are the AIU and IVA of form. Both roundings are needed, as simular rounds the
    // taxable base before it takes the tax.
    expect(answer.total).toBe(answer.subtotal + Math.round(Math.round(answer.subtotal * 0.1) * 0.19));
  });

  it('takes the regulated rate, a typed price, or one that leaves the margin that is aimed at', () => {
    const price = (items: object[], more?: object) => simular(form(items, more), tarifas).items[0]!;
    const regulated = price([{}]);
    expect(regulated.valor_unitario).toBe(regulated.decreto);
    expect(price([{ valor_unitario: '16.500.000' }]).valor_unitario).toBe(16_500_000);
    // This sector has no regulated rate, so the price comes from costs even though form asks for
    // "decreto". The margin is rounded because suggested prices go up to the next thousand.
    const strata = price([{}], { sector: 'residencial_13' });
    expect([strata.decreto, Math.round(strata.costo.margen)]).toEqual([0, tarifas.parametros.costeo_margen_objetivo]);
  });

  // Sentence expected, changes to the item, and changes to the form where there are any.
  it.each<[string, object, object?]>([
    ['Servicio 1, horas al día: no puede ser mayor que 24.', { horas: 25 }],
    ['Servicio 1, horas al día: «doce» no es un número.', { horas: 'doce' }],
    ['Servicio 1: la cantidad tiene que ser mayor que cero.', { cantidad: '0' }],
    ['Servicio 1: la rotación «3x3» ya no existe. Escoja otra.', { esquema: '3x3' }],
    ['IVA: «diecinueve» no es un número.', {}, { iva_pct: 'diecinueve' }],
  ])('%s', (sentence, item, more) => {
    expect(() => simular(form([item], more), tarifas)).toThrow(sentence);
  });
});
