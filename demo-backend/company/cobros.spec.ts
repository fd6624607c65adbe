/*
 * Checks the billing functions with plain objects and fixed dates, so that no result depends on
 * the current day. The cases follow a bill's course: prorated lines of a month, the price in
 * force, tax, a draft generated again, the balance once issued, and the due date and number.
 * Tables hold the cases that differ in one input alone, while the refresh and payment cases build
 * one document and change it step by step.
 */
import { ConceptoFacturacion, mensualDe } from '@pages/facturacion/cliente-facturacion';
import type { ModoIva } from '@pages/facturacion/configuracion-facturacion';
import { cuentasDe, FacturaGuardada, Linea, lineasDelMes, primeroLibre, refrescar, totalesDe, vencimientoDe } from './cobros';

/**
 * Without dates the service is in force on every day of any month, so a case names only what it
 * changes.
 */
const concepto = (more: Partial<ConceptoFacturacion>): ConceptoFacturacion => ({
  _id: 'c',
  descripcion: 'Portería',
  cantidad: 1,
  valor_mensual: 9_250_000,
  ...more,
});

// The part is billed days over the days of that very month, rounded to the peso: 9,250,000 × 20 /
// 31 = 5,967,741.9 gives 5,967,742, and a leap February divides by 29. Both end days count.
it.each<[string, string, Partial<ConceptoFacturacion>, (string | number)[]]>([
  ['a whole month', '2026-12', {}, ['Portería', 9_250_000]],
  ['from its first day on', '2026-12', { fecha_inicio: '2026-12-01' }, ['Portería', 9_250_000]],
  ['begun in the month', '2026-12', { fecha_inicio: '2026-12-12' }, ['Portería (del 12 al 31: 20 de 31 días)', 5_967_742]],
  ['ended in February', '2028-02', { fecha_fin: '2028-02-10' }, ['Portería (del 1 al 10: 10 de 29 días)', 3_189_655]],
  ['one day', '2026-12', { fecha_inicio: '2026-12-31', fecha_fin: '2026-12-31' }, ['Portería (del 31 al 31: 1 de 31 días)', 298_387]],
  ['ended the day before', '2026-12', { fecha_fin: '2026-11-30' }, []],
  ['not begun', '2026-12', { fecha_inicio: '2027-01-01' }, []],
])('bills a service %s', (_, periodo, more, expected) => {
  const lineas = lineasDelMes({ conceptos: [concepto(more)] }, periodo);
  // Flattening makes a service that isn't billed an empty list, so one table covers both outcomes.
  expect(lineas.flatMap(({ descripcion, valor_unitario }) => [descripcion, valor_unitario])).toEqual(expected);
});

it.each<[string, string, number]>([
  ['the old price until the new one begins', '2026-12-31', 100],
  ['then the new one', '2027-01-01', 110],
  ['what begins first, before anything has', '2026-11-30', 100],
])('expects %s', (_, hoy, mensual) => {
  const conceptos = [
    concepto({ valor_mensual: 100, fecha_inicio: '2026-12-01', fecha_fin: '2026-12-31' }),
    concepto({ valor_mensual: 110, fecha_inicio: '2027-01-01' }),
  ];
  expect(mensualDe({ conceptos }, hoy)).toBe(mensual);
});

// Each line is rounded before adding: 0.5 × 1 becomes 1, so the subtotal is 9,250,001. Under aiu
// the base is 10 % of it, 925,000, and 19 % of that is 175,750; pleno taxes the whole subtotal.
it.each<[ModoIva, number, object]>([
  ['aiu', 10, { subtotal: 9_250_001, iva: 175_750, total: 9_425_751 }],
  ['pleno', 10, { subtotal: 9_250_001, iva: 1_757_500, total: 11_007_501 }],
  ['ninguno', 10, { subtotal: 9_250_001, iva: 0, total: 9_250_001 }],
])('taxes by the mode %s', (modo, aiu, totals) => {
  const items = [concepto({}), concepto({ cantidad: 0.5, valor_mensual: 1 })].map(({ cantidad, valor_mensual }) => ({
    cantidad,
    valor_unitario: valor_mensual,
  }));
  expect(totalesDe(items, { modo, iva: 19, aiu })).toEqual(totals);
});

