/*
 * Pins down how rows of a spreadsheet become rows of a plan: reading a month from loosely written
 * cells, matching columns by their titles, and choosing the year to begin with. The last group
 * writes and reads a real workbook in several time zones, since a date at midnight is easily moved
 * to the day before.
 */
import { workbookBytes } from '@core/spreadsheets/workbook-bytes';
import { sheetsOf } from '@core/spreadsheets/workbook-sheets';
import { inZone } from '@testing/in-zone';
import { Celda, filasDelPlan, leerMes, vigenciaInicial } from './registro-plan';

// Cells with a year of their own keep it, and a bare month name takes the 2027 passed in.
// "03/15/2026" is read day first, so its month would be 15 and the result is empty. Both spellings
// of September are accepted.
it.each<[Celda, string]>([
  ['2026-3-15', '2026-03'],
  ['Inicio: 15/03/2026', '2026-03'],
  ['03/15/2026', ''],
  ['2026-13', ''],
  ['Septiembre', '2027-09'],
  ['SETIEMBRE', '2027-09'],
  ['sin definir', ''],
  [null, ''],
])('reads the month of %j as "%s"', (celda, mes) => {
  expect(leerMes(celda, 2027)).toBe(mes);
});

it('finds the columns by their titles, and lets an empty cell pass on to the next word', () => {
  const titulos = ['Nombre de la Entidad', 'NIT', 'Descripción del objeto', 'Valor estimado en la vigencia', 'Valor total estimado', 'Mes'];
  // "Valor total estimado" is the preferred title, but its cell is empty for Alcaldía, so the 5
  // under "Valor estimado en la vigencia" is taken. Hospital has no description and is dropped.
  // Columns missing from the sheet come out as empty strings.
  const filas = filasDelPlan([titulos, ['Alcaldía', 890, 'Vigilancia', 5, '', 'marzo'], ['Hospital', '', '', 1, 1, '']], 2027);
  expect(filas).toEqual([
    {
      entidad: 'Alcaldía',
      nit: 890,
      descripcion: 'Vigilancia',
      unspsc: '',
      mes_estimado: '2027-03',
      duracion: '',
      modalidad: '',
      valor_estimado: 5,
      contacto: '',
      vigencia: 2027,
    },
  ]);
  // A sheet without even a title row gives no rows and doesn't throw.
  expect(filasDelPlan([], 2027)).toEqual([]);
});

it('opens on the next year from November on', () => {
  // Months count from 0 in Date, so 9 is October and 10 November: the two days are neighbours on
  // either side of the switch.
  expect([vigenciaInicial(new Date(2026, 9, 31)), vigenciaInicial(new Date(2026, 10, 1))]).toEqual([2026, 2027]);
});

// One zone behind UTC, UTC itself and one ahead. Midnight UTC on 1 March is still 28 February in
// Bogotá, so a mix of UTC and local reading would show up as 2026-02.
describe.each(['America/Bogota', 'UTC', 'Europe/Madrid'])('in %s', (zone) => {
  inZone(zone);

  it('keeps the first of March in March', () => {
    const rows = [
      ['Entidad', 'Descripción', 'Fecha estimada de inicio'],
      ['Alcaldía', 'Vigilancia', new Date(2026, 2, 1)],
    ];
    const [hoja] = sheetsOf(workbookBytes([{ name: 'Plan', rows }]));
    expect(filasDelPlan(hoja?.values ?? [], 2026)[0]?.mes_estimado).toBe('2026-03');
  });
});
