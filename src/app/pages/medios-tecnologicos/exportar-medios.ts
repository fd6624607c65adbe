/*
 * Turns the register's two lists, assets and maintenance requirements, into workbooks. Each export
 * asks the service for the list under the caller's filters, takes the first answer and hands rows
 * and column definitions to exportWorkbook. Codes become labels through the names object that is
 * passed in, so nothing here injects or keeps state. Requirements are first flattened by
 * intervencionesDe, so that a row stands for an asset worked on. Errors aren't caught here: the
 * returned promise rejects and the caller has to tell the user.
 */
import { Query } from '@core/api/api-service';
import { groupedNumber } from '@core/names/words';
import { exportWorkbook, formatDateDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { firstValueFrom } from 'rxjs';
import type { MedioTecnologico } from './medio-tecnologico';
import type { MediosTecnologicosService } from './medios-tecnologicos-service';
import type { NombresMedios } from './nombres-medios';
import type { LineaRequerimiento, RepuestoMedio, RequerimientoMedio } from './requerimiento-medio';

/**
 * Only the label functions that the columns use, so that a caller can pass any object that has
 * these.
 */
type Nombres = Pick<
  NombresMedios,
  'nombreSede' | 'sistemaLabel' | 'estadoEquipoLabel' | 'estadoReqLabel' | 'origenLabel' | 'actividadLabel' | 'resultadoLabel'
>;

/** So many rows the backend gives at once. */
const MOST = 5000;

/**
 * A function and not a constant, because the formatters need the names at hand. Columns without a
 * formatter name a field of the asset by their key alone.
 */
export const columnasInventario = (nombres: Nombres): SheetColumn<MedioTecnologico>[] => [
  { key: 'un_id', label: 'Sede', width: 30, formatter: ({ un_id }) => nombres.nombreSede(un_id) },
  { key: 'ubicacion', label: 'Ubicación', width: 24 },
  { key: 'sistema', label: 'Sistema', width: 18, formatter: ({ sistema }) => nombres.sistemaLabel(sistema) },
  { key: 'tipo_elemento_label', label: 'Elemento', width: 22 },
  { key: 'codigo', label: 'Código', width: 14 },
  { key: 'marca', label: 'Marca', width: 16 },
  { key: 'modelo', label: 'Modelo', width: 16 },
  { key: 'serial', label: 'Serial', width: 20 },
  {
    key: 'propiedad',
    label: 'Propiedad',
    width: 14,
    // The trim takes away the space that is left when the owner has no name: "Tercero:" and not
    // "Tercero: ". Anything other than 'tercero' is written as own.
    formatter: ({ propiedad, propietario_nombre }) => (propiedad === 'tercero' ? `Tercero: ${propietario_nombre ?? ''}`.trim() : 'Propio'),
  },
  { key: 'estado', label: 'Estado', width: 22, formatter: ({ estado }) => nombres.estadoEquipoLabel(estado) },
  { key: 'fecha_instalacion', label: 'Instalación', width: 14, formatter: ({ fecha_instalacion }) => formatDateDmy(fecha_instalacion) },
  { key: 'garantia_hasta', label: 'Garantía hasta', width: 14, formatter: ({ garantia_hasta }) => formatDateDmy(garantia_hasta) },
  { key: 'mantenimiento_intervalo_dias', label: 'Cada cuántos días', width: 16 },
  {
    key: 'ultimo_mantenimiento_fecha',
    label: 'Último mantenimiento',
    width: 18,
    formatter: ({ ultimo_mantenimiento_fecha }) => formatDateDmy(ultimo_mantenimiento_fecha),
  },
  {
    key: 'proximo_mantenimiento',
    label: 'Próximo',
    width: 14,
    formatter: ({ proximo_mantenimiento }) => formatDateDmy(proximo_mantenimiento),
  },
  { key: 'observaciones', label: 'Observaciones', width: 40 },
];

/** One asset worked on. */
export type Intervencion = Omit<RequerimientoMedio, 'lineas'> & { linea: Partial<LineaRequerimiento> };

/** One row for each line; a requirement without lines has one, too. */
export const intervencionesDe = (requerimientos: readonly RequerimientoMedio[]): Intervencion[] =>
  requerimientos.flatMap(({ lineas, ...requerimiento }) =>
    (lineas?.length ? lineas : [{}]).map((linea): Intervencion => ({ ...requerimiento, linea })),
  );

/**
 * A quantity of 2 gives the part's name followed by "x2"; a missing quantity, or zero, gives the
 * name alone.
 */
const repuesto = ({ elemento, cantidad }: RepuestoMedio): string => (cantidad ? `${elemento} x${groupedNumber(cantidad)}` : elemento);

/**
 * The first columns and the last take their value from the requirement and repeat it on each of
 * its rows; those that read linea differ from row to row. For a requirement without lines linea is
 * an empty object, hence the optional chaining on the lists. The function actividadLabel is handed
 * to map detached from its object, so it must work without this.
 */
export const columnasIntervenciones = (nombres: Nombres): SheetColumn<Intervencion>[] => [
  { key: 'consecutivo', label: 'Número', width: 12 },
  { key: 'un_id', label: 'Sede', width: 30, formatter: ({ un_id }) => nombres.nombreSede(un_id) },
  { key: 'origen', label: 'Origen', width: 20, formatter: ({ origen }) => nombres.origenLabel(origen) },
  { key: 'estado', label: 'Estado', width: 20, formatter: ({ estado }) => nombres.estadoReqLabel(estado) },
  { key: 'fecha_solicitud', label: 'Solicitud', width: 14, formatter: ({ fecha_solicitud }) => formatDateDmy(fecha_solicitud) },
  { key: 'fecha_programada', label: 'Programada', width: 14, formatter: ({ fecha_programada }) => formatDateDmy(fecha_programada) },
  { key: 'fecha_ejecucion', label: 'Ejecución', width: 14, formatter: ({ fecha_ejecucion }) => formatDateDmy(fecha_ejecucion) },
  { key: 'fecha_cierre', label: 'Cierre', width: 14, formatter: ({ fecha_cierre }) => formatDateDmy(fecha_cierre) },
  { key: 'tecnico_nombre', label: 'Técnico', width: 24 },
  { key: 'medio_sistema', label: 'Sistema', width: 18, formatter: ({ linea }) => nombres.sistemaLabel(linea.medio_sistema) },
  { key: 'medio_tipo_label', label: 'Elemento', width: 22, formatter: ({ linea }) => linea.medio_tipo_label },
  { key: 'medio_codigo', label: 'Código', width: 14, formatter: ({ linea }) => linea.medio_codigo },
  { key: 'actividades', label: 'Actividades', width: 34, formatter: ({ linea }) => linea.actividades?.map(nombres.actividadLabel) },
  { key: 'diagnostico', label: 'Diagnóstico', width: 40, formatter: ({ linea }) => linea.diagnostico },
  { key: 'trabajo_realizado', label: 'Trabajo realizado', width: 40, formatter: ({ linea }) => linea.trabajo_realizado },
  { key: 'resultado', label: 'Resultado', width: 26, formatter: ({ linea }) => nombres.resultadoLabel(linea.resultado) },
  { key: 'repuestos', label: 'Repuestos', width: 34, formatter: ({ linea }) => linea.repuestos?.map(repuesto) },
  { key: 'acta_url', label: 'Acta', width: 50 },
];

export async function exportarInventario(medios: MediosTecnologicosService, nombres: Nombres, query: Query): Promise<void> {
  // The limit comes after the caller's query and so wins over one that the query may bring. An
  // answer without items gives a sheet with no rows.
  const { items = [] } = await firstValueFrom(medios.listarMedios({ ...query, limit: MOST }));
  await exportWorkbook('Inventario_medios_tecnologicos', [{ name: 'Equipos', rows: items, columns: columnasInventario(nombres) }]);
}

/** One row for each asset worked on, so that a spreadsheet can count them. */
export async function exportarRequerimientos(medios: MediosTecnologicosService, nombres: Nombres, query: Query): Promise<void> {
  // The limit counts requirements, not rows: 5000 of them with two lines each make 10000 rows.
  const { items = [] } = await firstValueFrom(medios.listarRequerimientos({ ...query, limit: MOST }));
  // A requirement with three lines gives three rows under the same number, so counting rows counts
  // interventions, not requirements.
  const sheet = { name: 'Intervenciones', rows: intervencionesDe(items), columns: columnasIntervenciones(nombres) };
  await exportWorkbook('Mantenimientos_seguridad_electronica', [sheet]);
}
