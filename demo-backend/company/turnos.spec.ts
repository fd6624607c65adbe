/*
 * Tests the planning of shifts from its smallest rules up to whole months, and the pay that
 * follows. First come the rotations, the place of a day in them and the shifts a contract asks
 * for, then the clashes between two shifts; `programar` is run on top of these, with `choque` used
 * again to check its results. The dates lie around the end of 2026, so that holidays and the
 * change of month and year take part.
 */
import { configDe } from '@pages/programacion/puesto';
import type { AjustesTurnos } from './programacion';
import { horasPagadas } from './horas-turnos';
import {
  choque,
  cicloDe,
  diasDelMes,
  diasSeguidos,
  fasesCompletas,
  inicioDe,
  necesita,
  patronDe,
  posicionEn,
  programar,
  PuestoConCuadrilla,
  TurnoProgramado,
  turnosContratados,
} from './turnos';

/**
 * Runs on through all tests, so no two shifts share an identifier, whichever test made them.
 */
let ids = 0;
const id = (): string => String(++ids);
/**
 * A 12-hour shift of one person at one site, from 18:00 for 'N' and from 6:00 for the others.
 * `more` comes last and overrides any of it.
 */
const turno = (fecha: string, codigo: 'D' | 'N' | 'F', more: Partial<TurnoProgramado> = {}): TurnoProgramado => ({
  _id: id(),
  un_id: 'a',
  fecha,
  turno: codigo,
  hora_inicio: codigo === 'N' ? 18 : 6,
  horas: 12,
  plaza: 0,
  titular_id: null,
  employee_id: 'ana',
  ...more,
});

describe('rotations', () => {
  // Only what follows the "=" becomes the key, with spaces cut off. Two numbers make a 12h
  // rotation and three a 24h one; a missing name, a zero or a fourth number is refused.
  it.each([
    ['3x3x2=3-3-2', '3-3-2', '24h'],
    [' 2x2 = 2-2 ', '2-2', '12h'],
    ['2x2', undefined, undefined],
    ['x=0-2', undefined, undefined],
    ['=2-2', undefined, undefined],
    ['x=2-2-2-2', undefined, undefined],
  ])('%s is kept as %s, for %s', (linea, clave, tipo) => {
    expect([patronDe(linea)?.clave, patronDe(linea)?.tipo]).toEqual([clave, tipo]);
  });

  // The people follow from the shifts per day and the share of the cycle worked. For '3-3-2', 2
  // shifts a day over 8 days are 16, each person works 6 of them, and 16 / 6 rounds up to 3. With
  // two services of '2-2-2' it is 24 / 4 = 6.
  it.each([
    [{ patron: '3-3-2' }, 'DDDNNNXX', 3],
    [{ patron: '2-2-2', servicios: 2 }, 'DDNNXX', 6],
    [{ patron: '2-2', franjas: 'N' as const }, 'NNXX', 2],
    [{ esquema: 'fijo' as const, semana: 'LV' }, '', 1],
    [{ esquema: 'fijo' as const }, '', 2],
  ])('%o turns as "%s" and takes %i people', (config, ciclo, personas) => {
    expect([cicloDe(configDe(config)).join(''), necesita(configDe(config))]).toEqual([ciclo, personas]);
  });

  it('a phase counts on from the month in which it was set', () => {
    const ciclo = cicloDe(configDe({ patron: '2-2-2' }));
    const fase = { posicion: 2, periodo: '2026-11' };
    // The position holds for the first of its month and wraps at 6: 30 November is 29 days on, (2
    // + 29) % 6 = 1. The day before the month must count back to 1 and not turn negative.
    expect(['2026-11-01', '2026-11-30', '2026-12-01', '2026-10-31'].map((dia) => posicionEn(fase, dia, ciclo))).toEqual([2, 1, 2, 1]);
  });

  it('whoever has no phase fills the gaps of the others', () => {
    const ciclo = cicloDe(configDe({ patron: '2-2-2' }));
    const auto = { posicion: null, periodo: '2026-12' };
    const fases = fasesCompletas(ciclo, [auto, { posicion: 1, periodo: '2026-12' }, auto], 1);
    // Sorted letters show that each day has one on days, one on nights and one off, whoever it is.
    // A phase left without a position would yield no letter and fail the comparison.
    const letras = ['2026-12-01', '2026-12-14'].map((dia) =>
      fases
        .map((fase) => ciclo[posicionEn(fase, dia, ciclo) ?? -1])
        .sort()
        .join(''),
    );
    expect(letras).toEqual(['DNX', 'DNX']);
  });
});

