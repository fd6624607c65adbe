/*
 * Turns cases into the rows of a spreadsheet and writes it. One table holds both the titles and
 * the way to each cell, and the rows are built by walking through it once for the titles and once
 * for each case.
 */
import { todayInColombia } from '@core/days/colombia';
import { writeWorkbook } from '@core/spreadsheets/workbook';
import { CasoOperacion, cerradoATiempo, estadoCaso, fechaHoraTexto, origenLabel } from '../caso-operacion';

/**
 * A title and its text stand in one pair so that they can't drift apart; the order is that of the
 * sheet. Null and undefined become empty cells later. The last column uses the result as a key in
 * text form, so null finds "null" and gives an empty cell, not "No".
 */
const COLUMNAS: readonly (readonly [title: string, text: (caso: CasoOperacion) => string | null | undefined])[] = [
  ['Número', ({ numero }) => numero],
  ['Origen', ({ origen }) => origenLabel(origen)],
  ['Puesto', ({ un_nombre }) => un_nombre],
  ['Título', ({ titulo }) => titulo],
  ['Categoría', ({ categoria }) => categoria],
  ['Severidad', ({ severidad }) => severidad],
  ['Responsable', ({ responsable_nombre }) => responsable_nombre],
  ['Estado', ({ estado }) => estadoCaso(estado).label],
  ['Abierto', ({ created_at }) => fechaHoraTexto(created_at)],
  ['Plazo', ({ plazo }) => fechaHoraTexto(plazo)],
  ['Cerrado', ({ cierre }) => fechaHoraTexto(cierre?.at)],
  ['Causa', ({ cierre }) => cierre?.causa],
  ['Solución', ({ cierre }) => cierre?.texto],
  ['A tiempo', (caso) => ({ true: 'Sí', false: 'No', null: '' })[`${cerradoATiempo(caso)}`]],
];

/** The rows of the sheet; without cases not even a title. */
export const filasDeCasos = (casos: readonly CasoOperacion[]): string[][] =>
  casos.length ? [COLUMNAS.map(([title]) => title), ...casos.map((caso) => COLUMNAS.map(([, text]) => text(caso) ?? ''))] : [];

/**
 * The file is named after the day in Colombia, whatever the time zone of the computer.
 */
export const exportarCasos = (casos: readonly CasoOperacion[]): Promise<void> =>
  writeWorkbook(`casos-${todayInColombia()}`, [{ name: 'Casos', rows: filasDeCasos(casos), headings: 1, widths: 'fit' }]);
