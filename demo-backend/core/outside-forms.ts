import { Attempts } from './attempts';
import { isRecord } from './records';
import { refuse } from './refusal';

/** What people without a session may type into one field, where the field itself allows no less. */
const LONGEST = 5000;
/** All that a form holds, its fields' names included: nobody gets round the limit by sending many texts. */
const MOST = 100_000;
/** Photos and signatures travel inside the body under these names; what they hold is judged where they are stored. */
const PICTURES = ['fotos', 'firma'];

/** Refuses what is too long to have been typed into a form. */
export function needTyped(body: unknown): void {
  let size = 0;
  const rest: unknown[] = [body];
  while (rest.length) {
    const value = rest.pop();
    const texts = typeof value === 'string' ? [value] : isRecord(value) ? Object.keys(value) : [];
    if (texts.some((text) => text.length > LONGEST)) {
      throw refuse(422, 'Uno de los textos es demasiado largo: escriba máximo 5.000 caracteres.', { code: 'text_too_long' });
    }
    size += 1 + texts.reduce((sum, text) => sum + text.length, 0);
    if (size > MOST) throw refuse(422, 'El formulario trae demasiados datos.', { code: 'text_too_long' });
    if (Array.isArray(value)) for (const item of value) rest.push(item);
    else if (isRecord(value)) for (const [name, inner] of Object.entries(value)) if (!PICTURES.includes(name)) rest.push(inner);
  }
}

/**
 * How often people without a session send something. Where nothing but an address tells them apart, a whole school may
 * stand behind it, and reports at once when something happened there.
 */
export const outsideForms = (): Attempts => new Attempts(200, 10);
