/*
 * Checks the functions behind the planner without opening a page: the account of a balance, the
 * days to a birthday, the effect of a record and the periods proposed for a history. Where a
 * result depends on today, the test passes the date in, so it doesn't change with the clock. The
 * checks named `reparo…` return null when there is nothing to object to, otherwise a title and a
 * text.
 */
import { bday } from './cumpleanos/cumpleanos';
import { reparoVacacion, resumenVacacion, VACIA } from './vacaciones/form-vacacion';
import { generarPeriodos, periodosUsuales, reparoAnios, reparoFilas } from './vacaciones/periodos-anuales';
import { cuentaDe, SaldoVacaciones, sinCorteYAntiguo } from './vacaciones/saldo-vacaciones';

/**
 * The figures agree with each other, 12.5 − 6 = 6.5, and each case below overrides only what it is
 * about.
 */
const SALDO: SaldoVacaciones = {
  _id: 'e1',
  estado: 'activo',
  dias_disponibles: 6.5,
  causacion_desde: '2025-03-01T05:00:00.000Z',
  dias_servicio: 300,
  dias_acumulados: 12.5,
  tomados_desde_base: 6,
  compensados_desde_base: 0,
};

// The balance is printed as it was given, not worked out again: in the cut-off case 1 + 0.04 − 6
// would not make 6.5. Days paid in money change the wording from "disfrutados" to "descontados".
it.each([
  [{}, 'Desde el ingreso, 01 mar 2025 · 300 días de servicio · 12.5 días causados − 6 días disfrutados = 6.5 días'],
  [
    { compensados_desde_base: 2 },
    'Desde el ingreso, 01 mar 2025 · 300 días de servicio · 12.5 días causados − 6 días descontados (2 días pagados en dinero) = 6.5 días',
  ],
  [
    { corte_fecha: '2025-06-30', causacion_desde: '2025-06-30', corte_saldo: 1, dias_servicio: 1, dias_acumulados: 0.04 },
    'Corte del 30 jun 2025 con 1 día pendientes · 1 día de servicio · 0.04 días causados − 6 días disfrutados = 6.5 días',
  ],
  [{ estado: 'inactivo' }, 'Inactivo: no se causan vacaciones.'],
])('explains a balance: %o', (cambios, texto) => {
  expect(cuentaDe({ ...SALDO, ...cambios })).toBe(texto);
});

// The limit is strict: 30.5 asks for a look and 30 doesn't. A cut-off silences it at any balance,
// since somebody has then settled the figure.
it('asks to look at a balance of more than two periods, unless somebody did', () => {
  const saldo = { ...SALDO, dias_disponibles: 30.5 };
  expect([saldo, { ...saldo, dias_disponibles: 30 }, { ...saldo, corte_fecha: '2025-06-30' }].map(sinCorteYAntiguo)).toEqual([
    true,
    false,
    false,
  ]);
});

// Seen on 16 March 2025, the birthday of 15 March has passed, so the next is in 2026: 364 days
// away, and 2026 − 1990 = 36 years.
it.each([
  ['1990-03-15', '2025-03-15', 0, 35],
  ['1990-03-15', '2025-03-16', 364, 36],
  ['1990-03-15T05:00:00.000Z', '2025-03-14', 1, 35],
  // A calendar day, whatever hour the record gives it.
  ['1990-03-15T00:00:00.000Z', '2025-03-15', 0, 35],
  ['2000-02-29', '2025-02-28', 1, 25],
  ['2000-02-29', '2025-03-01', 0, 25],
  ['2000-02-29', '2025-03-02', 364, 26],
  [null, '2025-03-02', 9999, 0],
])('born on %s, seen on %s: %i days to go, %i years', (nacimiento, hoy, dias, edad) => {
  // Eight in the evening at UTC−5 is already the next day in UTC. `bday` takes today from the
  // local calendar, so these figures hold where the local date is still the one in the table.
  expect(bday(nacimiento, new Date(`${hoy}T20:00:00-05:00`))).toEqual({ dias, edad });
});

