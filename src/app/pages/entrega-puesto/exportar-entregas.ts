/*
 * Writes handovers to a workbook: one sheet with a line per handover, and a second with a line per
 * checklist point when there are points. The column tables say how each cell is derived, mostly
 * through the same text functions that the page uses, so sheet and screen agree. The export
 * flattens the checklists first, then passes both sets of rows with their columns to
 * exportWorkbook.
 */
import { datedName, exportWorkbook, formatDateTimeDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import {
  destinoObjetos,
  EntregaPuesto,
  personaEntrega,
  PuntoEntrega,
  recibeTexto,
  sinRelevo,
  tipoActa,
  unidadEntrega,
} from './entrega-puesto';

/**
 * Compares strictly, so a point without an answer falls in neither count: answers of true, false
 * and null give 1 met and 1 not met out of 3 items.
 */
const cuantos = ({ checklist }: EntregaPuesto, ok: boolean): number => (checklist ?? []).filter((punto) => punto.ok === ok).length;

/**
 * A column without a formatter has a property of the record as its key, as `novedades` and `_id`
 * do; renaming such a key would break that match.
 */
const ENTREGAS: readonly SheetColumn<EntregaPuesto>[] = [
  { key: 'fecha', label: 'Fecha', width: 18, formatter: ({ fecha }) => formatDateTimeDmy(fecha) },
  { key: 'un', label: 'Unidad de Negocio', width: 32, formatter: unidadEntrega },
  { key: 'entrega', label: 'Entrega (sale)', width: 26, formatter: (entrega) => personaEntrega(entrega.entrega_employee_id, '') },
  { key: 'tipo', label: 'Tipo de acta', width: 30, formatter: tipoActa },
  { key: 'recibe', label: 'Portero (recibe)', width: 26, formatter: recibeTexto },
  {
    key: 'destino',
    label: 'Dónde quedan los objetos',
    width: 38,
    // Left blank for an ordinary handover, where "No se indicó" would suggest an omission.
    formatter: (entrega) => (sinRelevo(entrega) ? destinoObjetos(entrega) : ''),
  },
  { key: 'items', label: '# Ítems checklist', width: 14, formatter: ({ checklist }) => checklist?.length ?? 0 },
  { key: 'si', label: 'Cumplidos', width: 12, formatter: (entrega) => cuantos(entrega, true) },
  { key: 'no', label: 'No cumplidos', width: 12, formatter: (entrega) => cuantos(entrega, false) },
  { key: 'novedades', label: 'Novedades', width: 40 },
  { key: 'comentario', label: 'Comentario evaluación', width: 40, formatter: ({ evaluacion }) => evaluacion?.comentario },
  {
    key: 'evaluador',
    label: 'Evaluador',
    width: 24,
    // An empty stored name also falls through to the embedded person. The empty fallback keeps the
    // cell blank instead of showing a dash.
    formatter: ({ evaluacion }) => evaluacion?.evaluador_nombre || personaEntrega(evaluacion?.evaluador_employee_id, ''),
  },
  { key: 'evaluada', label: 'Fecha evaluación', width: 18, formatter: ({ evaluacion }) => formatDateTimeDmy(evaluacion?.fecha) },
  { key: 'firma', label: 'Firma entrega', width: 30, formatter: ({ firmas }) => firmas?.entrega_url },
  { key: 'firma_portero', label: 'Firma portero', width: 30, formatter: ({ firmas }) => firmas?.recibe_url },
  { key: 'audio_url', label: 'Audio URL', width: 30 },
  { key: '_id', label: 'ID', width: 28 },
];

/**
 * Pairs a point with its handover, because the point alone knows neither date nor unit.
 */
interface Linea {
  entrega: EntregaPuesto;
  punto: PuntoEntrega;
}

const CHECKLIST: readonly SheetColumn<Linea>[] = [
  { key: 'fecha', label: 'Fecha', width: 18, formatter: ({ entrega }) => formatDateTimeDmy(entrega.fecha) },
  { key: 'un', label: 'UN', width: 30, formatter: ({ entrega }) => unidadEntrega(entrega) },
  { key: 'item', label: 'Ítem', width: 36, formatter: ({ punto }) => punto.item },
  { key: 'ok', label: 'Cumple', width: 10, formatter: ({ punto }) => (punto.ok === true ? 'Sí' : punto.ok === false ? 'No' : '—') },
  { key: 'observacion', label: 'Observación', width: 36, formatter: ({ punto }) => punto.observacion },
];

/** Downloads handovers and, where there are any, the points of their checklists; gives the number of handovers. */
export async function exportarEntregas(entregas: readonly EntregaPuesto[]): Promise<number> {
  // A missing checklist adds no lines: three handovers with 2 points, none and 3 points give 5
  // lines, in the order of the handovers.
  const puntos = entregas.flatMap((entrega) => (entrega.checklist ?? []).map((punto) => ({ entrega, punto })));
  // With no handovers no workbook is made and the result is 0.
  if (entregas.length) {
    // The tuple type fixes the first sheet to handovers and lets sheets of checklist lines follow.
    // A failure here rejects the promise, so no count is returned.
    await exportWorkbook<[EntregaPuesto, ...Linea[]]>(datedName('entregas-puesto'), [
      { name: 'Entregas', rows: entregas, columns: ENTREGAS },
      ...(puntos.length ? [{ name: 'Checklist', rows: puntos, columns: CHECKLIST }] : []),
    ]);
  }
  // Counts handovers, not checklist lines: 3 in the example above, not 5.
  return entregas.length;
}
