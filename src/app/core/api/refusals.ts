import { backendReason, errorCode, errorStatus, friendlyHttpError } from './http-errors';

/** The console's own sentence for each refusal that the backend names, and one for all others. */
export interface Refusals {
  readonly codes?: Readonly<Record<string, string>>;
  readonly other: string;
  /** For whoever lacks the permission, whatever the refusal is called. */
  readonly forbidden?: string;
  /** The backend's own reason is told, where it gives one that is fit to be read. */
  readonly reason?: boolean;
}

/** Without an answer the person also learns why. */
export function refusalText({ codes = {}, other, forbidden, reason }: Refusals, error: unknown): string {
  if (forbidden && errorStatus(error) === 403) return forbidden;
  const code = errorCode(error);
  if (Object.hasOwn(codes, code)) return codes[code] ?? other;
  if (reason) return friendlyHttpError(error, other);
  if (errorStatus(error) !== 0) return other;
  return `${/[.!?]$/.test(other) ? other : `${other}.`} ${friendlyHttpError(error)}`;
}

/** The backend's own reason, or the screen's sentence where it gives none. */
export const reasonOr = (error: unknown, other: string): string => backendReason(error) || refusalText({ other }, error);
