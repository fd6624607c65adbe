/*
 * Writes visits into a workbook with one sheet for the visits and others for their parts. Each
 * sheet is described by a list of columns, whose formatters work out the cell from the row. Rows
 * of findings and posts are pairs of the part and its visit, so the date, unit and supervisor are
 * repeated on each and a sheet can be filtered without looking at another.
 */
import { capitalizeUnitName } from '@core/names/capitalize';
import { datedName, exportWorkbook, formatDateTimeDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { unName } from '@pages/rondas/ronda';
import { chkLabel, PuestoInspeccionado, Supervision, supervisorName } from './supervision';

/**
 * Taken from Supervision itself, so it follows changes there; NonNullable removes the missing list
 * before its element type is read.
 */
type Hallazgo = NonNullable<Supervision['hallazgos']>[number];

/**
 * A row of a detail sheet: one finding or post together with the visit it came from.
 */
interface De<Parte> {
  visita: Supervision;
  parte: Parte;
}

const fecha = ({ fecha }: Supervision): string => formatDateTimeDmy(fecha);
const unidad = (visita: Supervision): string => capitalizeUnitName(unName(visita));

/**
 * Columns without a formatter, such as observaciones and _id, have a field of the visit as their
 * key; give a new column a formatter when its value has to be worked out.
 */
const VISITAS: readonly SheetColumn<Supervision>[] = [
  { key: 'fecha', label: 'Fecha', width: 18, formatter: fecha },
  { key: 'un', label: 'Unidad de Negocio', width: 32, formatter: unidad },
  { key: 'supervisor', label: 'Supervisor', width: 26, formatter: supervisorName },
  { key: 'hallazgos', label: 'Hallazgos', width: 10, formatter: ({ hallazgos }) => hallazgos?.length ?? 0 },
  { key: 'puestos', label: 'Puestos inspeccionados', width: 12, formatter: ({ puestos_inspeccionados: puestos }) => puestos?.length ?? 0 },
  {
    key: 'novedades',
    label: 'Novedades',
    width: 32,
    // The written description is preferred; without one the short answer is shown.
    formatter: ({ superv_novedades_descripcion, superv_novedades }) => superv_novedades_descripcion || superv_novedades,
  },
  { key: 'observaciones', label: 'Observaciones', width: 36 },
  { key: 'fotos', label: '# Fotos', width: 10, formatter: ({ fotos_urls }) => fotos_urls?.length ?? 0 },
  { key: 'urls', label: 'URLs fotos', width: 40, formatter: ({ fotos_urls }) => fotos_urls?.join(' ') },
  { key: 'audio_url', label: 'Audio URL', width: 32 },
  { key: 'lat', label: 'Latitud', width: 12, formatter: ({ gps }) => gps?.lat },
  { key: 'lng', label: 'Longitud', width: 12, formatter: ({ gps }) => gps?.lng },
  { key: '_id', label: 'ID', width: 28 },
];

/**
 * Typed with unknown because these formatters read just the visit, which lets the same columns
 * head the sheets of findings and of posts.
 */
const deLaVisita: readonly SheetColumn<De<unknown>>[] = [
  { key: 'fecha', label: 'Fecha supervisión', width: 18, formatter: ({ visita }) => fecha(visita) },
  { key: 'un', label: 'UN', width: 30, formatter: ({ visita }) => unidad(visita) },
  { key: 'supervisor', label: 'Supervisor', width: 24, formatter: ({ visita }) => supervisorName(visita) },
];

/**
 * Compares strictly with true and false, so a question left unanswered shows a dash and not "No".
 */
const SI_NO = (value: boolean | null | undefined): string => (value === true ? 'Sí' : value === false ? 'No' : '—');

const HALLAZGOS: readonly SheetColumn<De<Hallazgo>>[] = [
  ...deLaVisita,
  { key: 'item', label: 'Ítem checklist', width: 28, formatter: ({ parte }) => chkLabel(parte.key) },
  { key: 'cumple', label: 'Cumple', width: 10, formatter: ({ parte }) => SI_NO(parte.cumple) },
  { key: 'observacion', label: 'Observación', width: 40, formatter: ({ parte }) => parte.observacion },
];

/**
 * Names and remarks may be in either of two fields, and the first that is not empty is used.
 */
const PUESTOS: readonly SheetColumn<De<PuestoInspeccionado>>[] = [
  ...deLaVisita,
  { key: 'puesto', label: 'Puesto', width: 26, formatter: ({ parte }) => parte.nombre || parte.puesto },
  { key: 'guarda', label: 'Guarda', width: 26, formatter: ({ parte }) => parte.guarda_nombre || parte.empleado_nombre },
  { key: 'cedula', label: 'Cédula guarda', width: 16, formatter: ({ parte }) => parte.cedula },
  { key: 'observacion', label: 'Observación', width: 40, formatter: ({ parte }) => parte.observacion || parte.observaciones },
];

/** Downloads visits, their findings and, where there are any, the posts that were inspected; gives the number of visits. */
export async function exportarSupervisiones(visitas: readonly Supervision[]): Promise<number> {
  // Flattens the parts in the order of the visits: a visit with two findings gives two rows that
  // share it, and one with none or a null list gives no row.
  const partes = <Parte>(of: (visita: Supervision) => readonly Parte[] | null | undefined): De<Parte>[] =>
    visitas.flatMap((visita) => (of(visita) ?? []).map((parte) => ({ visita, parte })));
  // Worked out beforehand because its length decides whether there is a third sheet.
  const puestos = partes(({ puestos_inspeccionados }) => puestos_inspeccionados);
  // No visits, no file: the caller gets 0. Otherwise the export is awaited, so the number comes
  // back after it has finished and a failure reaches the caller instead.
  if (visitas.length) {
    // The tuple gives each sheet its own row type; the rest element at its end allows for the
    // sheet of posts being absent. The findings sheet is there even with no rows.
    await exportWorkbook<[Supervision, De<Hallazgo>, ...De<PuestoInspeccionado>[]]>(datedName('supervisiones'), [
      { name: 'Supervisiones', rows: visitas, columns: VISITAS },
      { name: 'Hallazgos', rows: partes(({ hallazgos }) => hallazgos), columns: HALLAZGOS },
      ...(puestos.length ? [{ name: 'Puestos inspeccionados', rows: puestos, columns: PUESTOS }] : []),
    ]);
  }
  return visitas.length;
}
