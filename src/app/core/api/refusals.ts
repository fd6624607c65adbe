import { ownSentence } from '@core/messages/messages';
import { backendReason, errorCode, errorStatus, friendlyHttpError } from './http-errors';

/** The console's own sentence for each refusal that the backend names, and one for all others. */
export interface Refusals {
  readonly codes?: Readonly<Record<string, string>>;
  readonly other: string;
  /** For whoever lacks the permission, where it isn't the general sentence. */
  readonly forbidden?: string;
  /** The backend's own reason is told, where it gives one that is fit to be read. */
  readonly reason?: boolean;
}

/** Whoever lacks the permission learns it, and without an answer one also learns why. */
export function refusalText({ codes = {}, other, forbidden, reason }: Refusals, error: unknown): string {
  const code = errorCode(error);
  if (Object.hasOwn(codes, code)) return ownSentence(codes[code] ?? other);
  if (errorStatus(error) === 403) return ownSentence(forbidden ?? friendlyHttpError(error));
  if (reason) return friendlyHttpError(error, other);
  if (errorStatus(error) !== 0) return other;
  return `${/[.!?]$/.test(other) ? other : `${other}.`} ${friendlyHttpError(error)}`;
}

/** The backend's own reason, or the screen's sentence where it gives none. */
export const reasonOr = (error: unknown, other: string): string => backendReason(error) || refusalText({ other }, error);
