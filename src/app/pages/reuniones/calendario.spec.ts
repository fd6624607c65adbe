/*
 * Checks the calendar's date arithmetic: the days and title of each view, the step between months,
 * the two ways to write an hour, and where meetings stand within a day. Dates are built in local
 * time, so the expected hours hold in whatever zone the tests run.
 */
import { positioned, citasPorDia, diasDe, hm, hmc, moverA, periodLabel, Vista } from './calendario';
import type { Reunion } from './reunion';

/**
 * Months count from 1 here, while Date counts from 0.
 */
const day = (year: number, month: number, date: number, hour = 0, minute = 0): Date => new Date(year, month - 1, date, hour, minute);

// A month fills six whole weeks from Monday: 23 February to 5 April is 42 days. Sunday 8 March
// belongs to the week begun on the 2nd.
it.each<[Vista, Date, string, string]>([
  ['month', day(2026, 3, 15), 'Marzo 2026', '2026-02-23 2026-04-05'],
  ['month', day(2026, 6, 1), 'Junio 2026', '2026-06-01 2026-07-12'],
  ['week', day(2026, 3, 8), '2 – 8 Marzo 2026', '2026-03-02 2026-03-08'],
  ['week', day(2026, 4, 1), '30 Mar – 5 Abr 2026', '2026-03-30 2026-04-05'],
  ['week', day(2026, 12, 31), '28 Dic – 3 Ene 2027', '2026-12-28 2027-01-03'],
  ['day', day(2026, 3, 2), 'Lunes 2 Marzo', '2026-03-02 2026-03-02'],
])('%s of %s', (vista, ref, label, days) => {
  const shown = diasDe(vista, ref).map((one) => one.toLocaleDateString('sv'));
  expect([periodLabel(vista, ref), `${shown[0]} ${shown.at(-1)}`]).toEqual([label, days]);
});

// Plain month arithmetic would turn 31 January into "31 February", which Date carries over into
// March.
it('goes from the last of a month to the next one', () => {
  expect(moverA('month', day(2026, 1, 31), 1)).toEqual(day(2026, 2, 1));
});

it.each([
  [day(2026, 3, 2, 8, 5), '8:05 a.m.', '8:05a'],
  [day(2026, 3, 2, 12, 0), '12:00 p.m.', '12p'],
  [day(2026, 3, 2, 0, 30), '12:30 a.m.', '12:30a'],
])('writes %s', (instant, long, short) => {
  expect([hm(instant), hmc(instant)]).toEqual([long, short]);
});

/** "8:00-9:00", on the second of March, or on a later day. */
function bloques(...times: string[]): string[] {
  const reuniones = times.map((time, index): Reunion => {
    // A third figure counts days after the second of March: "17:00:2" is 17:00 on the 4th. Without
    // a dash there is no end.
    const [from, to] = time.split('-').map((clock) => {
      const [hour = 0, minute = 0, later = 0] = clock.split(':').map(Number);
      return day(2026, 3, 2 + later, hour, minute).toISOString();
    });
    return { _id: String(index), titulo: time, fecha_inicio: from!, fecha_fin: to ?? null, estado: 'programada', convocados: [] };
  });
  const [citas = []] = [...citasPorDia(reuniones).values()];
  return positioned(citas).map(
    ({ reunion, top, height, left, width }) => `${reunion.titulo} ${[top, height, left, width].map(Math.round).join(' ')}`,
  );
}

// An hour measures 54, counted from 6:00, and 2 is taken off the height: 8:00-9:00 stands at 108
// with 52. Earlier starts are held at 0, so 5:00-5:40 and 6:00-7:00 share the width although their
// times do not meet. Ten minutes still get a height of 25, and a missing end counts as one hour.
it.each([
  [
    ['8:00-9:00', '8:30-10:00', '9:00-9:30', '10:00-11:00'],
    ['108 52 0 50', '135 79 50 50', '162 25 0 50', '216 52 0 100'],
  ],
  [
    ['8:00-10:00', '8:00-9:00', '9:00-10:00'],
    ['108 52 0 50', '108 106 50 50', '162 52 0 50'],
  ],
  [['5:30-6:30'], ['0 52 0 100']],
  [
    ['5:00-5:40', '6:00-7:00'],
    ['0 34 0 50', '0 52 50 50'],
  ],
  [['14:00'], ['432 52 0 100']],
  [['9:00-9:10'], ['162 25 0 100']],
  [['8:00-17:00:2'], ['108 484 0 100']],
  [['21:00-2:00:1'], ['810 25 0 100']],
])('%o stand at top, height, left, width', (times, places) => {
  expect(bloques(...times).map((one) => one.slice(one.indexOf(' ') + 1))).toEqual(places);
});
