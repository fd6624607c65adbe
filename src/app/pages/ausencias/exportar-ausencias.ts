/*
 * Writes the given absences to a spreadsheet with one sheet. COLUMNAS says how a record becomes a
 * row, and exportarAusencias hands it to exportList with the rows and a dated file name. Nothing
 * is fetched or filtered here, so the sheet holds the rows the caller passes.
 */
import { documentoAgrupado } from '@core/names/documents';
import { exportList } from '@core/spreadsheets/export-list';
import { datedName, formatDateDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { Ausencia, estadoAusencia, origenAusencia, siNo, subtipoAusenciaLabel, tipoAusenciaLabel } from '@shared/ausencias/ausencia';

/**
 * The order here is the order of the columns in the sheet. A column without a formatter takes the
 * field as it is; codes, dates and the document number are turned into readable text first. The
 * subtype needs the type beside it to find its label.
 */
const COLUMNAS: readonly SheetColumn<Ausencia>[] = [
  { key: 'empleado_nombre', label: 'Empleado', width: 30 },
  { key: 'empleado_cedula', label: 'Documento', width: 16, formatter: (one) => documentoAgrupado(one.empleado_cedula) || '—' },
  { key: 'cargo', label: 'Cargo', width: 24 },
  { key: 'centro_costo', label: 'Centro de costo', width: 24 },
  { key: 'tipo', label: 'Tipo', width: 16, formatter: ({ tipo }) => tipoAusenciaLabel(tipo) },
  { key: 'subtipo', label: 'Subtipo', width: 22, formatter: ({ tipo, subtipo }) => subtipoAusenciaLabel(tipo, subtipo) },
  { key: 'fecha_inicio', label: 'Inicio', width: 14, formatter: ({ fecha_inicio }) => formatDateDmy(fecha_inicio) },
  { key: 'fecha_fin', label: 'Fin', width: 14, formatter: ({ fecha_fin }) => formatDateDmy(fecha_fin) },
  { key: 'dias', label: 'Días', width: 8 },
  { key: 'estado', label: 'Estado', width: 14, formatter: ({ estado }) => estadoAusencia(estado).label },
  { key: 'origen', label: 'Origen', width: 16, formatter: ({ origen }) => origenAusencia(origen).corto },
  { key: 'remunerada', label: 'Remunerada', width: 12, formatter: ({ remunerada }) => siNo(remunerada) },
  { key: 'fecha_solicitud', label: 'Fecha solicitud', width: 16, formatter: ({ fecha_solicitud }) => formatDateDmy(fecha_solicitud) },
  { key: 'registrado_por', label: 'Registrado por', width: 24 },
  { key: 'descripcion', label: 'Descripción', width: 40 },
];

/**
 * Resolves to the number that exportList returns; a failure rejects and is left to the caller.
 */
export const exportarAusencias = (rows: readonly Ausencia[]): Promise<number> =>
  exportList({ file: datedName('ausencias'), sheet: 'Ausencias', columns: COLUMNAS, rows });
