/*
 * Turns the reports it is given into a workbook with one sheet, a row for each report. The columns
 * without a formatter pass the field on as it is; the others make dates, references and yes-or-no
 * marks readable. It filters nothing itself, so the caller decides which rows go in.
 */
import { recordOf } from '@core/names/references';
import { exportWorkbook, formatDateDmy, formatDateTimeDmy, refLabel, SheetColumn } from '@core/spreadsheets/export-workbook';
import type { ReporteEducativo } from '../reporte-educativo';

/**
 * An absent mark reads as 'No', just like false, so these cells are never empty.
 */
const siNo = (value: unknown): string => (value ? 'Sí' : 'No');

/** Of who reported there is just the role: the file goes from hand to hand. */
const COLUMNAS: readonly SheetColumn<ReporteEducativo>[] = [
  { key: 'codigo', label: 'Código', width: 14 },
  { key: 'created_at', label: 'Recibido', width: 18, formatter: ({ created_at }) => formatDateTimeDmy(created_at) },
  { key: 'fecha_hecho', label: 'Fecha del hecho', width: 16, formatter: ({ fecha_hecho }) => formatDateDmy(fecha_hecho) },
  { key: 'institucion_id', label: 'Institución', width: 30, formatter: ({ institucion_id }) => refLabel(institucion_id) },
  { key: 'un_id', label: 'Sede', width: 28, formatter: ({ un_id }) => refLabel(un_id) },
  { key: 'tipo_hecho_nombre', label: 'Tipo de hecho', width: 26 },
  { key: 'lugar', label: 'Lugar', width: 22 },
  { key: 'descripcion', label: 'Descripción', width: 60 },
  { key: 'canal', label: 'Canal', width: 12 },
  { key: 'reportante', label: 'Rol de quien reporta', width: 18, formatter: ({ reportante }) => reportante?.rol },
  { key: 'anonimo', label: 'Anónimo', width: 10, formatter: ({ anonimo }) => siNo(anonimo) },
  { key: 'involucra_menores', label: 'Involucra menores', width: 16, formatter: ({ involucra_menores }) => siNo(involucra_menores) },
  { key: 'hay_arma', label: 'Hay arma', width: 10, formatter: ({ hay_arma }) => siNo(hay_arma) },
  { key: 'hay_lesionados', label: 'Hay lesionados', width: 14, formatter: ({ hay_lesionados }) => siNo(hay_lesionados) },
  { key: 'prioridad', label: 'Prioridad', width: 12 },
  { key: 'indice_riesgo', label: 'Índice de riesgo', width: 14 },
  { key: 'estado', label: 'Estado', width: 14 },
  { key: 'caso_id', label: 'Caso', width: 16, formatter: ({ caso_id }) => recordOf(caso_id)?.codigo },
  { key: 'es_duplicado', label: 'Duplicado', width: 10, formatter: ({ es_duplicado }) => siNo(es_duplicado) },
];

/**
 * The day is the first ten characters of the UTC time: 2026-12-20T15:00:00.000Z gives 2026-12-20.
 * The promise settles with the export, and a failure reaches the caller through it. COLUMNAS
 * decides alone what leaves the application: a field of the report that has no column there isn't
 * written.
 */
export const exportarReportes = (rows: readonly ReporteEducativo[]): Promise<void> =>
  exportWorkbook(`reportes_comunidad_educativa_${new Date().toISOString().slice(0, 10)}`, [{ name: 'Reportes', columns: COLUMNAS, rows }]);
