import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';

/** Why a link shows nothing. Only a refusal means the link itself; a lost connection or a broken server says so. */
export function razonDeEnlace(error: unknown, refused: string): string {
  const status = errorStatus(error);
  return status >= 400 && status < 500 ? reasonOr(error, refused) : friendlyHttpError(error);
}
