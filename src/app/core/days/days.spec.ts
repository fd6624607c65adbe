/*
 * Runs the day helpers with the browser's zone west of UTC, on it and east of it, so that a result
 * leaning on the wrong clock fails in at least one. Cases whose expected value holds for a single
 * zone stand apart below.
 */
import { inZone } from '@testing/in-zone';
import { monthInColombia, nowInColombia, todayInColombia } from './colombia';
import { dayDmy, dayOrInstant, endOfDay, localMidnightIso, noonDate, todayIsoDay, toIsoDay } from './days';

describe.each(['America/Bogota', 'UTC', 'Asia/Tokyo'])('days in %s', (zone) => {
  inZone(zone);

  it('reads a day text as that day, whatever follows it', () => {
    // The leading digits win before any parsing, so a Z or an offset moves nothing, and month 13
    // passes through because no range is checked.
    const days = ['2024-05-03', ' 2024-05-03 10:00', '2024-05-03T23:30:00Z', '2024-05-03T23:30:00-05:00', '2024-13-45'];
    expect(days.map(toIsoDay)).toEqual(['2024-05-03', '2024-05-03', '2024-05-03', '2024-05-03', '2024-13-45']);
    expect(['', null, 'abc', new Date(NaN)].map(toIsoDay)).toEqual(['', '', '', '']);
  });

  it('brings a day to a date picker and back', () => {
    const picked = noonDate('2024-05-03');
    expect([picked?.getHours(), toIsoDay(picked)]).toEqual([12, '2024-05-03']);
    // The picker gives local midnight.
    expect(toIsoDay(new Date(2024, 4, 3))).toBe('2024-05-03');
    expect(noonDate('')).toBeNull();
    expect(endOfDay('2024-05-03')).toEqual(new Date(2024, 4, 3, 23, 59, 59, 999));
  });

  it('takes today from the browser and, where asked, from Colombia', () => {
    // 03:30Z is still 22:30 of the day before in Bogotá, but 12:30 of 1 January in Tokyo. Day,
    // month and year all differ.
    vi.useFakeTimers({ now: new Date('2026-01-01T03:30:00Z'), toFake: ['Date'] });
    expect(todayIsoDay()).toBe(zone === 'America/Bogota' ? '2025-12-31' : '2026-01-01');
    expect([nowInColombia(), todayInColombia(), monthInColombia()]).toEqual(['2025-12-31T22:30', '2025-12-31', '2025-12']);
  });
});

describe('in Colombia', () => {
  inZone('America/Bogota');

  it('stores a picked day as its local midnight', () => {
    expect(localMidnightIso('2024-05-03')).toBe('2024-05-03T05:00:00.000Z');
  });
});

// Sets no zone itself: 03:00Z falls on 4 March only where the clock is more than three hours
// behind UTC.
it('reads a bare day as that day, and an instant where it falls here', () => {
  expect(['2026-03-05', '2026-03-05T03:00:00.000Z', '', 'mañana'].map((value) => toIsoDay(dayOrInstant(value)))).toEqual([
    '2026-03-05',
    '2026-03-04',
    '',
    '',
  ]);
  expect(['2026-03-05', '2026-03-05T20:00:00.000Z', null, 'mañana'].map(dayDmy)).toEqual(['05/03/2026', '05/03/2026', '', '']);
});
