/*
 * Checks that words before "de" become plural and plural words stay.
 */
import { enPlural } from './configuracion-facturacion';

it.each([
  ['Cuenta de cobro', 'Cuentas de cobro'],
  ['Factura electrónica de venta', 'Facturas electrónicas de venta'],
  ['Facturas', 'Facturas'],
])('%s, of many: %s', (uno, varios) => {
  expect(enPlural(uno)).toBe(varios);
});