it('refreshes a draft, and leaves what was corrected, added or taken out by hand', () => {
  const generar = (valor: number, ...origenes: string[]) =>
    origenes.map((origen) => ({ origen, descripcion: `Servicio ${origen}`, cantidad: 1, valor_unitario: valor }));
  let ids = 0;
  const id = (): string => String(++ids);
  // The first pass starts from an empty draft, so each line gets an id and the generada copy
  // against which later corrections are compared.
  const [a, b, c, d] = refrescar({ items: [], quitadas: [] }, generar(100, 'a', 'b', 'c', 'd'), id) as [Linea, Linea, Linea, Linea];
  const propia: Linea = { _id: 'x', descripcion: 'Descuento', cantidad: 1, valor_unitario: -50 };
  // The service of the third has ended: somebody had corrected it, and it goes all the same.
  const items = [a, { ...b, descripcion: 'Portería norte' }, { ...d, cantidad: 3 }, propia];
  // The second pass brings a, b, c and e: a takes the new price, b keeps just its corrected text,
  // c stays out because it is in quitadas, d has no generated line any more, and e is new.
  const otra = refrescar({ items, quitadas: [c.origen ?? ''] }, generar(110, 'a', 'b', 'c', 'e'), id);
  expect(otra.map(({ descripcion, cantidad, valor_unitario }) => [descripcion, cantidad, valor_unitario])).toEqual([
    ['Servicio a', 1, 110],
    ['Portería norte', 1, 110],
    ['Descuento', 1, -50],
    ['Servicio e', 1, 110],
  ]);
});

it('keeps the tax with which it was issued, and is paid to the peso', () => {
  const reglas = { consecutivo: 1, dias: 30, modo: 'ninguno' as ModoIva, iva: 19, aiu: 10 };
  const factura: FacturaGuardada = {
    _id: 'f',
    cliente_id: 'c',
    periodo: '2026-11',
    numero: 'MV-1',
    fecha: '2026-11-28',
    vencimiento: '2026-12-20',
    items: [{ _id: 'l', descripcion: '', cantidad: 1, valor_unitario: 1000 }],
    quitadas: [],
    historial: [],
    emitida_con: { cliente: { _id: 'c', nombre: '', activo: true, conceptos: [] }, reglas },
    pagos: [{ _id: 'p', fecha: '2026-12-01', valor: 999 }],
  };
  // Were the tax in force applied, the total would be 1,190; emitida_con keeps it at 1,000. With
  // 999 paid, one peso is still owed, four days after the 20th.
  const pleno = { ...reglas, modo: 'pleno' as ModoIva };
  expect(cuentasDe(factura, pleno, '2026-12-24')).toMatchObject({ total: 1000, estado: 'emitida', saldo: 1, dias_mora: 4 });
  expect(cuentasDe(factura, pleno, '2026-12-20').dias_mora).toBe(0);
  // The last peso makes pagado equal the total, which is enough for pagada, and without a balance
  // no days of delay count.
  const pagada = { ...factura, pagos: [...factura.pagos, { _id: 'q', fecha: '2026-12-02', valor: 1 }] };
  expect(cuentasDe(pagada, pleno, '2026-12-24')).toMatchObject({ estado: 'pagada', saldo: 0, dias_mora: 0 });
});

it('counts a term of no days, and skips numbers in use', () => {
  expect(vencimientoDe('2026-12-24', { dias_pago: 0 }, 30)).toBe('2026-12-24');
  expect(vencimientoDe('2026-12-24', { dias_pago: null }, 30)).toBe('2027-01-23');
  // X-9 doesn't block 9, since numbers are compared with their prefix.
  expect(primeroLibre('MV-', 7, new Set(['MV-7', 'MV-8', 'X-9']))).toBe(9);
});
