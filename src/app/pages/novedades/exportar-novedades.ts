import { idOf } from '@core/names/references';
import { formatDateTimeDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { fechaDe, reportanteName, sitioDe } from '@shared/casos/caso';
import type { Novedad } from '@shared/casos/novedad';

/** The workbook of shift reports. */
export const COLUMNAS_NOVEDAD: readonly SheetColumn<Novedad>[] = [
  { key: 'fecha', label: 'Fecha', width: 18, formatter: (novedad) => formatDateTimeDmy(fechaDe(novedad)) },
  { key: 'tipo', label: 'Tipo', width: 18 },
  { key: 'sub_tipo', label: 'Sub tipo', width: 22 },
  { key: 'descripcion', label: 'Descripción', width: 42 },
  { key: 'severidad', label: 'Severidad', width: 12 },
  { key: 'estado', label: 'Estado', width: 12 },
  { key: 'un', label: 'Unidad de Negocio', width: 30, formatter: (novedad) => sitioDe(novedad).nombre },
  { key: 'reportante', label: 'Reportante', width: 24, formatter: reportanteName },
  { key: 'ronda', label: 'Ronda asociada', width: 28, formatter: ({ ronda_id }) => idOf(ronda_id) },
  { key: 'lat', label: 'Latitud', width: 12, formatter: ({ gps }) => gps?.lat },
  { key: 'lng', label: 'Longitud', width: 12, formatter: ({ gps }) => gps?.lng },
  { key: 'fotos', label: '# Fotos', width: 10, formatter: ({ fotos }) => fotos?.length ?? 0 },
  { key: 'urls', label: 'URLs fotos', width: 40, formatter: ({ fotos }) => fotos?.join(' ') },
  { key: 'audio_url', label: 'Audio URL', width: 32 },
  { key: 'respuesta', label: 'Respuesta', width: 36 },
  { key: 'fecha_respuesta', label: 'Fecha respuesta', width: 18, formatter: ({ fecha_respuesta }) => formatDateTimeDmy(fecha_respuesta) },
  { key: '_id', label: 'ID', width: 28 },
];
