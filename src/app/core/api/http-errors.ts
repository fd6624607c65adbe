const SIN_CONEXION = 'No hay conexión con el servidor. Revise su internet e intente de nuevo.';
const DEMASIADAS = 'Se hicieron demasiadas solicitudes seguidas. Espere unos minutos e intente de nuevo.';
const MUY_GRANDE = 'El archivo es demasiado grande para subirlo.';
const SIN_PERMISO = 'No tiene permiso para hacer esta acción.';
const NO_ESTA = 'No encontramos el registro. Puede que lo hayan borrado o que no esté a su cargo.';
const FALLO = 'No se pudo completar la operación. Intente de nuevo.';

/** Texts of the backend that were written for developers. */
const TECHNICAL_ERROR_PATTERNS: readonly RegExp[] = [
  /^ruta no encontrada/i,
  /cast to|casterror|validationerror|e11000|mongo|econn|etimedout|enotfound|socket hang up/i,
  /cannot read|undefined|is not a function|unexpected token|stack/i,
  /"[a-z0-9_.[\]]+"\s+(is|must|length|fails|contains|does)\b/i,
  /\b(is required|is not allowed|must be a|fails to match)\b/i,
  /^(not_found|forbidden|validation|internal_error|conflict)$/i,
];

/** A text that may be shown to a person, or the empty text. */
export function cleanErrorText(value: unknown): string {
  if (Array.isArray(value)) return value.map(cleanErrorText).filter(Boolean).join(' ');
  if (typeof value !== 'string') return '';
  const text = value.trim();
  return text.length > 400 || TECHNICAL_ERROR_PATTERNS.some((pattern) => pattern.test(text)) ? '' : text;
}

type Fields = Readonly<Record<string, unknown>>;
const fieldsOf = (value: unknown): Fields => (typeof value === 'object' && value !== null ? (value as Fields) : {});

/** What the backend answered. Some routes say it one deeper, inside of `error`. */
function bodyOf(error: unknown): Fields {
  const body = fieldsOf(fieldsOf(error)['error']);
  return { ...fieldsOf(body['error']), ...Object.fromEntries(Object.entries(body).filter(([, value]) => value)) };
}

/** Status of a failed request: 0 without an answer, NaN when the failure is no request at all. */
export function errorStatus(error: unknown): number {
  return Number(fieldsOf(error)['status'] ?? NaN);
}

/** The backend looked at what was asked and said no. Without an answer, overloaded or broken it says nothing about that. */
export function isRefusal(error: unknown): boolean {
  const status = errorStatus(error);
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}

/** The word by which the backend names a refusal; some routes give it as `error`. */
export function errorCode(error: unknown): string {
  const body = bodyOf(error);
  return ([body['code'], body['error']].find((code) => typeof code === 'string' && code !== '') as string | undefined) ?? '';
}

/** The backend's own text, unfiltered. */
export function extractErrorDetail(error: unknown, fallback = ''): string {
  const body = bodyOf(error);
  const detail = body['detail'];
  if (typeof detail === 'string' && detail) return detail;
  const inner = fieldsOf(detail)['detail'];
  if (typeof inner === 'string') return inner;
  const message = body['message'];
  return typeof message === 'string' && message ? message : fallback;
}

/** The backend's own sentence, where it gives one that is fit to be read; some routes put it inside of `details`. */
export function backendReason(error: unknown): string {
  return cleanErrorText(extractErrorDetail(error)) || cleanErrorText(fieldsOf(bodyOf(error)['details'])['detail']);
}

/** The sentence that a failed action shows. */
export function friendlyHttpError(error: unknown, fallback = FALLO): string {
  const status = errorStatus(error);
  const body = bodyOf(error);
  const detail = fieldsOf(body['detail']);
  if (status === 0) return SIN_CONEXION;
  if (status === 429) return cleanErrorText(detail['detalle']) || cleanErrorText(body['detail']) || DEMASIADAS;
  if (status === 413) return MUY_GRANDE;
  for (const candidate of [body['detail'], detail['detalle'], detail['detail'], detail['mensaje'], body['mensaje'], body['message']]) {
    const text = cleanErrorText(candidate);
    if (text) return text;
  }
  if (status === 403) return SIN_PERMISO;
  if (status === 404) return NO_ESTA;
  return fallback;
}

/** The itemised reasons of a rejected form. */
export function errorDetailList(error: unknown): string[] {
  const reasons = fieldsOf(bodyOf(error)['detail'])['detalle'];
  return Array.isArray(reasons) ? reasons.map(cleanErrorText).filter(Boolean) : [];
}
