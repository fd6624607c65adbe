/*
 * Writes copies and validations into one workbook, a sheet for each. The rows are those the lists
 * already hold; nothing more is fetched, so a sheet can be shorter than its list, and its name
 * then says so. Codes pass through the same label functions as the screen, while sizes and
 * durations stay numbers that a spreadsheet can add up.
 */
import { exportWorkbook, formatDateTimeDmy } from '@core/spreadsheets/export-workbook';
import { Backup, destinoLabel, jobLabel, resultadoValidacion, tipoLabel, ValidacionBackup } from './copia';

/**
 * The little that the export needs from a list: the rows read so far and the last answer, whose
 * `total` tells how many exist.
 */
interface Leida<Row> {
  all: () => readonly Row[];
  answer: () => { total?: number } | undefined;
}

/** A sheet that ends before the list does says so: "Validaciones (200 de 251)". */
const hoja = (nombre: string, { all, answer }: Leida<unknown>): string => {
  // With no answer yet, or one without a total, the total counts as 0 and can't exceed the rows at
  // hand, so the plain name is used.
  const [hay, total] = [all().length, answer()?.total ?? 0];
  // 200 rows of 251 give "(200 de 251)"; 251 of 251 add nothing.
  return total > hay ? `${nombre} (${hay} de ${total})` : nombre;
};

/** Both lists as they are on the screen, each on its sheet. */
export function exportarBackups(copias: Leida<Backup>, validaciones: Leida<ValidacionBackup>): Promise<void> {
  // The tuple gives each sheet its own row type, in this order: copies first, then validations.
  // Swapping the sheets means swapping the types.
  return exportWorkbook<[Backup, ValidacionBackup]>('validacion_backups', [
    {
      name: hoja('Copias ejecutadas', copias),
      rows: copias.all(),
      columns: [
        { key: 'fecha', label: 'Fecha y hora', width: 20, formatter: ({ fecha }) => formatDateTimeDmy(fecha) },
        { key: 'job', label: 'Tarea', width: 16, formatter: ({ job }) => jobLabel(job) },
        { key: 'destino_tipo', label: 'Destino', width: 14, formatter: ({ destino_tipo }) => destinoLabel(destino_tipo) },
        { key: 'destino_ruta', label: 'Ruta', width: 52 },
        { key: 'bases_total', label: 'Bases de datos', width: 14 },
        { key: 'colecciones_total', label: 'Colecciones', width: 12 },
        {
          key: 'bytes_total',
          label: 'Peso (MB)',
          width: 12,
          // 104,857.6 bytes are a tenth of a megabyte, so rounding to whole tenths and dividing by
          // 10 keeps one decimal: 13,107,200 bytes give 125 and then 12.5. The `&&` passes an
          // absent size or 0 through untouched, so a missing size doesn't turn into NaN.
          formatter: ({ bytes_total }) => bytes_total && Math.round(bytes_total / 104_857.6) / 10,
        },
        { key: 'archivos_total', label: 'Archivos', width: 10 },
        { key: 'duracion_seg', label: 'Duración (s)', width: 12 },
        { key: 'estado', label: 'Estado', width: 10 },
        { key: 'retencion_dias', label: 'Retención (días)', width: 15 },
        {
          key: 'ultima_validacion_at',
          label: 'Última validación',
          width: 20,
          // Absent or null for a copy that has not been validated.
          formatter: ({ ultima_validacion_at }) => formatDateTimeDmy(ultima_validacion_at),
        },
        {
          key: 'ultima_validacion_resultado',
          label: 'Resultado validación',
          width: 20,
          // A copy without a validation gets the dash from the fallback of `resultadoValidacion`.
          formatter: ({ ultima_validacion_resultado }) => resultadoValidacion(ultima_validacion_resultado).label,
        },
      ],
    },
    {
      name: hoja('Validaciones', validaciones),
      rows: validaciones.all(),
      columns: [
        { key: 'fecha', label: 'Fecha y hora', width: 20, formatter: ({ fecha }) => formatDateTimeDmy(fecha) },
        { key: 'tipo', label: 'Tipo', width: 18, formatter: ({ tipo }) => tipoLabel(tipo) },
        { key: 'alcance', label: 'Alcance', width: 20 },
        { key: 'resultado', label: 'Resultado', width: 18, formatter: ({ resultado }) => resultadoValidacion(resultado).label },
        { key: 'colecciones_verificadas', label: 'Colecciones verificadas', width: 20 },
        { key: 'colecciones_ok', label: 'Colecciones idénticas', width: 20 },
        { key: 'documentos_restaurados', label: 'Documentos restaurados', width: 22 },
        { key: 'documentos_fallidos', label: 'Documentos fallidos', width: 18 },
        { key: 'rto_seg', label: 'RTO (s)', width: 10 },
        { key: 'ejecutado_por', label: 'Ejecutada por', width: 28 },
        { key: 'observaciones', label: 'Observaciones', width: 60 },
      ],
    },
  ]);
}
