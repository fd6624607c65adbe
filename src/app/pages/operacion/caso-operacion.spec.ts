/*
 * Checks the wording of cases and the sheet built from them: the limit of the deadline, Colombian
 * time, and codes without a known name. All tests start from one case and change only what they
 * are about.
 */
import { CasoOperacion, cerradoATiempo, estadoCaso, fechaHoraTexto, origenLabel, severidadCaso } from './caso-operacion';
import { filasDeCasos } from './casos/exportar-casos';

/**
 * Times are in UTC, five hours ahead of Colombia: it was opened at 18:30 on the 5th, and the
 * deadline is 23:59 that day, though UTC already says the 6th. It has no closing entry despite its
 * state.
 */
const CASO: CasoOperacion = {
  _id: 'a',
  numero: 'OP-1',
  titulo: 'Portón trabado',
  origen: 'manual',
  severidad: 'alta',
  estado: 'cerrado',
  created_at: '2026-03-05T23:30:00Z',
  plazo: '2026-03-06T04:59:00Z',
};

it('a case is closed in time up to the very minute, and never without a deadline', () => {
  const cierre = (at: string) => ({ cierre: { at, por: 'Ana' } });
  // Exactly at the deadline, a minute later, without a deadline, and without a closing entry. The
  // last gives null although the state says closed, because only the entry counts.
  const closed = [
    { ...CASO, ...cierre('2026-03-06T04:59:00.000Z') },
    { ...CASO, ...cierre('2026-03-06T05:00:00Z') },
    { ...CASO, plazo: null, ...cierre('2026-03-06T04:59:00Z') },
    CASO,
  ];
  expect(closed.map(cerradoATiempo)).toEqual([true, false, false, null]);
});

it('a sheet tells each case in words, by Colombian time, and stays empty without cases', () => {
  const cierre = { at: '2026-03-06T04:00:00Z', por: 'Ana', causa: 'Falsa alarma', texto: 'Nada' };
  const [titles, first, second] = filasDeCasos([
    { ...CASO, cierre },
    { ...CASO, estado: 'abierto', plazo: null },
  ]);
  expect(titles?.join()).toBe(
    'Número,Origen,Puesto,Título,Categoría,Severidad,Responsable,Estado,Abierto,Plazo,Cerrado,Causa,Solución,A tiempo',
  );
  expect(first).toEqual([
    ...['OP-1', 'Manual', '', 'Portón trabado', '', 'alta', '', 'Cerrado', '2026-03-05 18:30', '2026-03-05 23:59'],
    ...['2026-03-05 23:00', 'Falsa alarma', 'Nada', 'Sí'],
  ]);
  // Column 7, counted from 0, is the state; everything after the opening time must be empty text,
  // not null.
  expect(second?.slice(7)).toEqual(['Abierto', '2026-03-05 18:30', '', '', '', '', '']);
  expect(filasDeCasos([])).toEqual([]);
});

it('codes that nobody knows here show as they came', () => {
  expect([origenLabel('ronda'), origenLabel('dron'), estadoCaso('espera').label, fechaHoraTexto(null)]).toEqual([
    ...['Ronda', 'dron', 'espera', ''],
  ]);
  // The label stays the bare code even for a known severity, "critica" without its accent; an
  // unknown one falls back to the neutral colour.
  expect([severidadCaso('critica'), severidadCaso('rara').severity]).toEqual([{ label: 'critica', severity: 'danger' }, 'secondary']);
});
