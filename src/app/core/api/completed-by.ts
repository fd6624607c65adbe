import { numberIn } from '@core/names/words';

/** What stands in for missing parts. The one row of a list is for the parts that each of its rows may lack. */
export type Fallback<Whole> = Whole extends readonly (infer Row)[]
  ? readonly [] | readonly [Fallback<Row>]
  : Whole extends object
    ? { readonly [Part in keyof Whole]?: Fallback<NonNullable<Whole[Part]>> }
    : Whole;

type Block = Readonly<Record<string, unknown>>;
const isBlock = (value: unknown): value is Block => typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * The company's backend is older than the console, and its answers may lack a part. Whatever is missing or null, or
 * should be a list and is none, is made good where the answer is read, so that no screen has to ask for it. A number
 * that came as a text is one again:
 *
 *   mes = this.api.getRaw('/turnos/mes').pipe(map(completedBy<MesDeTurnos>({ total: 0, filas: [{ dias: [] }] })));
 */
export const completedBy =
  <Whole extends object>(fallback: Fallback<Whole>) =>
  (answer: unknown): Whole =>
    completed(answer, fallback) as Whole;

function completed(part: unknown, fallback: unknown): unknown {
  if (Array.isArray(fallback)) {
    const rows: unknown[] = Array.isArray(part) ? part : [];
    return fallback.length ? rows.map((row) => completed(row, fallback[0])) : rows;
  }
  if (typeof fallback === 'number') return numberIn(part) ?? fallback;
  if (!isBlock(fallback)) return part ?? fallback;
  const came = isBlock(part) ? part : {};
  const parts = Object.entries(fallback).map(([name, blank]) => [name, completed(came[name], blank)]);
  return { ...came, ...Object.fromEntries(parts) };
}
