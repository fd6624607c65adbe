/*
 * Turns incidents into a dated workbook: one sheet with a row per incident and, when some incident
 * has a reply history, another with a row per reply. The two column lists say how each cell is
 * read, and the exporting function pairs every history entry with its incident, so that the reply
 * columns can also tell which case they belong to.
 */
import { datedName, exportWorkbook, formatDateTimeDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { fechaDe, reportanteName, RespuestaSeguimiento, seguimientoCount, sitioDe, textoRespuesta } from '@shared/casos/caso';
import type { Incidencia } from '@shared/casos/incidencia';

/**
 * A column without a formatter shows the field that its key names. Keys such as `lat` or `urls`
 * name no such field and depend on their formatter.
 */
const INCIDENCIAS: readonly SheetColumn<Incidencia>[] = [
  { key: 'fecha', label: 'Fecha', width: 18, formatter: (incidencia) => formatDateTimeDmy(fechaDe(incidencia)) },
  { key: 'titulo', label: 'Título', width: 36 },
  { key: 'tipo', label: 'Tipo', width: 18 },
  { key: 'descripcion', label: 'Descripción', width: 42 },
  { key: 'criticidad', label: 'Criticidad', width: 12 },
  { key: 'estado', label: 'Estado', width: 12 },
  { key: 'un', label: 'Unidad de Negocio', width: 30, formatter: (incidencia) => sitioDe(incidencia).nombre },
  { key: 'reportante', label: 'Reportante', width: 24, formatter: reportanteName },
  { key: 'lat', label: 'Latitud', width: 12, formatter: ({ gps }) => gps?.lat },
  { key: 'lng', label: 'Longitud', width: 12, formatter: ({ gps }) => gps?.lng },
  { key: 'fotos', label: '# Fotos', width: 10, formatter: ({ fotos }) => fotos?.length ?? 0 },
  { key: 'urls', label: 'URLs fotos', width: 40, formatter: ({ fotos }) => fotos?.join(' ') },
  { key: 'audio_url', label: 'Audio URL', width: 32 },
  {
    key: 'respuestas',
    label: '# Respuestas',
    width: 12,
    // An incident without a history may still hold one answer in `respuesta`: a count of 0 with
    // "Listo" there gives 1, and with neither the cell says 0.
    formatter: (incidencia) => seguimientoCount(incidencia) || (incidencia.respuesta ? 1 : 0),
  },
  { key: 'respuesta', label: 'Última respuesta', width: 36 },
  { key: 'fecha_respuesta', label: 'Fecha respuesta', width: 18, formatter: ({ fecha_respuesta }) => formatDateTimeDmy(fecha_respuesta) },
  { key: '_id', label: 'ID', width: 28 },
];

interface Respuesta {
  incidencia: Incidencia;
  entrada: RespuestaSeguimiento;
}

/**
 * The row is a pair, so each column needs a formatter to reach into the incident or the entry.
 */
const RESPUESTAS: readonly SheetColumn<Respuesta>[] = [
  {
    key: 'fecha_incidencia',
    label: 'Fecha incidencia',
    width: 18,
    formatter: ({ incidencia }) => formatDateTimeDmy(fechaDe(incidencia)),
  },
  { key: 'un', label: 'UN', width: 30, formatter: ({ incidencia }) => sitioDe(incidencia).nombre },
  { key: 'incidencia', label: 'Incidencia', width: 32, formatter: ({ incidencia }) => incidencia.titulo },
  { key: 'autor', label: 'Autor', width: 24, formatter: ({ entrada }) => entrada.autor_nombre },
  { key: 'fecha', label: 'Fecha respuesta', width: 18, formatter: ({ entrada }) => formatDateTimeDmy(entrada.fecha) },
  { key: 'texto', label: 'Respuesta', width: 50, formatter: ({ entrada }) => textoRespuesta(entrada) },
];

/** Downloads incidents and, on a sheet of their own, what was answered to them; gives the number of incidents. */
export async function exportarIncidencias(incidencias: readonly Incidencia[]): Promise<number> {
  // An empty list saves no file at all.
  if (!incidencias.length) return 0;
  // Keeps the order of the incidents: histories of 2, 0 and 1 entries give 3 rows, and an incident
  // without a history adds none.
  const respuestas = incidencias.flatMap((incidencia) =>
    (incidencia.respuestas_historial ?? []).map((entrada) => ({ incidencia, entrada })),
  );
  const hoja = { name: 'Incidencias', rows: incidencias, columns: INCIDENCIAS };
  const file = datedName('incidencias');
  // The type argument lists the row type of each sheet, which is why there are two calls: the
  // sheet of replies is left out, not left empty.
  if (respuestas.length) {
    await exportWorkbook<[Incidencia, Respuesta]>(file, [hoja, { name: 'Respuestas', rows: respuestas, columns: RESPUESTAS }]);
  } else await exportWorkbook<[Incidencia]>(file, [hoja]);
  return incidencias.length;
}
