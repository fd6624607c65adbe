/*
 * Holds the shapes of copies, validations and key figures, and turns their raw codes and numbers
 * into the Spanish words that the details and the spreadsheet share. Codes go through label tables
 * with a fallback for unknown ones, so a label function gives text for whatever the server sends.
 * Numbers go through small formatters that mostly tell "nobody counted" from a real value.
 * Everything here is a pure function or a constant.
 */
import type { ArchivoConClave } from '@core/files/archivo-con-clave';
import { Estado, groupedNumber, numberIn, opcionesDe } from '@core/names/words';

/** One run of a copy task, as the database server reported it. */
export interface Backup {
  _id: string;
  fecha: string;
  job: string;
  /**
   * `destinoLabel` compares this with `google_drive`; any other value is shown as the server.
   */
  destino_tipo: string;
  destino_ruta: string;
  /** One that failed early has counted nothing. */
  bases_total?: number;
  colecciones_total?: number;
  bytes_total?: number;
  archivos_total?: number;
  duracion_seg?: number;
  estado: string;
  /** Absent or 0: nothing deletes it. */
  retencion_dias?: number;
  formato?: string;
  bases?: { nombre: string; colecciones: number; bytes: number }[];
  ultima_validacion_at?: string | null;
  /** Absent: nobody has validated it. */
  ultima_validacion_resultado?: string | null;
}

export interface ValidacionBackup {
  _id: string;
  fecha: string;
  tipo: string;
  resultado: string;
  alcance: string;
  /** Only the server's own checks count collections. */
  colecciones_verificadas?: number | null;
  /**
   * Null or absent means not counted, whereas 0 is a real result; `coleccionesDe` depends on that
   * difference.
   */
  colecciones_ok?: number | null;
  documentos_restaurados?: number;
  documentos_fallidos?: number;
  duracion_seg?: number;
  /**
   * Shown in preference to `duracion_seg`, which steps in when this is 0 or absent.
   */
  rto_seg?: number;
  ejecutado_por?: string;
  observaciones?: string;
  diferencias?: { coleccion: string; origen: number; restaurado: number }[];
  evidencias?: ArchivoConClave[];
}

/** What a person says of a validation done by hand. */
export type NuevaValidacion = Required<
  Pick<
    ValidacionBackup,
    'fecha' | 'tipo' | 'resultado' | 'alcance' | 'documentos_restaurados' | 'duracion_seg' | 'rto_seg' | 'observaciones' | 'evidencias'
  >
>;

/**
 * Every figure may be missing and many may be null, so readers have to cope with a partial answer.
 */
export interface KpisBackup {
  backup_al_dia?: boolean;
  ultimo_backup?: string | null;
  horas_desde_ultimo?: number | null;
  ultimo_backup_nube?: string | null;
  tasa_exito_30d?: number | null;
  backups_30d?: number;
  backups_30d_con_error?: number;
  ultima_validacion?: string | null;
  ultima_validacion_tipo?: string | null;
  ultima_validacion_resultado?: string | null;
  ultima_validacion_rto_seg?: number | null;
  registros_total?: number;
  bytes_total_historico?: number;
  ultima_restauracion?: string | null;
  ultima_restauracion_resultado?: string | null;
  ultima_restauracion_rto_seg?: number | null;
  ultima_restauracion_documentos?: number | null;
}

/* Tables have little room for a code's words, selects have more. */

const TAREAS: Readonly<Record<string, string>> = { local_diario: 'Local 02:00', gdrive_diario: 'Nube 03:30', manual: 'Manual' };
/**
 * The keys repeat those of `TAREAS` with longer words. A new task needs an entry in both, or its
 * rows would read "Manual".
 */
export const TAREAS_ELEGIBLES = opcionesDe({
  local_diario: 'Copia local (02:00)',
  gdrive_diario: 'Copia a la nube (03:30)',
  manual: 'Manual',
});

const ESTADOS: Readonly<Record<string, Estado>> = {
  ok: { label: 'Correcta', severity: 'success' },
  depurado: { label: 'Depurada', severity: 'secondary' },
  parcial: { label: 'Parcial', severity: 'warn' },
  error: { label: 'Error', severity: 'danger' },
};
/**
 * A state added here also needs its entry in `ESTADOS`; without it, the fallback shows it as an
 * error.
 */
export const ESTADOS_ELEGIBLES = opcionesDe({
  ok: 'Correcta',
  depurado: 'Depurada (retención)',
  parcial: 'Parcial',
  error: 'Error',
});

const TIPOS: Readonly<Record<string, string>> = { integridad: 'Integridad', restauracion: 'Restauración real', manual: 'Manual' };
export const TIPOS_ELEGIBLES = opcionesDe({
  integridad: 'Integridad del respaldo',
  restauracion: 'Prueba de restauración',
  manual: 'Validación manual',
});

