/*
 * Writes cases into a workbook of two sheets, one row per case in the first and one per step of
 * their timelines in the second. `exportarCasos` flattens the timelines, and the two column tables
 * say what each sheet shows. The case code stands in both sheets and ties their rows together.
 */
import { exportWorkbook, formatDateTimeDmy, refLabel, SheetColumn } from '@core/spreadsheets/export-workbook';
import type { CasoEducativo, EventoCaso } from '../caso-educativo';

const CASOS: readonly SheetColumn<CasoEducativo>[] = [
  { key: 'codigo', label: 'Código', width: 16 },
  { key: 'titulo', label: 'Título', width: 40 },
  { key: 'institucion_id', label: 'Institución', width: 30, formatter: ({ institucion_id }) => refLabel(institucion_id) },
  { key: 'un_id', label: 'Sede', width: 28, formatter: ({ un_id }) => refLabel(un_id) },
  { key: 'tipo_hecho_nombre', label: 'Tipo de hecho', width: 26 },
  { key: 'prioridad', label: 'Prioridad', width: 12 },
  { key: 'indice_riesgo', label: 'Índice de riesgo', width: 14 },
  { key: 'estado', label: 'Estado', width: 14 },
  { key: 'responsable_nombre', label: 'Responsable', width: 26 },
  { key: 'reportes_count', label: 'Reportes agrupados', width: 18 },
  { key: 'sla_horas', label: 'Plazo (horas)', width: 13 },
  { key: 'vence_at', label: 'Vence', width: 18, formatter: ({ vence_at }) => formatDateTimeDmy(vence_at) },
  { key: 'vencido', label: 'Vencido', width: 10, formatter: ({ vencido }) => (vencido ? 'Sí' : 'No') },
  {
    key: 'escalamientos',
    label: 'Escalado a',
    width: 34,
    // Gives the stored keys in their order, repeated ones included: two escalations to 'policia'
    // read "policia, policia".
    formatter: ({ escalamientos }) => escalamientos?.map(({ destino }) => destino).join(', '),
  },
  { key: 'created_at', label: 'Abierto', width: 18, formatter: ({ created_at }) => formatDateTimeDmy(created_at) },
  { key: 'cerrado_at', label: 'Cerrado', width: 18, formatter: ({ cerrado_at }) => formatDateTimeDmy(cerrado_at) },
  { key: 'cierre_motivo', label: 'Motivo de cierre', width: 18 },
  { key: 'cierre_nota', label: 'Nota de cierre', width: 50 },
];

type Evento = EventoCaso & { caso: string };
const EVENTOS: readonly SheetColumn<Evento>[] = [
  { key: 'caso', label: 'Caso', width: 16 },
  { key: 'fecha', label: 'Fecha', width: 18, formatter: ({ fecha }) => formatDateTimeDmy(fecha) },
  { key: 'accion', label: 'Acción', width: 18 },
  { key: 'detalle', label: 'Detalle', width: 60 },
  { key: 'employee_nombre', label: 'Quién', width: 26 },
];

/** The cases, and on a second sheet what was done in each. Gives the number of those steps. */
export async function exportarCasos(casos: readonly CasoEducativo[]): Promise<number> {
  // A case without timeline adds no row: with three steps in one case and none in another, the
  // sheet has three. `caso` comes after the spread, so it is the code even if a step had a field
  // of that name.
  const eventos = casos.flatMap(({ codigo, timeline }) => (timeline ?? []).map((evento): Evento => ({ ...evento, caso: codigo })));
  // The first ten characters of the ISO string are the date, counted in UTC.
  await exportWorkbook(`casos_seguridad_educativa_${new Date().toISOString().slice(0, 10)}`, [
    { name: 'Casos', columns: CASOS, rows: casos },
    { name: 'Línea de tiempo', columns: EVENTOS, rows: eventos },
  ]);
  // Reached only once the workbook is done; a failure rejects instead, and the caller gets no
  // number.
  return eventos.length;
}
