import { cleanErrorText, errorStatus, extractErrorDetail, friendlyHttpError } from '@core/api/http-errors';

/** The backend's own sentence, where it has one for people. */
export const motivoDe = (error: unknown, fallback: string): string => cleanErrorText(extractErrorDetail(error)) || fallback;

/** Why a link shows nothing. Only a refusal means the link itself; a lost connection or a broken server says so. */
export function razonDeEnlace(error: unknown, refused: string): string {
  const status = errorStatus(error);
  return status >= 400 && status < 500 ? motivoDe(error, refused) : friendlyHttpError(error);
}
