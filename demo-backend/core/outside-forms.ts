import { Attempts } from './attempts';
import { isRecord } from './records';
import { refuse } from './refusal';

/** What people without a session may type into one field, where the field itself allows no less. */
const LONGEST = 5000;
/** All that a form holds, its fields' names included: nobody gets round the limit by sending many texts. */
const MOST = 100_000;
/** Photos and signatures travel inside the body under these names; what they hold is judged where they are stored. */
const PICTURES = ['fotos', 'firma'];

const size = (texts: readonly unknown[]): number =>
  texts.reduce<number>((sum, text) => sum + (typeof text === 'string' ? text.length : 0), 0);

/** Refuses what is too long to have been typed into a form. */
export function needTyped(body: unknown): void {
  let left = MOST;
  const rest: unknown[] = [body];
  while (rest.length) {
    const value = rest.pop();
    const [isList, names] = [Array.isArray(value), isRecord(value) ? Object.keys(value) : []];
    // Read as a text, a list is all of its texts.
    if (size(isList ? (value as unknown[]) : [value]) > LONGEST || names.some(({ length }) => length > LONGEST)) {
      throw refuse(422, 'Uno de los textos es demasiado largo: escriba máximo 5.000 caracteres.', { code: 'text_too_long' });
    }
    // Whatever holds others weighs more: nothing reaches so deep that reading it would fail.
    left -= isList || isRecord(value) ? 200 + size(names) : 1 + size([value]);
    if (left < 0) throw refuse(422, 'El formulario trae demasiados datos.', { code: 'text_too_long' });
    if (Array.isArray(value)) for (const item of value) rest.push(item);
    else if (isRecord(value)) for (const name of names) if (!PICTURES.includes(name)) rest.push(value[name]);
  }
}

/**
 * How often people without a session send something. Where nothing but an address tells them apart, a whole school may
 * stand behind it, and reports at once when something happened there.
 */
export const outsideForms = (): Attempts => new Attempts(200, 10);
