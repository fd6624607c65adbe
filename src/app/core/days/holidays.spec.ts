/*
 * Checks the holiday calendar and the count of working days built on it, in zones with and without
 * clock changes. Expected dates are written out rather than computed, so a slip in the Easter sum
 * or in a move to Monday shows.
 */
import { inZone } from '@testing/in-zone';
import { toIsoDay } from './days';
import { contarDiasHabiles, esFestivo, fechaPascua, festivosColombia } from './holidays';

/**
 * Without a Z the text is read as local time, so the day holds in each zone.
 */
const day = (text: string, hour = 0): Date => new Date(`${text}T${String(hour).padStart(2, '0')}:00`);

// Where clocks change at midnight, some days have no such hour.
describe.each(['America/Bogota', 'America/Santiago', 'Asia/Tokyo'])('holidays in %s', (zone) => {
  inZone(zone);

  it('follow Easter', () => {
    const easters = [2000, 2008, 2024, 2025, 2026, 2038, 2100].map((year) => toIsoDay(fechaPascua(year)).slice(5));
    expect(easters).toEqual(['04-23', '03-23', '03-31', '04-20', '04-05', '04-25', '03-28']);
  });

  it('move to Mondays, but for the fixed ones; two may fall on one day', () => {
    const of2024 = '01-01 01-08 03-25 03-28 03-29 05-01 05-13 06-03 06-10 07-01 07-20 08-07 08-19 10-14 11-04 11-11 12-08 12-25';
    expect([...festivosColombia(2024)].sort()).toEqual(of2024.split(' ').map((date) => `2024-${date}`));
    // Eighteen rules give 17 days: 29 June 2025 moves to Monday the 30th, which is also Easter, 20
    // April, plus 71.
    expect(festivosColombia(2025).size).toBe(17);
    expect(['2025-01-06', '2025-06-30', '2025-11-17', '2025-11-11'].map((date) => esFestivo(day(date, 23)))).toEqual([
      true,
      true,
      true,
      false,
    ]);
  });

  it.each([
    ['2024-12-02', '2024-12-14', 12],
    ['2025-04-14', '2025-04-19', 4],
    ['2024-12-16', '2025-01-11', 21],
    ['2025-12-15', '2026-01-03', 16],
    ['2025-04-21', '2025-04-21', 1],
    ['2025-04-20', '2025-04-20', 0],
    ['2025-04-22', '2025-04-21', 0],
  ])('leave from %s to %s %i working days', (from, to, count) => {
    // Whatever the time of day.
    expect(contarDiasHabiles(day(from, 23), day(to, 1))).toBe(count);
  });

  it('leave none without a first or last day', () => {
    expect([contarDiasHabiles(null, day('2025-04-21')), contarDiasHabiles(day('2025-04-21'), undefined)]).toEqual([0, 0]);
  });
});
