/*
 * Pins the texts that two pipes give for dates by calling transform directly, without a component.
 * The mvDia cases run in two zones and expect the same text in both, so a day written as text must
 * not move with the zone. The mvDate cases turn instants into Bogotá's clock time: 19:07 in
 * Greenwich is 14:07.
 */
import { inZone } from '@testing/in-zone';
import { DiaPipe } from './dia-pipe';
import { FechaMode, FechaPipe } from './fecha-pipe';

const dia = (value: unknown): string => new DiaPipe().transform(value);
const fecha = (value: unknown, mode?: string): string => new FechaPipe().transform(value, mode as FechaMode);

describe('mvDia', () => {
  describe.each(['America/Bogota', 'UTC'])('in %s', (zone) => {
    inZone(zone);

    // A thirteenth month in a full date gives the dash, but the day is not held against its month:
    // 31 February stays as written.
    it.each([
      ['2024-05-03', '03 may 2024'],
      ['2024-05-03T23:30:00Z', '03 may 2024'],
      ['2024-05', 'may 2024'],
      [' 2024-13', ' 2024-13'],
      ['2024-13-01', '—'],
      ['2024-02-31', '31 feb 2024'],
      [undefined, '—'],
    ])('shows %s', (value, text) => {
      expect(dia(value)).toBe(text);
    });

    it('shows the local day of an instant', () => {
      // Months count from 0 here, so this is 5 January; in Bogotá that minute is already the 6th
      // in Greenwich.
      expect(dia(new Date(2024, 0, 5, 23, 59))).toBe('05 ene 2024');
    });
  });
});

describe('mvDate', () => {
  inZone('America/Bogota');

  // A 0 is an instant like others, 19:00 on the last day of 1969 in Bogotá, while empty text gives
  // the dash.
  it.each([
    ['2024-05-03T19:07:00Z', undefined, '03 may 2024 - 14:07'],
    ['2024-05-03T19:07:00Z', 'time', '14:07'],
    ['2024-05-03T19:07:00Z', 'split', '03 may 2024\n14:07'],
    ['2024-05-03T19:07:00Z', 'short', 'May 03 2024 14:07'],
    ['2024-05-03T19:07:00Z', 'dmy', '03/05/2024 14:07'],
    ['2024-05-03T19:07:00Z', 'dm', '03/05 14:07'],
    ['2024-05-03T19:07:00Z', 'long', '03 may 2024 - 14:07'],
    // Midnight in Greenwich is the evening before in Colombia: days belong to mvDia.
    ['2024-05-03', 'date', '02 may 2024'],
    [0, 'date', '31 dic 1969'],
    ['', 'date', '—'],
    ['abc', 'date', '—'],
  ])('shows %s as %s', (value, mode, text) => {
    expect(fecha(value, mode)).toBe(text);
  });
});
