import { inject } from '@angular/core';
import { Questions } from '@core/messages/questions';
import { textOf } from '@core/names/words';
import { from, map, Observable, of } from 'rxjs';
import type { Versions } from './lost-answers';
import { CalledOff } from './operation';
import type { Merging } from './save-whole';
import { Fields, same } from './same';

/** What nobody's version of may be replaced unasked, and the question. */
export interface AskedFirst {
  readonly names: readonly string[];
  readonly isSure: (stored: Fields, names: readonly string[]) => Promise<boolean>;
}

/** How the question calls a field, or what it says of it as it is stored now. */
type Words<Form> = Readonly<Partial<Record<keyof Form & string, string | ((stored: Form) => string)>>>;

/**
 * For texts and days that hold as a whole, such as what is published, signed or sent: two versions can't stand one
 * after the other. Where two people changed one, the second is shown the first one's, and asked before it is replaced:
 *
 *   pol = draft<PoliticaDatos>({ asked: askedFirst<PoliticaDatos>({ texto: 'Texto de la política' }) });
 *
 * What belongs to such a field by `together` counts with it. Called off, nothing is sent, and what was typed stays.
 */
export function askedFirst<Form extends object>(words: Words<Form>): AskedFirst {
  const questions = inject(Questions);
  const saying = Object.entries(words) as [string, string | ((stored: Form) => string)][];
  return {
    names: saying.map(([name]) => name),
    isSure: (stored, names) =>
      questions.ask({
        header: 'Alguien más lo cambió',
        message: [
          'Mientras usted escribía se guardó otra versión. Si sigue, la suya la reemplaza.',
          ...saying
            .filter(([name]) => names.includes(name))
            .flatMap(([name, say]) => {
              const [label, text] = typeof say === 'string' ? [say, textOf(stored[name])] : ['Ahora', say(stored as Form)];
              return ['\n\n', { bold: `${label}: ` }, text.length > LONGEST ? `${text.slice(0, LONGEST)}…` : text || '(vacío)'];
            }),
        ],
        accept: 'Sí, reemplazar',
        reject: 'Cancelar',
        danger: true,
      }),
  };
}

const LONGEST = 500;

/** Whether two people have changed it, and not to the same. The fields count as one value. */
function isContested({ stored, before, after }: Versions<Fields>, fields: readonly string[]): boolean {
  const differ = (one: Fields, other: Fields): boolean => fields.some((name) => !same(one[name], other[name]));
  return differ(stored, before) && differ(before, after) && differ(stored, after);
}

export function changedByBoth(versions: Versions<Fields>, { asked, together }: Merging): string[] {
  const groups = (asked?.names ?? []).map((name) => together?.find((names) => names.includes(name)) ?? [name]);
  return groups.filter((group) => isContested(versions, group)).flat();
}

/** Goes on at once where nothing is replaced, else when the person has agreed. */
export function agreed(versions: Versions<Fields>, merging: Merging): Observable<Versions<Fields>> {
  const names = changedByBoth(versions, merging);
  if (!names.length || !merging.asked) return of(versions);
  return from(merging.asked.isSure(versions.stored, names)).pipe(
    map((isSure) => {
      if (!isSure) throw new CalledOff();
      return versions;
    }),
  );
}