const RESULTADOS: Readonly<Record<string, Estado>> = {
  exitosa: { label: 'Exitosa', severity: 'success' },
  con_observaciones: { label: 'Con observaciones', severity: 'warn' },
  fallida: { label: 'Fallida', severity: 'danger' },
};
/**
 * Built from the label table itself, so results have one wording for both uses.
 */
export const RESULTADOS_ELEGIBLES = opcionesDe(RESULTADOS);

/**
 * Looks at own keys alone: a code such as `toString` would otherwise fetch a function from the
 * prototype. Null, undefined and an empty code find nothing, and each caller picks its own
 * fallback.
 */
const entryOf = <Entry>(table: Readonly<Record<string, Entry>>, code: string | null | undefined): Entry | undefined =>
  code && Object.hasOwn(table, code) ? table[code] : undefined;

/**
 * An absent or unknown task reads "Manual", the same as the real `manual` code, so the label alone
 * can't tell them apart.
 */
export const jobLabel = (job: string | null | undefined): string => entryOf(TAREAS, job) ?? 'Manual';
export const tipoLabel = (tipo: string | null | undefined): string => entryOf(TIPOS, tipo) ?? 'Manual';
export const destinoLabel = (destino: string | null | undefined): string => (destino === 'google_drive' ? 'Google Drive' : 'Servidor');
/** What is in no known state isn't called sound. */
export const estadoBackup = (estado: string | null | undefined): Estado =>
  entryOf(ESTADOS, estado) ?? { label: 'Error', severity: 'danger' };
/**
 * The fallback is a neutral dash and not an error, because a copy that nobody has validated comes
 * through here too.
 */
export const resultadoValidacion = (resultado: string | null | undefined): Estado =>
  entryOf(RESULTADOS, resultado) ?? { label: '—', severity: 'secondary' };

/** 1.234, or a dash for what nobody counted. */
export function conteo(value: number | null | undefined): string {
  // Zero has to stay a count, so the test is for null and not for falsiness.
  const count = numberIn(value);
  return count === null ? '—' : groupedNumber(count);
}

const MB = 1_048_576;

/** 1.00 GB, 12.5 MB */
export function mb(bytes: number | null | undefined): string {
  // Unlike `conteo` and `dur`, an absent size isn't shown as a dash: null, undefined and 0 all
  // read "0 MB".
  if (!bytes) return '0 MB';
  // The limit is 1,073,741,824 bytes. 13,107,200 bytes is below it and gives 12.5 MB;
  // 1,610,612,736 gives 1.50 GB.
  return bytes >= 1024 * MB ? `${(bytes / 1024 / MB).toFixed(2)} GB` : `${(bytes / MB).toFixed(1)} MB`;
}

/** 59 s, 1m 1s, 1h 2m */
export function dur(seconds: number | null | undefined): string {
  // Rounding comes first, so that no part can reach 60 afterwards: 59.7 becomes 60 and reads "1m
  // 0s".
  const whole = Math.round(seconds ?? 0);
  // 0.3 rounds to 0 but was measured, so it reads "0 s"; a true 0, null or undefined gets the
  // dash.
  if (!whole) return seconds ? '0 s' : '—';
  if (whole < 60) return `${whole} s`;
  if (whole < 3600) return `${Math.floor(whole / 60)}m ${whole % 60}s`;
  // Leftover seconds are dropped, not rounded: 3725 is 1 hour and 125 seconds, which gives 2
  // minutes and loses 5 seconds.
  return `${Math.floor(whole / 3600)}h ${Math.floor((whole % 3600) / 60)}m`;
}

/** The time that a validation took to bring the data back. */
export const duracionDe = ({ rto_seg, duracion_seg }: ValidacionBackup): string => dur(rto_seg || duracion_seg);

/** How many collections came back identical; validations done by hand count none. */
export function coleccionesDe({
  colecciones_verificadas: verificadas,
  colecciones_ok: iguales,
}: ValidacionBackup): [text: string, help: string] {
  // Compared with null and undefined one by one, because 0 identical collections of 12 must still
  // read "0/12".
  if (verificadas === undefined || verificadas === null || iguales === undefined || iguales === null) return ['—', ''];
  const help =
    verificadas === iguales
      ? 'Todas las colecciones quedaron idénticas.'
      : `${verificadas - iguales} colecciones avanzaron entre la copia y la restauración (datos nuevos en la base viva), no son pérdidas del respaldo.`;
  // Identical ones come first: 12 checked and 10 identical give "10/12", with a help text that
  // speaks of 2.
  return [`${iguales}/${verificadas}`, help];
}