it('sums up what a record does to the balance, and refuses what counts no day', () => {
  const periodo = { ...VACIA, inicio: '2025-04-14T17:00:00.000Z', fin: '2025-04-19T17:00:00.000Z' };
  const pago = { ...VACIA, tipo: 'compensada' as const, inicio: periodo.inicio };
  // The cut-off decides how many days still count. With one on 15 April, the 14th and 15th are
  // covered, so only 2 of the 4 working days are taken off, and 2 − 2 leaves 0.
  const con = (dias_disponibles: number, corte_fecha?: string) => ({ dias_disponibles, corte_fecha });
  // Using up the balance exactly, 4 of 4, doesn't count as exceeding it.
  expect(resumenVacacion(periodo, 4, con(4))).toEqual({
    excede: false,
    texto: '4 días hábiles de vacaciones',
    queda: 'Quedarán 0 días disponibles.',
  });
  expect(resumenVacacion(pago, 4.5, con(15))?.queda).toBe('Quedarán 10.5 días disponibles. No se marca como salida a descansar.');
  expect(resumenVacacion(pago, 12.5, con(10))).toMatchObject({
    excede: true,
    queda: 'Excede los 10 días disponibles. Revisa el dato antes de guardar.',
  });
  expect(resumenVacacion(VACIA, 0, con(10))).toBeNull();

  // What lies before the cut-off is in its balance already.
  expect([
    resumenVacacion(periodo, 4, con(2, '2025-04-30'))?.queda,
    resumenVacacion(periodo, 4, con(2, '2025-04-15'))?.queda,
    resumenVacacion(periodo, 4, con(6, '2025-04-13'))?.queda,
    resumenVacacion(pago, 1, con(2, '2025-04-14'))?.queda,
  ]).toEqual([
    'El corte del 30 abr 2025 ya los cuenta: el saldo no cambia.',
    'El corte del 15 abr 2025 ya cuenta 2 días. Quedarán 0 días disponibles.',
    'Quedarán 2 días disponibles.',
    'El corte del 14 abr 2025 ya lo cuenta: el saldo no cambia. No se marca como salida a descansar.',
  ]);

  expect(reparoVacacion(periodo, 4)).toBeNull();
  // Only the titles are compared. A range that ends before it starts is told apart from one that
  // merely holds no working day.
  expect(
    [
      reparoVacacion(VACIA, 0),
      reparoVacacion({ ...periodo, fin: null }, 0),
      reparoVacacion({ ...periodo, fin: '2025-04-13T17:00:00.000Z' }, 0),
      reparoVacacion(periodo, 0),
      reparoVacacion(pago, 0),
      reparoVacacion(pago, 400.5),
    ].map((reparo) => reparo?.[0]),
  ).toEqual(['Falta la fecha', 'Faltan fechas', 'Rango inválido', 'Sin días hábiles', 'Faltan los días', 'Revisa los días']);
});

it('proposes a period for each year that lies behind, and at most fifty years at once', () => {
  const hoy = new Date('2026-12-24T12:00:00-05:00');
  const anios = (ingreso: string | null): unknown[] => {
    const { anioDesde, anioHasta } = periodosUsuales(ingreso, hoy);
    return [anioDesde, anioHasta];
  };
  // The first year is the one after hiring and the last is the year before today's, hence 2016 to
  // 2025. Without a hiring date the last five years are proposed. Somebody hired this year gets
  // 2027 twice, so the range never runs backwards.
  expect([anios('2015-04-01T05:00:00.000Z'), anios(null), anios('2026-02-01T05:00:00.000Z')]).toEqual([
    [2016, 2025],
    [2021, 2025],
    [2027, 2027],
  ]);
  const base = { diaMes: 1, mes: 12, duracion: 15 };
  // Both ends count, and in calendar days: 15 days from 1 December end on the 15th.
  expect(generarPeriodos({ ...base, anioDesde: 2019, anioHasta: 2019 })).toEqual([
    { desde: '2019-12-01T17:00:00.000Z', hasta: '2019-12-15T17:00:00.000Z', dias: 15, nota: '' },
  ]);
  // 31 February rolls over: with 28 days in February 2019, it lands on 3 March.
  expect(generarPeriodos({ anioDesde: 2019, anioHasta: 2019, diaMes: 31, mes: 2, duracion: null })[0]?.desde).toBe(
    '2019-03-03T17:00:00.000Z',
  );
  // Both years are included, so 1970 to 2020 makes 51 periods. That is the longest range accepted
  // below; one year more is refused.
  expect(generarPeriodos({ ...base, anioDesde: 1970, anioHasta: 2020 })).toHaveLength(51);
  const reparo = (anioDesde: number | null, anioHasta: number | null) => reparoAnios({ ...base, anioDesde, anioHasta })?.[0];
  expect([reparo(1970, 2020), reparo(1970, 2021), reparo(2020, 2019), reparo(2020, null), reparo(null, 2020)]).toEqual([
    ...[undefined, 'Demasiados años', 'Revisa los años', 'Revisa los años', 'Demasiados años'],
  ]);
});

it('names the first period that can’t be loaded', () => {
  // A period may start and end on the same day.
  const fila = { desde: '2019-12-01T17:00:00.000Z', hasta: '2019-12-01T17:00:00.000Z', dias: 1, nota: '' };
  expect(reparoFilas([fila])).toBeNull();
  // The message counts the periods from 1, so the row at index 2 is "periodo 3".
  expect(reparoFilas([fila, fila, { ...fila, dias: null }])?.[1]).toBe('Al periodo 3 le faltan las fechas o los días.');
  expect(reparoFilas([fila, { ...fila, hasta: '2019-11-30T17:00:00.000Z' }])?.[1]).toBe(
    'En el periodo 2 la fecha final es anterior a la inicial.',
  );
  expect(reparoFilas([{ ...fila, dias: 401 }])?.[0]).toBe('Revisa los días');
});
