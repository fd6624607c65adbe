import { errorCode, errorStatus, friendlyHttpError } from './http-errors';

/** The console's own sentence for each refusal that the backend names, and one for all others. */
export interface Refusals {
  readonly codes?: Readonly<Record<string, string>>;
  readonly other: string;
}

/** Without an answer the person also learns why. */
export function refusalText({ codes = {}, other }: Refusals, error: unknown): string {
  const code = errorCode(error);
  if (Object.hasOwn(codes, code)) return codes[code] ?? other;
  return errorStatus(error) === 0 ? `${other} ${friendlyHttpError(error)}` : other;
}
