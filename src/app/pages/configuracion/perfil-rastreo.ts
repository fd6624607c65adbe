import { numberIn } from '@core/names/words';
/* How the guards' app tracks, by role. */

export type ClavePerfil = 'portero' | 'supervisor' | 'rondero_idle' | 'rondero_en_ronda';

/** What is set for one role. A number is missing while its field is empty. */
export interface AjustesRastreo {
  desired_accuracy: string;
  /** Metres; 0 samples by time. */
  distance_filter: number | null;
  /** Seconds. */
  heartbeat_interval: number | null;
  /** Minutes. */
  stop_timeout: number | null;
  /** Milliseconds. */
  location_update_interval: number | null;
  fastest_location_update_interval: number | null;
  /** Metres. */
  desired_odometer_accuracy: number | null;
  prevent_suspend: boolean;
  fresh_fix_on_heartbeat: boolean;
  fresh_fix_samples: number | null;
  /** Seconds. */
  fresh_fix_timeout: number | null;
  descripcion?: string | null;
}

export interface PerfilRastreo extends AjustesRastreo {
  perfil: string;
  updated_by_nombre?: string | null;
  updated_at?: string | null;
}

const COMMON = {
  desired_accuracy: 'high',
  desired_odometer_accuracy: 25,
  prevent_suspend: true,
  fresh_fix_on_heartbeat: true,
  fresh_fix_samples: 3,
  fresh_fix_timeout: 30,
};

/** What "Restaurar" puts into the form. */
export const PERFILES_POR_DEFECTO = {
  portero: {
    ...COMMON,
    distance_filter: 25,
    heartbeat_interval: 90,
    stop_timeout: 3,
    location_update_interval: 15_000,
    fastest_location_update_interval: 5000,
    descripcion: 'Empleado fijo en portería. Tracking espaciado con fix fresco.',
  },
  supervisor: {
    ...COMMON,
    distance_filter: 0,
    heartbeat_interval: 60,
    stop_timeout: 5,
    location_update_interval: 5000,
    fastest_location_update_interval: 2000,
    descripcion: 'Supervisor con tracking continuo. Muestreo por tiempo.',
  },
  rondero_idle: {
    ...COMMON,
    distance_filter: 10,
    heartbeat_interval: 120,
    stop_timeout: 2,
    location_update_interval: 10_000,
    fastest_location_update_interval: 5000,
    fresh_fix_on_heartbeat: false,
    descripcion: 'Rondero entre rondas. Tracking moderado.',
  },
  rondero_en_ronda: {
    ...COMMON,
    distance_filter: 0,
    heartbeat_interval: 30,
    stop_timeout: 5,
    location_update_interval: 1000,
    fastest_location_update_interval: 1000,
    descripcion: 'Rondero con ronda activa. Muestreo por tiempo (1s) para recorrido denso.',
  },
} as const satisfies Record<ClavePerfil, AjustesRastreo>;

/** Bounds of each field; the two sampling periods in seconds, as they are typed. */
export const LIMITES = {
  distance_filter: [0, 200],
  heartbeat_interval: [10, 3600],
  stop_timeout: [1, 30],
  desired_odometer_accuracy: [5, 200],
  location_update_interval: [1, 60],
  fastest_location_update_interval: [0.5, 30],
  fresh_fix_samples: [1, 10],
  fresh_fix_timeout: [5, 60],
} as const satisfies Partial<Record<keyof AjustesRastreo, readonly [number, number]>>;

export type CampoRastreo = keyof typeof LIMITES;

/** A profile as the form holds it: both sampling periods in seconds. */
export type FormaRastreo = PerfilRastreo & { readonly forma: true };

/** Older profiles lack a period. */
function inSeconds(period: number | null | undefined): number | null {
  const milliseconds = numberIn(period);
  return milliseconds === null ? null : Math.round(milliseconds) / 1000;
}

