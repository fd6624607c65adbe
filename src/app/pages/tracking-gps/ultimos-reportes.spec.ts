/*
 * Checks how lists and live reports about one person merge into a single newest word. Each test
 * hands `after` a short story of lists and reports, which it plays in order into a fresh store,
 * and compares the place, `un_id`, `mock`, `battery` and `ts` that result. Times are seconds after
 * a fixed start, so no test depends on the real clock.
 */
import { placeOf, PosicionEnVivo } from './persona-en-vivo';
import { UltimosReportes } from './ultimos-reportes';

const START = Date.parse('2026-03-02T12:00:00Z');
const at = (seconds: number): string => new Date(START + seconds * 1000).toISOString();
const CALI = { lat: 3.4, lng: -76.5 };
const BOGOTA = { lat: 4.6, lng: -74 };
const punto = ({ lat, lng }: typeof CALI) => ({ location: { coordinates: [lng, lat] } });

/** What is known of one person after some lists and live reports, each with the second at which it came. */
function after(...told: (readonly [how: 'list' | 'live', second: number, word: Omit<PosicionEnVivo, 'employee_id'>])[]) {
  const known = new UltimosReportes();
  for (const [how, second, word] of told) {
    const report = { employee_id: 'a', ...word };
    // The second means different things: for a list it is when it was asked for, for a live report
    // when it came in.
    if (how === 'list') known.answered([report], START + second * 1000, null);
    else known.reported(report, START + second * 1000);
  }
  const { un_id, mock, battery, ts } = known.of('a')!;
  return { place: placeOf(known.of('a')!)?.[0] === CALI.lng ? 'Cali' : 'Bogotá', un_id, mock, battery, ts };
}

it('a list replaces what was known: a backend may leave out what no longer holds', () => {
  const first = { ts: at(0), ...CALI, un_id: 'u', mock: true };
  // The list at 30 is newer than the live `un_id` from 10, so both that and the first list's
  // `mock` must be gone.
  expect(after(['list', 1, first], ['live', 11, { ts: at(10), un_id: 'u' }], ['list', 31, { ts: at(30), ...CALI }])).toEqual({
    place: 'Cali',
    ts: at(30),
  });
});

it.each([
  ['numbers, then a point', CALI, punto(BOGOTA)],
  ['a point, then numbers', punto(CALI), BOGOTA],
])('a place counts as a whole: %s', (_, before, now) => {
  expect(after(['list', 1, { ts: at(0), ...before }], ['live', 11, { ts: at(10), ...now }])).toMatchObject({ place: 'Bogotá' });
  expect(after(['live', 1, { ts: at(0), ...before }], ['list', 31, { ts: at(30), ...now }])).toMatchObject({ place: 'Bogotá' });
});

it('an older fix never lies over a newer one, but fills what that one lacked', () => {
  const live = { ts: at(20), ...BOGOTA };
  expect(after(['live', 21, live], ['list', 22, { ts: at(5), ...CALI, un_id: 'u' }])).toMatchObject({
    place: 'Bogotá',
    un_id: 'u',
    ts: at(20),
  });
  // Fields are dated one by one: the place from 20 stands against the report from 5, while
  // `battery`, never told before, is taken from it.
  expect(after(['live', 21, live], ['live', 22, { ts: at(5), ...CALI, battery: 0.4 }])).toMatchObject({
    place: 'Bogotá',
    battery: 0.4,
    ts: at(20),
  });
});

it('a report out of the future holds for when it came in, also where the list repeats it', () => {
  const early = { ts: at(10_800), ...BOGOTA };
  expect(after(['live', 1, early])).toMatchObject({ ts: at(1) });
  expect(after(['live', 1, early], ['live', 11, { ts: at(10), ...CALI }])).toMatchObject({ place: 'Cali', ts: at(10) });
  // The repeated time is recognised and still counts for second 1, so Cali from second 10 wins.
  // Dated anew at 31, Bogotá would come back.
  expect(after(['live', 1, early], ['live', 11, { ts: at(10), ...CALI }], ['list', 31, early])).toMatchObject({ place: 'Cali' });
  // On a computer whose clock is slow everything comes from the future: a list holds for when it was asked for.
  expect(after(['live', 35, { ts: at(605), ...CALI }], ['list', 30, { ts: at(599), ...BOGOTA }])).toMatchObject({ place: 'Cali' });
});
