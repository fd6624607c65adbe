/*
 * Turns a month's settlement into a spreadsheet description, with one row for each person in the
 * items it is given. A title, a blank row and the column titles come first, which is why headings
 * is 3; adding a row above the people means changing that number.
 */
import type { Cell, Sheet } from '@core/spreadsheets/workbook';
import type { LiquidacionEmpleado, PeriodoLiquidacion } from '../periodo-liquidacion';

/**
 * Title, width and cell value of each column, in sheet order; titles, rows and widths all derive
 * from it, so they stay aligned. The amounts list repeats some titles as text, so renaming one
 * here means renaming it there.
 */
const COLUMNAS: readonly [titulo: string, ancho: number, valor: (persona: LiquidacionEmpleado) => Cell][] = [
  ['Cédula', 13, ({ cedula }) => cedula],
  ['Nombre', 32, ({ nombre }) => nombre],
  ['Cargo', 22, ({ cargo }) => cargo],
  ['Modo', 8, ({ modo }) => modo],
  ['Días', 9, ({ dias }) => dias.vigentes],
  ['Trabajados', 9, ({ dias }) => dias.trabajados],
  ['Incapacidad', 9, ({ dias }) => dias.incapacidad],
  ['Vacaciones', 9, ({ dias }) => dias.vacaciones],
  ['No remunerados', 9, ({ dias }) => dias.no_remunerados],
  ['Devengado', 14, ({ total_devengado }) => total_devengado],
  ['Deducciones', 14, ({ total_deducciones }) => total_deducciones],
  ['Neto', 14, ({ neto }) => neto],
  ['Aportes empresa', 14, ({ empresa }) => empresa?.total],
  ['Provisiones', 14, ({ provisiones }) => provisiones?.total],
  ['Costo total', 14, ({ costo_total }) => costo_total],
];

/** The people shown, with their amounts as numbers. */
export const hojaDelMes = ({ nombre, items }: PeriodoLiquidacion): Sheet => ({
  name: 'Nómina',
  rows: [
    [`Nómina ${nombre}`],
    [],
    COLUMNAS.map(([titulo]) => titulo),
    ...(items ?? []).map((persona) => COLUMNAS.map(([, , valor]) => valor(persona))),
  ],
  headings: 3,
  amounts: ['Devengado', 'Deducciones', 'Neto', 'Aportes empresa', 'Provisiones', 'Costo total'],
  widths: COLUMNAS.map(([, ancho]) => ancho),
});
