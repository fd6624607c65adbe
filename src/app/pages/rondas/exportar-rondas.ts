/*
 * Turns rounds into a workbook with two sheets, one row per round and one row per scanned point.
 * Each sheet is described by a list of columns, whose formatters derive the cell from the whole
 * row. `exportarRondas` flattens the points, passes rows and columns to the exporter and returns
 * how many rounds there were.
 */
import { capitalizeUnitName } from '@core/names/capitalize';
import { datedName, exportWorkbook, formatDateTimeDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { sitioDe } from '@shared/casos/caso';
import { PuntoRonda, Ronda, ronderoName, unName } from './ronda';

/** Whole minutes; none while it runs. */
function minutos({ fecha_inicio, fecha_fin }: Ronda): number {
  // A missing end parses to NaN, which `|| 0` turns into 0, and an end before the start is raised
  // to 0. From 10:00:00 to 10:12:40 is 12.67 minutes, written as 13.
  const minutes = Math.round((Date.parse(fecha_fin ?? '') - Date.parse(fecha_inicio)) / 60_000);
  return Math.max(0, minutes || 0);
}

/**
 * Columns without a formatter, `estado` and `_id`, are keyed by the field of the round they show.
 * The counts fall back to 0 where a round has no such list.
 */
const RONDAS: readonly SheetColumn<Ronda>[] = [
  { key: 'fecha_inicio', label: 'Inicio', width: 18, formatter: ({ fecha_inicio }) => formatDateTimeDmy(fecha_inicio) },
  { key: 'fecha_fin', label: 'Fin', width: 18, formatter: ({ fecha_fin }) => formatDateTimeDmy(fecha_fin) },
  { key: 'duracion', label: 'Duración (min)', width: 14, formatter: minutos },
  { key: 'un', label: 'Unidad de Negocio', width: 32, formatter: (ronda) => capitalizeUnitName(unName(ronda)) },
  { key: 'direccion', label: 'Dirección', width: 32, formatter: (ronda) => sitioDe(ronda).direccion },
  { key: 'ciudad', label: 'Ciudad', width: 22, formatter: (ronda) => sitioDe(ronda).centro },
  { key: 'rondero', label: 'Realizó', width: 26, formatter: ronderoName },
  { key: 'estado', label: 'Estado', width: 14 },
  { key: 'puntos', label: 'Puntos', width: 10, formatter: ({ puntos }) => puntos?.length ?? 0 },
  { key: 'novedades', label: 'Novedades', width: 12, formatter: ({ novedades_ids }) => novedades_ids?.length ?? 0 },
  { key: 'gps', label: 'Puntos GPS', width: 12, formatter: ({ track_gps }) => track_gps?.length ?? 0 },
  { key: '_id', label: 'ID Ronda', width: 28 },
];

/**
 * Pairs a point with its round, because a row on the second sheet also names the round's start,
 * unit and guard. Unlike the scans on the map, it needs no position.
 */
interface Escaneo {
  ronda: Ronda;
  punto: PuntoRonda;
}

/**
 * A point without GPS data is still listed; its latitude and longitude are then undefined.
 */
const ESCANEOS: readonly SheetColumn<Escaneo>[] = [
  { key: 'inicio', label: 'Ronda (inicio)', width: 18, formatter: ({ ronda }) => formatDateTimeDmy(ronda.fecha_inicio) },
  { key: 'un', label: 'UN', width: 30, formatter: ({ ronda }) => capitalizeUnitName(unName(ronda)) },
  { key: 'rondero', label: 'Rondero', width: 24, formatter: ({ ronda }) => ronderoName(ronda) },
  { key: 'punto', label: 'Punto', width: 30, formatter: ({ punto }) => punto.nombre_punto },
  { key: 'hora', label: 'Hora escaneo', width: 18, formatter: ({ punto }) => formatDateTimeDmy(punto.timestamp) },
  { key: 'lat', label: 'Latitud', width: 12, formatter: ({ punto }) => punto.gps?.lat },
  { key: 'lng', label: 'Longitud', width: 12, formatter: ({ punto }) => punto.gps?.lng },
  { key: 'observacion', label: 'Observación', width: 36, formatter: ({ punto }) => punto.observacion },
];

/** Downloads rounds and, on a sheet of their own, the checkpoints that were scanned; gives the number of rounds. */
export async function exportarRondas(rondas: readonly Ronda[]): Promise<number> {
  // Two rounds with three points and none give three rows. The points keep the order they have in
  // the round, and are not sorted by time.
  const escaneos = rondas.flatMap((ronda) => (ronda.puntos ?? []).map((punto) => ({ ronda, punto })));
  // With no rounds, no workbook is made and the result is 0, by which a caller can tell that
  // nothing was exported.
  if (rondas.length) {
    // The tuple gives each sheet its own row type, in the order of the sheets. The export is
    // awaited, so a failure reaches the caller instead of a count.
    await exportWorkbook<[Ronda, Escaneo]>(datedName('rondas'), [
      { name: 'Rondas', rows: rondas, columns: RONDAS },
      { name: 'Puntos escaneados', rows: escaneos, columns: ESCANEOS },
    ]);
  }
  return rondas.length;
}