// December 2026 has 31 days with two shifts each, hence 62. Its 23 weekdays lose the holidays of
// the 8th and the 25th, which leaves 21. The last day of a service still counts: 10 days make 20
// shifts.
it.each([
  ['every day', {}, 62],
  ['two guards at a time', { servicios: 2 }, 124],
  ['working days without holidays', { semana: 'LV', festivos: false, franjas: 'D' as const }, 21],
  ['a service that ends', { hasta: '2026-12-10' }, 20],
])('a contract for %s asks for its shifts', (_, config, count) => {
  expect(diasDelMes('2026-12').flatMap((dia) => turnosContratados(configDe(config), dia))).toHaveLength(count);
});

// All are held against a shift from 6:00 to 18:00. The nights before and after only touch it, at
// 6:00 and at 18:00, and still clash for want of rest; a day shift on the 23rd leaves 12 hours
// between and passes.
it.each([
  ['the same hours', turno('2026-12-24', 'D'), 'ocupado'],
  ['an hour that overlaps', turno('2026-12-24', 'F', { hora_inicio: 17, horas: 4 }), 'ocupado'],
  ['the night before', turno('2026-12-23', 'N'), 'reves'],
  ['the night after', turno('2026-12-24', 'N'), 'doble'],
  ['the day before', turno('2026-12-23', 'D'), null],
  ['the day after next', turno('2026-12-26', 'D'), null],
])('a day shift and %s: %s', (_, otro, expected) => {
  expect(choque(turno('2026-12-24', 'D'), [otro])).toBe(expected);
});

it('tonight’s shift is as much a reversal for whoever has tomorrow’s day', () => {
  expect(choque(turno('2026-12-31', 'N'), [turno('2027-01-01', 'D')])).toBe('reves');
});

it('counts the working days around a day, over the end of the month', () => {
  // The 29th, the 30th and 1 January join the 31st to make four. The 3rd is left out, because the
  // 2nd is free.
  const suyos = ['2026-12-29', '2026-12-30', '2027-01-01', '2027-01-03'].map((dia) => turno(dia, 'D'));
  expect(diasSeguidos('2026-12-31', suyos)).toBe(4);
});

