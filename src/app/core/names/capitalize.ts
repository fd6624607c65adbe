import { textOf } from './words';

const CONNECTORS = new Set('de del y en al con para por'.split(' '));
const ARTICLES = new Set('el la lo los las'.split(' '));
const ACRONYMS = new Set('ph sas sa cc cr ur bs vis vip cai cam cdi bga inpec ips emcali arl eps afp ie'.split(' '));
const ROMAN = /^x{0,3}(ix|iv|v?i{0,3})$/;
const VOWEL = /[aeiouáéíóúü]/;

type Mode = 'persona' | 'un';

// Spanish has no rules of its own here, and the functions that ask for a language are many times slower.
const lower = (text: string): string => text.toLowerCase();
const keyOf = (piece: string): string => lower(piece).replace(/[^\p{L}\p{N}]/gu, '');

function capitalizeWord(piece: string, first: boolean, previous: string, mode: Mode): string {
  const key = keyOf(piece);
  if (!key || /^\p{N}/u.test(key)) return piece;
  if (!first && (CONNECTORS.has(key) || (ARTICLES.has(key) && CONNECTORS.has(previous)))) return lower(piece);
  if (mode === 'un') {
    if (ACRONYMS.has(key)) return piece.toUpperCase();
    const inCapitals = piece === piece.toUpperCase() && /\p{Lu}/u.test(piece);
    if (inCapitals && key.length > 1 && !VOWEL.test(key) && !/\p{N}/u.test(key)) return piece;
    if (key.length > 1 && ROMAN.test(key)) return piece.toUpperCase();
  }
  return lower(piece).replace(/(^|\.)([^\p{L}.]*)(\p{L})/gu, (_, start: string, between: string, letter: string) => {
    return start + between + letter.toUpperCase();
  });
}

function capitalizeName(value: unknown, mode: Mode): string {
  const text = textOf(value).trim().normalize('NFC');
  let first = true;
  let previous = '';
  return text
    .split(/(\s+|-)/)
    .map((piece) => {
      const result = capitalizeWord(piece, first, previous, mode);
      if (/\p{L}/u.test(piece)) {
        first = false;
        previous = keyOf(piece);
      }
      return result;
    })
    .join('');
}

/** ROSA DE LA CRUZ → Rosa de la Cruz. For persons and job titles. */
export const capitalizePersonName = (value: unknown): string => capitalizeName(value, 'persona');

/** CONJUNTO EL BOSQUE II PH → Conjunto El Bosque II PH. For client sites. */
export const capitalizeUnitName = (value: unknown): string => capitalizeName(value, 'un');

/** Stored rich text as one line of plain text. */
export function htmlToText(value: unknown): string {
  const html = textOf(value);
  if (!html.trim()) return '';
  // The end of a line or a block separates words, though it holds no blank.
  const spaced = html.replace(/<br\b[^>]*>|<\/(p|div|li|h[1-6]|tr|td|th|blockquote|pre)\s*>/gi, ' $&');
  const text = typeof DOMParser === 'undefined' ? plain(spaced) : new DOMParser().parseFromString(spaced, 'text/html').body.textContent;
  return text.replace(/\s+/g, ' ').trim();
}

const plain = (html: string): string =>
  html
    .replace(/<[^>]*>/g, ' ')
    .replace(/&nbsp;/g, ' ')
    .replace(/&amp;/g, '&');
