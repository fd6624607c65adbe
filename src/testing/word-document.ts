/*
 * Builds a small .docx in memory: paragraphs become WordprocessingML strings, which are encoded to
 * bytes and zipped together with the picture bytes. The parts refer to one another only by id, so
 * the ids written into the body must match those in the relationships and numbering parts.
 * Pictures use their position among the map's keys, links the index of their paragraph, and lists
 * a number from 1 to 3. Nothing is kept between calls.
 */
import { strToU8, zipSync } from 'fflate';

const WORD = 'http://schemas.openxmlformats.org/wordprocessingml/2006/main';
const RELATIONS = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006';
const DRAWING = 'http://schemas.openxmlformats.org/drawingml/2006';

interface Paragraph {
  text: string;
  /** As Word writes it: "center", "both". */
  align?: string;
  style?: 'Heading1' | 'TextBody';
  /** With "1." and, a level below, "a)"; titles with "I.", and some in words. */
  numbered?: 'list' | 'letters' | 'titles' | 'words';
  /** A place that links lead to, or the place that this one leads to. */
  place?: string;
  to?: string;
  /** An address outside that it leads to. */
  link?: string;
  /** Under track changes its end is deleted: it belongs to the next one. */
  joined?: true;
  /** Name of one of the pictures. */
  picture?: string;
}

/** A .docx file as Word saves it, with pictures by their names: "foto.jpg", "firma.emf". */
export function wordDocument(
  paragraphs: readonly Paragraph[],
  pictures: Readonly<Record<string, Uint8Array>> = {},
): Uint8Array<ArrayBuffer> {
  const names = Object.keys(pictures);
  // The level counts from 0, while the list number is the w:numId declared in the numbering part.
  const follows = (list: number, level: number): string =>
    `<w:numPr><w:ilvl w:val="${level}"/><w:numId w:val="${list}"/></w:numPr><w:ind w:left="720" w:hanging="360"/>`;
  // These numbers are positions in the lists array below plus one, so reordering that array means
  // changing them here. Letters share list 1 with the decimal items, one level deeper, so "a)"
  // counts beneath "1.".
  const numbering = { list: follows(1, 0), letters: follows(1, 1), titles: follows(2, 0), words: follows(3, 0) };
  const body = paragraphs.map(({ text, align, style, numbered, place, to, link, joined, picture }, index) => {
    const run = `<w:r><w:t>${text}</w:t></w:r>`;
    // The id comes from the picture's position in names: the second key gives "p1", the same id
    // its relationship gets below. Without a picture this string is built but not used.
    const blip = `<a:graphic xmlns:a="${DRAWING}/main"><a:graphicData><pic:pic xmlns:pic="${DRAWING}/picture"><pic:blipFill><a:blip r:embed="p${names.indexOf(picture ?? '')}"/></pic:blipFill></pic:pic></a:graphicData></a:graphic>`;
    // Order matters: w:pPr has to come first in the paragraph, and the schema fixes the sequence
    // of style, numbering, indent, alignment and run properties inside it. When both are set, an
    // inner place wins over an outside link.
    return [
      '<w:p><w:pPr>',
      style ? `<w:pStyle w:val="${style}"/>` : '',
      numbered ? numbering[numbered] : '',
      align ? `<w:jc w:val="${align}"/>` : '',
      joined ? '<w:rPr><w:del w:id="9" w:author="Ana"/></w:rPr>' : '',
      '</w:pPr>',
      place ? `<w:bookmarkStart w:id="1" w:name="${place}"/>` : '',
      to ? `<w:hyperlink w:anchor="${to}">${run}</w:hyperlink>` : link ? `<w:hyperlink r:id="h${index}">${run}</w:hyperlink>` : run,
      picture ? `<w:r><w:drawing><wp:inline xmlns:wp="${DRAWING}/wordprocessingDrawing">${blip}</wp:inline></w:drawing></w:r>` : '',
      '</w:p>',
    ].join('');
  });
  // Targets resolve against the folder of the part that owns them, so "media/foto.jpg" from the
  // document means word/media/foto.jpg.
  const relation = (id: string, type: string, target: string): string =>
    `<Relationship Id="${id}" Type="${RELATIONS}/${type}" Target="${target}"/>`;
  const relations = (all: readonly string[]): Uint8Array =>
    strToU8(`<Relationships xmlns="${PACKAGE}/relationships">${all.join('')}</Relationships>`);
  // In the text, %1 stands for the counter of depth 0 and %2 for that of depth 1, so "%2)" shows
  // the third letter item as "c)".
  const level = (depth: number, format: string, text: string): string =>
    `<w:lvl w:ilvl="${depth}"><w:start w:val="1"/><w:numFmt w:val="${format}"/><w:lvlText w:val="${text}"/></w:lvl>`;
  const lists = [
    level(0, 'decimal', '%1.') + level(1, 'lowerLetter', '%2)'),
    level(0, 'upperRoman', '%1.'),
    level(0, 'cardinalText', '%1'),
  ];
  const definitions = lists.map((levels, index) => `<w:abstractNum w:abstractNumId="${index + 1}">${levels}</w:abstractNum>`);
  // Paragraphs point at w:num, which in turn points at the w:abstractNum holding the levels; both
  // carry the same number here.
  const uses = lists.map((_, index) => `<w:num w:numId="${index + 1}"><w:abstractNumId w:val="${index + 1}"/></w:num>`);
  const files = {
    '[Content_Types].xml': strToU8(
      `<Types xmlns="${PACKAGE}/content-types"><Default Extension="jpg" ContentType="image/jpeg"/><Default Extension="emf" ContentType="image/x-emf"/></Types>`,
    ),
    '_rels/.rels': relations([relation('r1', 'officeDocument', 'word/document.xml')]),
    'word/_rels/document.xml.rels': relations([
      ...names.map((name, index) => relation(`p${index}`, 'image', `media/${name}`)),
      ...paragraphs.map(({ link = '' }, index) => relation(`h${index}`, 'hyperlink', link)),
      relation('s', 'styles', 'styles.xml'),
      relation('n', 'numbering', 'numbering.xml'),
    ]),
    'word/styles.xml': strToU8(
      `<w:styles xmlns:w="${WORD}"><w:style w:type="paragraph" w:styleId="Heading1"><w:name w:val="heading 1"/></w:style><w:style w:type="paragraph" w:styleId="TextBody"><w:name w:val="Body Text"/></w:style></w:styles>`,
    ),
    'word/numbering.xml': strToU8(`<w:numbering xmlns:w="${WORD}">${definitions.join('')}${uses.join('')}</w:numbering>`),
    'word/document.xml': strToU8(`<w:document xmlns:w="${WORD}" xmlns:r="${RELATIONS}"><w:body>${body.join('')}</w:body></w:document>`),
    ...Object.fromEntries(names.map((name) => [`word/media/${name}`, pictures[name] ?? new Uint8Array()])),
  };
  return zipSync(files);
}
