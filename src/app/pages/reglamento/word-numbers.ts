import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';

/*
 * Word stores no numbers: it counts them each time that it shows a document. Here they are counted in the same way, so
 * that "3." stays "3." after a paragraph in between, and "b)" stays "b)".
 */

const DOCUMENT = 'word/document.xml';

interface Level {
  format: string;
  /** "%1.%2)" */
  text: string | undefined;
  start: number;
  /** Which level above makes it begin anew; 0: none does. */
  restart: number | undefined;
  legal: boolean;
}

interface Definition {
  levels: Level[];
  /** A style that names the numbering. */
  link: string | undefined;
}

/** One use of a definition, with the levels that it starts anew or replaces. */
interface Numbering {
  definition: string;
  starts: Map<number, number>;
  levels: Map<number, Level>;
}

interface Style {
  name: string | undefined;
  numId: string | undefined;
  level: number | undefined;
  basedOn: string | undefined;
}

/** Whether a style is one of the headings, which Word calls the same in every language. */
export const isHeading = (name: string | null | undefined): boolean => /^heading( [1-6])?$/i.test(name ?? '');

/** The value of an element inside a piece of XML, still escaped. */
const valueIn = (xml: string, name: string): string | undefined => new RegExp(`<w:${name}\\b[^>]*?\\sw:val="([^"]*)"`).exec(xml)?.[1];
const numberIn = (xml: string, name: string): number | undefined => {
  const value = valueIn(xml, name);
  return value === undefined ? undefined : Number(value);
};
const elements = (xml: string, name: string, key: string): [key: string, inner: string][] =>
  Array.from(
    xml.matchAll(new RegExp(`<w:${name}\\b[^>]*?\\sw:${key}="([^"]*)"[^>]*>([\\s\\S]*?)</w:${name}>`, 'g')),
    ([, id = '', inner = '']) => [id, inner],
  );

const levelOf = (xml: string): Level => ({
  format: valueIn(xml, 'numFmt') ?? 'decimal',
  text: valueIn(xml, 'lvlText'),
  start: numberIn(xml, 'start') ?? 1,
  restart: numberIn(xml, 'lvlRestart'),
  legal: /<w:isLgl\b(?![^>]*w:val="(0|false)")/.test(xml),
});

const letters = (value: number): string => String.fromCharCode(97 + ((value - 1) % 26)).repeat(Math.ceil(value / 26));
const ROMAN = [
  ...[['m', 1000] as const, ['cm', 900] as const, ['d', 500] as const, ['cd', 400] as const, ['c', 100] as const],
  ...[['xc', 90] as const, ['l', 50] as const, ['xl', 40] as const, ['x', 10] as const, ['ix', 9] as const],
  ...[['v', 5] as const, ['iv', 4] as const, ['i', 1] as const],
];
function roman(value: number): string {
  let [left, text] = [value, ''];
  for (const [sign, worth] of ROMAN) for (; left >= worth; left -= worth) text += sign;
  return text;
}

/** Those that need no words of a language. */
const FORMATS: Readonly<Record<string, (value: number) => string>> = {
  decimal: String,
  decimalZero: (value) => String(value).padStart(2, '0'),
  lowerLetter: letters,
  upperLetter: (value) => letters(value).toUpperCase(),
  lowerRoman: roman,
  upperRoman: (value) => roman(value).toUpperCase(),
  ordinal: (value) => `${value}º`,
  none: () => '',
};

/** Counts as Word does: what uses one definition goes on with its numbers. */
class Counter {
  private readonly definitions: Map<string, Definition>;
  private readonly numberings: Map<string, Numbering>;
  private readonly styles: Map<string, Style>;
  private readonly counts = new Map<string, (number | undefined)[]>();
  private readonly begun = new Set<string>();