describe('a month', () => {
  // Positions 0, 2 and 4 in a cycle of six days put the three two days apart, so each day one has
  // the day shift, one the night and one is off.
  const puesto: PuestoConCuadrilla = {
    un_id: 'a',
    config: configDe({ patron: '2-2-2' }),
    titulares: ['ana', 'luz', 'eva'].map((employee_id, index) => ({ employee_id, posicion: index * 2, periodo: '2026-12' })),
  };
  // With `ahora` at minus infinity no shift has begun yet, so every one may be planned.
  const plan = { puestos: [puesto], relevantes: [], quedan: [], ahora: -Infinity, trabaja: () => true, id };

  it('is covered by three people, and goes on in the next one as if there were no end', () => {
    const diciembre = programar({ ...plan, dias: diasDelMes('2026-12') });
    const enero = programar({ ...plan, dias: diasDelMes('2027-01'), quedan: diciembre });
    expect([diciembre, enero].map((turnos) => turnos.filter(({ employee_id }) => employee_id).length)).toEqual([62, 62]);
    // Both bounds are left out: the 30th to the 3rd, five days across the new year. Whoever starts
    // December at position 0 is at 29 % 6 = 5 on the 30th, a day off, and then works DDNN.
    const finDeAno = [...diciembre, ...enero].filter(({ fecha }) => fecha > '2026-12-29' && fecha < '2027-01-04');
    const letras = (nombre: string): string =>
      finDeAno
        .filter(({ employee_id }) => employee_id === nombre)
        .map((uno) => uno.turno)
        .join('');
    expect(['ana', 'luz', 'eva'].map(letras)).toEqual(['DDNN', 'DNN', 'NDD']);
    for (const uno of enero)
      expect(
        choque(
          uno,
          [...diciembre, ...enero].filter((otro) => otro !== uno && otro.employee_id === uno.employee_id),
        ),
      ).toBeNull();
  });

  it('leaves the shifts of who is absent to the reliever, by his route, and the rest open in the absent one’s name', () => {
    const otro = { ...puesto, un_id: 'b', titulares: [] };
    // Site b is listed first on purpose: the reliever still goes to a, which is first on his
    // route.
    const turnos = programar({
      ...plan,
      dias: ['2026-12-01', '2026-12-02'],
      puestos: [otro, puesto],
      relevantes: [{ employee_id: 'rey', ruta: ['a', 'b'] }],
      trabaja: (quien) => quien !== 'ana',
    });
    const de = (un_id: string) =>
      turnos.filter((uno) => uno.un_id === un_id && uno.turno === 'D').map(({ titular_id, employee_id }) => [titular_id, employee_id]);
    expect(de('a')).toEqual([
      ['ana', 'rey'],
      ['ana', 'rey'],
    ]);
    // Nobody holds b and the reliever is taken, so its shifts are planned with neither name
    // instead of being left out.
    expect(de('b')).toEqual([
      [null, null],
      [null, null],
    ]);
  });

  it('made again, plans neither what has begun nor what is taken, and nobody twice', () => {
    const aMano = turno('2026-12-03', 'D', { employee_id: 'luz', a_mano: true });
    // Of eight shifts in four days, the three up to the day of the 2nd have begun and the day of
    // the 3rd is taken by hand, which leaves four. The night of the 2nd would be luz's by
    // rotation, but it ends as her day shift begins.
    const turnos = programar({
      ...plan,
      dias: diasDelMes('2026-12').slice(0, 4),
      quedan: [aMano],
      ahora: inicioDe(turno('2026-12-02', 'D')) + 1,
    });
    expect(turnos.map(({ fecha, turno: codigo }) => fecha.slice(8) + codigo)).toEqual(['02N', '03N', '04D', '04N']);
    for (const uno of turnos.filter(({ employee_id }) => employee_id === 'luz')) expect(choque(uno, [aMano])).toBeNull();
  });
});

it('pays nights, holidays and what goes beyond the week by their factors', () => {
  const factores = { HED: 1.25, HEN: 1.75, HEDF: 2, HENF: 2.5, RN: 0.35, RDF: 0.8, RNDF: 1.15 };
  // Holds just the settings needed here, hence the cast. The week of 24 hours is filled by the
  // first two shifts.
  const ajustes = { jornada_semanal: 24, nocturno_inicio: 21, nocturno_fin: 6, factores } as unknown as AjustesTurnos;
  // Tuesday's day, Thursday's night into Christmas, and Saturday's day beyond the 24 hours.
  const turnos = [turno('2026-12-22', 'D'), turno('2026-12-24', 'N'), turno('2026-12-26', 'D', { horas: 2 })];
  const { horas, extra, detalle, factor } = horasPagadas(turnos, ajustes);
  // The night from 18:00 has 3 plain hours until 21:00, 3 of ordinary night until midnight and 6
  // of holiday night on the 25th. Plain hours don't appear in `detalle`.
  expect([horas, extra, detalle]).toEqual([26, 2, { RN: 3, RNDF: 6, HED: 2 }]);
  expect(factor.get(turnos[1]!)).toBeCloseTo(3 * 0.35 + 6 * 1.15);
});
