/*
 * Turns the month of one post into the rows of a spreadsheet and gives the file its name; neither
 * function writes anything.
 */
import type { Sheet } from '@core/spreadsheets/workbook';
import { codigoCelda, MatrizMes, tipo } from '../programacion';

/** A post's month as a sheet: people by days. */
export function hojaDeMatriz({ puesto, nombre_mes, dias, filas, sin_cubrir }: MatrizMes): Sheet {
  // Four rows come before the people: title, post text, a blank one and the column names, hence
  // `headings: 4`. `widths` has to follow the columns: three, one per day and the total, so 35 for
  // 31 days. Several shifts on one day share a cell, joined by '/'.
  return {
    name: 'Programación',
    rows: [
      [`${puesto.nombre} · ${nombre_mes}`],
      [puesto.texto],
      [],
      ['Persona', 'Cédula', 'Tipo', ...dias.map(({ d }) => String(d)), 'Turnos'],
      ...filas.map((fila) => [
        fila.nombre,
        fila.cedula,
        tipo(fila.tipo).label,
        ...dias.map(({ f }) => (fila.celdas[f] ?? []).map(codigoCelda).join('/')),
        fila.turnos,
      ]),
      ['Sin cubrir', '', '', ...dias.map(({ f }) => (sin_cubrir[f] ?? []).map(({ t }) => t).join('/')), ''],
    ],
    headings: 4,
    widths: [32, 13, 11, ...dias.map(() => 4), 7],
  };
}

/**
 * Each run of other characters becomes one underscore: 'Torre 3 - Norte' in '2026-12' gives
 * 'Programacion_2026-12_Torre_3_Norte.xlsx'. The post's part ends after 40 characters.
 */
export const archivoDeMatriz = ({ puesto, periodo }: Pick<MatrizMes, 'puesto' | 'periodo'>): string =>
  `Programacion_${periodo}_${puesto.nombre.replace(/[^A-Za-z0-9]+/g, '_').slice(0, 40)}.xlsx`;
