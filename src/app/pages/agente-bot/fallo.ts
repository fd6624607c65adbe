import { cleanErrorText, errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { Messages } from '@core/messages/messages';

/** What the backend said of a failure, else what the failure says of itself. */
export function motivoDe(error: unknown, otro = 'Intenta de nuevo en un momento.'): string {
  const { error: cuerpo, message } = (error ?? {}) as { error?: { message?: unknown } | null; message?: unknown };
  // What the browser says of a request is for developers.
  const propio = Number.isNaN(errorStatus(error)) ? message : friendlyHttpError(error, otro);
  return [cleanErrorText(cuerpo?.message), propio].find((texto): texto is string => typeof texto === 'string' && texto !== '') ?? otro;
}

export function diFallo(messages: Messages, error: unknown): void {
  messages.error('No se pudo completar', motivoDe(error));
}
