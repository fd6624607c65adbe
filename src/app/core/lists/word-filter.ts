import { textOf } from '@core/names/words';
import { FilterService } from 'primeng/api';

/** Name of the kit's filter rule: `filterMatchMode="mvPalabras"`. */
export const PALABRAS_FILTER = 'mvPalabras';

const SINONIMOS: readonly (readonly string[])[] = [
  ['apartamento', 'apartaestudio', 'apto', 'apt'],
  ['oficina', 'ofc'],
  ['administracion', 'admin'],
  ['porteria', 'recepcion'],
  ['bloque', 'blq'],
  ['interior', 'int'],
];

const GROUP_OF = new Map(SINONIMOS.flatMap((group) => group.map((word) => [word, group] as const)));

/** Without accents and capitals, and without blanks around it: " Cédula" → "cedula". */
export const unaccented = (value: unknown): string =>
  textOf(value)
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .trim();

/**
 * Without accents, capitals and punctuation: "Torre C – Apto. 402" → "torre c apto 402". The points that group a
 * document number's digits don't count either: "31.874.520" → "31874520".
 */
export function foldForMatch(value: unknown): string {
  return unaccented(value)
    .replace(/(?<=\d)\.(?=\d{3}(?!\d))/g, '')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

/**
 * The rule by which everything is found that is searched in the browser: each typed word, in any order, as
 * `foldForMatch` reads it. For many texts and one query: `const hit = matcher(query)`, with folded texts.
 */
export function matcher(query: string): (folded: string) => boolean {
  const words = foldForMatch(query).split(' ');
  return (folded) => words.every((word) => folded.includes(word));
}

export const matchesWords = (value: unknown, query: string): boolean => matcher(query)(foldForMatch(value));

/** Each typed word begins one of the value's: "lina" is found in "Carolina", but doesn't mean her. */
export function beginsWords(value: unknown, query: string): boolean {
  const words = foldForMatch(value).split(' ');
  return foldForMatch(query)
    .split(' ')
    .every((typed) => words.some((word) => word.startsWith(typed)));
}

/** The query occurs as it is written, but for capitals: "bogota" doesn't find "Bogotá". */
export function matchesPlainly(value: string, query: string): boolean {
  return value.toLowerCase().includes(query.trim().toLowerCase());
}

/** Every word of the query occurs somewhere in the value, in any order; a few words stand for each other. */
export function matchesAllWords(value: unknown, query: unknown): boolean {
  const words = foldForMatch(query).split(' ').filter(Boolean);
  if (!words.length) return true;
  const text = foldForMatch(value);
  return words.every((word) => (GROUP_OF.get(word) ?? [word]).some((alternative) => text.includes(alternative)));
}

/** The kit's lists of choices look by `contains` where they aren't told otherwise. */
export function registerFilterRules(filters: FilterService): void {
  filters.register('contains', (value: unknown, query: string) => matchesWords(value, query));
  filters.register(PALABRAS_FILTER, (value: unknown, query: unknown) => matchesAllWords(value, query));
}
