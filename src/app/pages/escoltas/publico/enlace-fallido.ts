import { friendlyHttpError, isRefusal } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';

/** Why a link shows nothing. Only a refusal means the link itself; a lost connection or a broken server says so. */
export function razonDeEnlace(error: unknown, refused: string): string {
  return isRefusal(error) ? reasonOr(error, refused) : friendlyHttpError(error);
}
