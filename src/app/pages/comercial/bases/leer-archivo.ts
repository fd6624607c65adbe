import { readWorkbook, typedRows } from '@core/spreadsheets/workbook';
import type { Filas } from '../prospecto';

/** 15 MB. */
export const MAX_ARCHIVO = 15 * 2 ** 20;
/** As many rows as the backend takes, the titles being one. */
const MAX_FILAS = 20_050;

/** The rows of the sheet that holds most of them, without blank ones. */
export async function filasDe(archivo: File): Promise<Filas> {
  const hojas = (await readWorkbook(archivo)).map((hoja) => typedRows(hoja).filter((row) => row.some((cell) => cell.trim())));
  const mayor = hojas.reduce<string[][]>((best, hoja) => (hoja.length > best.length ? hoja : best), []);
  return mayor.slice(0, MAX_FILAS);
}

/** "Conjuntos 2026.xlsx" → "Conjuntos 2026" */
export const sinExtension = (nombre: string): string => nombre.replace(/\.[^.]*$/, '');