/** Some backends write numbers as texts: the form would take them for missing ones. */
const numbersOf = (perfil: PerfilRastreo): Partial<PerfilRastreo> =>
  Object.fromEntries(Object.keys(LIMITES).map((campo) => [campo, numberIn(perfil[campo as CampoRastreo])]));

export const enForma = (perfil: PerfilRastreo): FormaRastreo => ({
  ...perfil,
  ...numbersOf(perfil),
  location_update_interval: inSeconds(perfil.location_update_interval),
  fastest_location_update_interval: inSeconds(perfil.fastest_location_update_interval),
  forma: true,
});

/** What a save sends: these twelve and nothing else. */
export function enRegistro(forma: FormaRastreo): Required<AjustesRastreo> {
  const { desired_accuracy, distance_filter, heartbeat_interval, stop_timeout, desired_odometer_accuracy, prevent_suspend } = forma;
  const { fresh_fix_on_heartbeat, fresh_fix_samples, fresh_fix_timeout, descripcion } = forma;
  return {
    desired_accuracy,
    distance_filter,
    heartbeat_interval,
    stop_timeout,
    desired_odometer_accuracy,
    prevent_suspend,
    fresh_fix_on_heartbeat,
    fresh_fix_samples,
    fresh_fix_timeout,
    location_update_interval: Math.round((forma.location_update_interval ?? 0) * 1000),
    fastest_location_update_interval: Math.round((forma.fastest_location_update_interval ?? 0) * 1000),
    descripcion: descripcion ?? '',
  };
}

function errMsg(value: number | null | undefined, min: number, max: number): string {
  if (typeof value !== 'number' || Number.isNaN(value)) return 'Valor requerido';
  if (value < min) return `Mínimo permitido: ${min}`;
  return value > max ? `Máximo permitido: ${max}` : '';
}

/** What is wrong with a field, or nothing. */
export function errorDe(forma: FormaRastreo, campo: CampoRastreo): string {
  const [min, max] = LIMITES[campo];
  const own = errMsg(forma[campo], min, max);
  if (own || campo !== 'fastest_location_update_interval') return own;
  const [fastest, location] = [forma.fastest_location_update_interval ?? 0, forma.location_update_interval];
  return location !== null && fastest > location ? 'No puede superar a loc_update_interval' : '';
}

/** A fresh fix that nobody wants is not looked at. */
export const isValid = (forma: FormaRastreo): boolean =>
  (Object.keys(LIMITES) as CampoRastreo[])
    .filter((campo) => forma.fresh_fix_on_heartbeat || !campo.startsWith('fresh_fix_'))
    .every((campo) => !errorDe(forma, campo));

/**
 * The chip can't be faster than the period: its rate follows when that is lowered. Only a finished value counts, or 20
 * typed over 15 would lower it to 2 on the way; an emptied field empties both at once.
 */
export function siguePeriodo(forma: FormaRastreo, finished: boolean): FormaRastreo {
  const { location_update_interval: period, fastest_location_update_interval: fastest } = forma;
  if (fastest === null || (period !== null && (!finished || fastest <= period))) return forma;
  return { ...forma, fastest_location_update_interval: period };
}

const BATERIA = {
  bajo: { label: 'Bajo (~1-3%/h)', severity: 'success' },
  medio: { label: 'Medio (~4-6%/h)', severity: 'warn' },
  alto: { label: 'Alto (~7-10%/h)', severity: 'danger' },
} as const;

export function batteryLevel(perfil: AjustesRastreo): keyof typeof BATERIA {
  const { fresh_fix_on_heartbeat: fresh, desired_accuracy } = perfil;
  const [heartbeat, distance] = [perfil.heartbeat_interval ?? 0, perfil.distance_filter ?? 0];
  if (heartbeat >= 120 && !fresh) return 'bajo';
  if (heartbeat < 30 && ['high', 'navigation'].includes(desired_accuracy)) return 'alto';
  return fresh && heartbeat < 60 && distance <= 15 ? 'alto' : 'medio';
}

/** What the values cost an hour. */
export const batteryEstimate = (perfil: AjustesRastreo) => BATERIA[batteryLevel(perfil)];