  constructor(numbering: string, styles: string) {
    this.definitions = new Map(
      elements(numbering, 'abstractNum', 'abstractNumId').map(([id, xml]) => {
        const levels: Level[] = [];
        for (const [level, inner] of elements(xml, 'lvl', 'ilvl')) levels[Number(level)] = levelOf(inner);
        return [id, { levels, link: valueIn(xml, 'numStyleLink') }];
      }),
    );
    this.numberings = new Map(
      elements(numbering, 'num', 'numId').map(([id, xml]) => {
        const overrides = elements(xml, 'lvlOverride', 'ilvl').map(([level, inner]) => [Number(level), inner] as const);
        return [
          id,
          {
            definition: valueIn(xml, 'abstractNumId') ?? '',
            starts: new Map(overrides.flatMap(([level, inner]) => [[level, numberIn(inner, 'startOverride')] as const]).filter(isSet)),
            levels: new Map(
              overrides.flatMap(([level, inner]) => elements(inner, 'lvl', 'ilvl').map(([, own]) => [level, levelOf(own)] as const)),
            ),
          },
        ];
      }),
    );
    this.styles = new Map(
      elements(styles, 'style', 'styleId').map(([id, xml]) => [
        id,
        { name: valueIn(xml, 'name'), numId: valueIn(xml, 'numId'), level: numberIn(xml, 'ilvl'), basedOn: valueIn(xml, 'basedOn') },
      ]),
    );
  }

  /** Which numbering a paragraph follows, by itself or by its style. */
  placeOf(properties: string): { numId: string; level: number; heading: boolean } | null {
    const own = valueIn(properties, 'numId');
    const level = numberIn(properties, 'ilvl');
    let style = this.styles.get(valueIn(properties, 'pStyle') ?? '');
    const heading = isHeading(style?.name);
    for (let depth = 0; style && style.numId === undefined && depth < 10; depth++) style = this.styles.get(style.basedOn ?? '');
    const numId = own ?? style?.numId;
    return numId === undefined || numId === '0' ? null : { numId, level: level ?? style?.level ?? 0, heading };
  }

  /** The next number there: `undefined` where Word would write words, or where nothing says how. */
  next(numId: string, level: number): { text: string | undefined; isBullet: boolean } {
    const numbering = this.numberings.get(numId);
    const definition = this.definitions.get(numbering?.definition ?? '');
    if (!numbering || !definition) return { text: undefined, isBullet: false };
    if (definition.link !== undefined) {
      const linked = this.styles.get(definition.link)?.numId;
      return linked === undefined || linked === numId ? { text: undefined, isBullet: false } : this.next(linked, level);
    }
    const levelAt = (at: number): Level | undefined => numbering.levels.get(at) ?? definition.levels[at];
    const startAt = (at: number): number => numbering.starts.get(at) ?? levelAt(at)?.start ?? 1;
    const here = levelAt(level);
    if (!here) return { text: undefined, isBullet: false };
    if (here.format === 'bullet') return { text: '•', isBullet: true };

    const counts = this.counts.get(numbering.definition) ?? [];
    this.counts.set(numbering.definition, counts);
    if (!this.begun.has(numId)) for (const at of numbering.starts.keys()) counts[at] = undefined;
    this.begun.add(numId);
    counts[level] = (counts[level] ?? startAt(level) - 1) + 1;
    for (let at = level + 1; at < counts.length; at++) if (level < (levelAt(at)?.restart ?? at)) counts[at] = undefined;

    let isKnown = true as boolean;
    const text = (here.text ?? `%${level + 1}.`).replace(/%(\d)/g, (_, digit: string) => {
      const at = Number(digit) - 1;
      const format = here.legal ? 'decimal' : (levelAt(at)?.format ?? 'decimal');
      const write = Object.hasOwn(FORMATS, format) ? FORMATS[format] : undefined;
      if (!write) isKnown = false;
      // Where no paragraph of a higher level came yet, Word shows the number before its first.
      return write?.(counts[at] ?? startAt(at) - 1) ?? '';
    });
    return { text: isKnown ? text : undefined, isBullet: false };
  }
}

const isSet = (entry: readonly [number, number | undefined]): entry is readonly [number, number] => entry[1] !== undefined;

/** Begins the mark that a paragraph carries where its converter finds it: its level, and its number as it is read. */
const MARK = '\uE000';

