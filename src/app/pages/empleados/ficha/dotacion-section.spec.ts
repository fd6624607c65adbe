/*
 * Tests how rows become stored items, how the summary finds the next delivery, and what the
 * correction of a stored delivery sends. The first two call plain functions with a small catalogue
 * and a fixed time; the last opens the section, answers its requests in turn and compares the body
 * of the PUT.
 */
import { OpenSection } from '@testing/open-section';
import type { EntregaDotacion } from '../entrega-dotacion';
import { filaDe, itemsDe } from './dotacion-items';
import { dotResumen } from './dotacion-resumen';
import { DotacionSection } from './dotacion-section';

const CATALOGO = [
  { _id: 'botas', nombre: 'Botas', talla_campo: 'talla_calzado', vida_util_meses: 6 },
  { _id: 'gorra', nombre: 'Gorra', activo: false },
];

it('stores the rows that name something, with sound amounts', () => {
  const catalogo = { porId: (id: unknown) => CATALOGO.find(({ _id }) => _id === id) as never };
  // The first row takes its name from the catalogue, its 0 becomes 1 and its size loses the
  // blanks. The second has no element, and its blank remark leaves no key. The third names nothing
  // and falls away.
  const filas = [
    { ...filaDe(), elemento_id: 'botas', cantidad: 0, talla: ' 41 ' },
    { ...filaDe(), nombre: ' Linterna ', cantidad: 2, observaciones: ' ' },
    filaDe(),
  ];
  expect(itemsDe(filas, catalogo)).toEqual([
    { elemento_id: 'botas', nombre: 'Botas', cantidad: 1, talla: '41', estado: 'nuevo' },
    { nombre: 'Linterna', cantidad: 2, estado: 'nuevo' },
  ]);
});

describe('the next delivery of all', () => {
  const now = Date.parse('2026-03-10T15:00:00Z');
  const entrega = (hours: number, tipo: EntregaDotacion['tipo'] = 'entrega'): EntregaDotacion => ({
    _id: '',
    tipo,
    fecha_entrega: '',
    proxima_entrega: new Date(now + hours * 3_600_000).toISOString(),
  });

  // The days are the hours divided by 24 and rounded up: 1 hour gives 1, -23 hours give 0 and
  // aren't late yet, -24 give -1 and are late by one day. In the first case the baja at 480 hours
  // doesn't count, so 240 hours make 10 days.
  it.each([
    ['is the latest one', [entrega(240), entrega(24), entrega(480, 'baja')], { vencida: false, dias: 10 }],
    ['is none that can’t be read', [entrega(1), { ...entrega(1), proxima_entrega: 'pronto' }], { vencida: false, dias: 1 }],
    ['counts begun days', [entrega(1)], { vencida: false, dias: 1 }],
    ['is due a whole day before it is late', [entrega(-23)], { vencida: false, dias: 0 }],
    ['is late then', [entrega(-24)], { vencida: true, dias: 1 }],
  ])('%s', (_, entregas, resumen) => {
    expect(dotResumen(entregas, now)).toMatchObject(resumen);
  });

  it('is nothing when all was given back', () => {
    expect(dotResumen([entrega(9, 'devolucion')], now)).toBeNull();
  });
});

describe('a correction', () => {
  // The unit and the element come as whole records, while the PUT must carry their identifiers.
  // The employee is opened with unit u2, so u1 in the body shows that the delivery keeps its own
  // unit.
  const stored = {
    _id: 'd1',
    tipo: 'entrega',
    un_id: { _id: 'u1', nombre: 'Centro' },
    fecha_entrega: '2026-01-05T05:00:00.000Z',
    proxima_entrega: '2026-09-09T05:00:00.000Z',
    items: [{ elemento_id: { _id: 'botas', nombre: 'Botas' }, nombre: 'Botas viejas', cantidad: 1, estado: 'nuevo' }],
  };

  // Without its first entry the catalogue lacks the boots. With it, their 6 months from 5 January
  // give 5 July, which must replace the stored 9 September.
  it.each([
    ['keeps the stored next delivery while the catalogue is missing', 500, stored.proxima_entrega],
    ['keeps it where its element has left the catalogue', { items: CATALOGO.slice(1) }, stored.proxima_entrega],
    ['works it out anew with the catalogue', { items: CATALOGO }, '2026-07-05T05:00:00.000Z'],
  ])('%s', async (_, catalogo, proxima_entrega) => {
    const section = new OpenSection(DotacionSection, { un_id: 'u2' });
    section.answer('GET', '/elementos-dotacion', catalogo);
    section.answer('GET', '/dotaciones', { items: [stored] });
    await section.press('Editar entrega');
    await section.save('/dotaciones', stored);
    expect(section.answer('PUT', '/dotaciones/d1', {})).toMatchObject({
      proxima_entrega,
      un_id: 'u1',
      items: [{ elemento_id: 'botas', nombre: 'Botas viejas' }],
    });
  });
});
