/*
 * Checks the Spanish wording of amounts, counts and states, and that values which are no number
 * end as a dash or add nothing to a sum.
 */
import { counted, estadoDe, groupedNumber, pesos, sumOf } from './words';

/**
 * pesos puts a no-break space after the sign, which a plain space in the expected texts wouldn't
 * equal.
 */
const plain = (text: string): string => text.replace(/\s/g, ' ');

it('writes amounts and counts as people here do', () => {
  expect([1423500, 0, 1999.6, null, NaN, '', 'x', '5000'].map((value) => plain(pesos(value)))).toEqual([
    '$ 1.423.500',
    '$ 0',
    '$ 2.000',
    '—',
    '—',
    '—',
    '—',
    '$ 5.000',
  ]);
  // Rounding to thousandths comes before grouping, so 999.9996 becomes 1000 and then "1.000".
  expect([12345678, 999.9996, -1234.5, 0.25].map(groupedNumber)).toEqual(['12.345.678', '1.000', '-1.234,5', '0,25']);
  expect([0, 1, 1286].map((count) => counted(count, 'empleado', 'empleados'))).toEqual(['0 empleados', '1 empleado', '1.286 empleados']);
  expect(sumOf([3, '20', null, 'x'])).toBe(23);
});

it('shows a state that its table lacks as it came', () => {
  const tabla = { baja: { label: 'De baja', severity: 'danger' } } as const;
  // Every object inherits toString, so only a check of own keys lets it show as came.
  expect([estadoDe(tabla, 'baja').label, estadoDe(tabla, 'toString').label, estadoDe(tabla, null).label]).toEqual([
    'De baja',
    'toString',
    '—',
  ]);
});
