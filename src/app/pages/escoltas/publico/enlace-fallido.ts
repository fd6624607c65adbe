import { errorStatus, extractErrorDetail, friendlyHttpError } from '@core/api/http-errors';

/** Why a link shows nothing. Only a refusal means the link itself; a lost connection or a broken server says so. */
export function razonDeEnlace(error: unknown, refused: string): string {
  const status = errorStatus(error);
  return status >= 400 && status < 500 ? extractErrorDetail(error, refused) : friendlyHttpError(error);
}
