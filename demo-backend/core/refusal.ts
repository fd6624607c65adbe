const FORBIDDEN = 'No tiene permiso para hacer esta acción.';
const MISSING = 'No encontramos el registro. Puede que lo hayan borrado o que no esté a su cargo.';

/** What the console reads beside the sentence: a `code` that a screen knows, a `detail` that is a record, or any further field. */
export interface RefusalBody {
  code?: string;
  detail?: unknown;
  readonly [field: string]: unknown;
}

export class Refusal extends Error {
  constructor(
    readonly status: number,
    text: string,
    private readonly extra: RefusalBody,
  ) {
    super(text);
  }

  get body(): object {
    return { detail: this.message, message: this.message, ...this.extra };
  }
}

/** `throw refuse(409, 'Ya existe un cargo con ese nombre.', { code: 'duplicate' })` */
export function refuse(status: number, text: string, extra: RefusalBody = {}): Refusal {
  return new Refusal(status, text, extra);
}

export const forbidden = (): Refusal => refuse(403, FORBIDDEN, { code: 'forbidden' });
export const notFound = (): Refusal => refuse(404, MISSING, { code: 'not_found' });