interface Numbered {
  /** Where the mark goes. */
  at: number;
  level: number;
  text: string | undefined;
}

export interface WithNumbers {
  file: ArrayBuffer;
  /** Some numbers are in words, or counted by what only Word knows. */
  unknown: boolean;
}

/** What only wraps its text, such as a caption's number or the company's name, gives it free; what Word hides goes. */
const readable = (xml: string): string =>
  xml
    .replace(/<\/?w:(?:fldSimple|bdo)\b[^>]*>/g, '')
    .replace(
      /<w:r(?:\s[^>]*)?>\s*<w:rPr>(?:(?!<\/w:rPr>)[\s\S])*<w:vanish(?:\/>|\s(?![^>]*w:val="(?:0|false)")[^>]*>)(?:(?!<\/?w:r[\s>])[\s\S])*<\/w:r>/g,
      '',
    );

/** Text boxes come twice, the second time for older programs: that one is read. */
const PIECES = /<(\/?)mc:Choice\b|<\/?w:tc\b|<w:p(?:\s[^>]*)?>(?:\s*<w:pPr>([\s\S]*?)(?:<\/w:pPr>|<w:pPrChange))?/g;

/**
 * The same document, in which paragraphs say their numbers. A list that a browser counts alike, "1. 2. 3.", stays one;
 * headings have no list that could count them.
 */
export function withNumbers(file: ArrayBuffer): WithNumbers {
  const files = unzipSync(new Uint8Array(file));
  const read = (name: string): string => (files[name] ? strFromU8(files[name]) : '');
  const written = read(DOCUMENT);
  const xml = readable(written);
  const counter = new Counter(read('word/numbering.xml'), read('word/styles.xml'));

  const marked: Numbered[] = [];
  let list: Numbered[] = [];
  /** What a browser would count, level by level. */
  let shown: number[] = [];
  let isSame = true;
  let isDotted = false;
  const endList = (): void => {
    if (!isSame) marked.push(...list);
    [list, shown, isSame] = [[], [], true];
  };
  let skipped = 0;
  for (const { 0: piece, 1: closes, 2: properties = '', index } of xml.matchAll(PIECES)) {
    if (closes !== undefined) skipped += closes ? -1 : 1;
    else if (piece.includes('w:tc')) endList();
    else if (!skipped) {
      // Deleted under track changes, it belongs to the next one.
      if (/<w:rPr>[\s\S]*?<w:del\b/.test(properties)) continue;
      const place = counter.placeOf(properties);
      if (!place) {
        endList();
        continue;
      }
      const { level, numId, heading } = place;
      const { text, isBullet } = counter.next(numId, level);
      const one = { at: index + piece.indexOf('<w:pPr>') + '<w:pPr>'.length, level, text };
      if (heading) {
        endList();
        marked.push(one);
        continue;
      }
      // Dots after letters are a list of their own, which needs no text for them.
      if (!level && isBullet !== isDotted) endList();
      if (!level) isDotted = isBullet;
      shown.length = Math.min(shown.length, level + 1);
      shown[level] = (shown[level] ?? 0) + 1;
      list.push(one);
      if (!isBullet && text !== `${shown[level]}.`) isSame = false;
    }
  }
  endList();

  const unknown = marked.some(({ text }) => text === undefined) || /<w:instrText[^>]*>\s*(AUTONUM|LISTNUM)/.test(xml);
  if (!marked.length && xml === written) return { file, unknown };
  let [from, out] = [0, ''];
  for (const { at, level, text = '' } of marked) {
    out += `${xml.slice(from, at)}<w:ind w:hanging="${MARK}${level}${text}"/>`;
    from = at;
  }
  const next = zipSync({ ...files, [DOCUMENT]: strToU8(out + xml.slice(from)) }, { level: 0 });
  return { file: next.buffer, unknown };
}

/** What `withNumbers` has written at a paragraph. */
export function numberOf(indent: { hanging?: string | null } | null | undefined): { level: number; text: string } | null {
  const { hanging } = indent ?? {};
  return hanging?.startsWith(MARK) ? { level: Number(hanging[1]), text: hanging.slice(2) } : null;
}
