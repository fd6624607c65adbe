/*
 * Builds the costing sheets from a hand-made simulation and compares chosen cells with literal
 * values. The same object is then changed in place and built again, so the order of the two checks
 * matters.
 */
import type { SimulacionCotizacion } from '../cotizacion';
import { hojasDeCosteo, nombreDelLibro } from './libro-costeo';

it('names the costing workbook by its quotation, and has supervisors only where there are some', () => {
  expect([nombreDelLibro(null), nombreDelLibro({ numero: 'COT 12 / 2026', empresa: '' })]).toEqual([
    ...['Costeo_cotizacion.xlsx', 'Costeo_COT_12_2026.xlsx'],
  ]);
  const simulacion = {
    items: [{ cantidad: 2, valor_unitario: 5, valor_total: 10, costo: { personas: 4, margen: 8 } }],
    resultado: { resumen: { valor: 10, renta_pct: 35 }, operacionales: [], variables: [], supervisores: [{ cantidad: 1, total: 7 }] },
  } as unknown as SimulacionCotizacion;
  const [resumen, servicios, gastos] = hojasDeCosteo(simulacion, null);
  // Blank separator rows count towards these indexes: the tax label sits at 17 and the whole
  // summary has 21 rows.
  expect([resumen?.rows[0], resumen?.rows[3], resumen?.rows[17]?.[0], resumen?.rows.length]).toEqual([
    ...[['Cotización', '(sin guardar)'], ['Valor mensual antes de IVA', 10], 'Impuesto de renta (35%)', 21],
  ]);
  expect(servicios?.rows[1]?.slice(0, 7)).toEqual(['', '', 2, 4, 5, 10, '']);
  expect(gastos?.rows.at(-1)).toEqual(['Supervisor', 1, undefined, '', '', 7]);
  simulacion.resultado.supervisores = [];
  // Without supervisors three rows are left: the first heading, a blank row and the heading of the
  // variable costs.
  expect(hojasDeCosteo(simulacion, null)[2]?.rows).toHaveLength(3);
});
