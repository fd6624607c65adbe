import { webAddress } from '@core/files/stored-file';
import { checkUnpackedSize } from '@core/files/unpacked-size';
import mammoth from 'mammoth';
import { isHeading, numberOf, withNumbers } from './word-numbers';

/** What becomes of a Word document. */
export interface WordText {
  /** Pictures are inside, as data URLs. */
  html: string;
  /** Pictures that no browser can show. */
  dropped: number;
  /** Some numbers may not be those of the document. */
  renumbered: boolean;
}

interface Picture {
  contentType: string;
  readAsArrayBuffer: () => Promise<ArrayBuffer>;
}

/** As far as the rules look at it. */
interface Paragraph {
  children: unknown[];
  indent?: { hanging?: string | null } | null;
  alignment?: string | null;
  numbering?: unknown;
  styleId?: string | null;
  styleName?: string | null;
}

/** Pixels of the longer side. */
const LARGEST = 900;
const SIDES: Readonly<Record<string, string>> = {
  center: 'center',
  right: 'right',
  end: 'right',
  both: 'justify',
  justify: 'justify',
  distribute: 'justify',
};
const LEVELS = [0, 1, 2, 3, 4, 5, 6, 7, 8];
const STYLES = ['start', 'center', 'right', 'justify'].flatMap((side) =>
  LEVELS.map((level) => `p[style-name='mv-${side}-${level}'] => p.mv-${side}-${level}:fresh`),
);
/** Where a link leads that is no place of the document, mail or phone. */
const ADDRESS = / href="(?!#|mailto:|tel:)([^"]*)"/g;
const BROKEN = /<img\b[^>]*\ssrc=""[^>]*>/g;

/** What some programs write at every paragraph says nothing. */
const PLAIN = ['Normal', 'Body Text'];

/**
 * Alignment and depth travel as a style of their own. Paragraphs that have a style keep it; numbered ones stay items of
 * their list, or begin with their number.
 */
function shaped(paragraph: Paragraph): Paragraph {
  const number = numberOf(paragraph.indent);
  const side = SIDES[paragraph.alignment?.toLowerCase() ?? ''] ?? 'start';
  const text = number?.text ? [{ type: 'run', children: [{ type: 'text', value: `${number.text} ` }] }] : [];
  const written = { ...paragraph, children: [...text, ...paragraph.children], ...(number && { numbering: null }) };
  const plain = number ? !isHeading(paragraph.styleName) : !paragraph.styleId || PLAIN.includes(paragraph.styleName ?? '');
  const style = `mv-${side}-${number?.level ?? 0}`;
  return !plain || written.numbering || style === 'mv-start-0' ? written : { ...written, styleId: style, styleName: style };
}

/** "mv-justify-2" as other programs understand it, too. */
function attributesOf(side: string, level: string): string {
  const styles = [...(side === 'start' ? [] : [`text-align:${side}`]), ...(level === '0' ? [] : [`margin-left:${Number(level) * 2}em`])];
  return `${level === '0' ? '' : ` class="ql-indent-${level}"`} style="${styles.join(';')}"`;
}

const { paragraph: eachParagraph } = (
  mammoth as unknown as { transforms: { paragraph: (change: (paragraph: Paragraph) => Paragraph) => (element: unknown) => unknown } }
).transforms;

/** Fails for what is no such document. */
export async function wordToHtml(arrayBuffer: ArrayBuffer): Promise<WordText> {
  checkUnpackedSize(arrayBuffer);
  const { file, unknown } = withNumbers(arrayBuffer);
  // Outside a browser it asks for a buffer.
  const { value } = await mammoth.convertToHtml({ arrayBuffer: file, buffer: file } as { arrayBuffer: ArrayBuffer }, {
    styleMap: STYLES,
    transformDocument: eachParagraph(shaped),
    convertImage: mammoth.images.imgElement(async (picture) => {
      const shown = { src: await shrink(picture).catch(() => ''), style: 'max-width:100%;height:auto' };
      return shown;
    }),
  });
  const html = value
    .replace(BROKEN, '')
    // Other programs show the text, too, and one of them might run what stands there.
    .replace(ADDRESS, (href, address: string) => (webAddress(address) ? href : ''))
    .replace(/<p class="mv-(\w+)-(\d)">/g, (_, side: string, level: string) => `<p${attributesOf(side, level)}>`);
  return { html: html.trim(), dropped: value.match(BROKEN)?.length ?? 0, renumbered: unknown };
}

/** As PNG or JPEG, whichever is shorter. */
async function shrink({ contentType: type, readAsArrayBuffer }: Picture): Promise<string> {
  if (/(emf|wmf)/i.test(type)) return '';
  const picture = await createImageBitmap(new Blob([await readAsArrayBuffer()], { type }));
  const scale = Math.min(1, LARGEST / Math.max(picture.width, picture.height));
  const side = (length: number): number => Math.max(1, Math.round(length * scale));
  const [width, height] = [side(picture.width), side(picture.height)];
  const draw = async (kind: string): Promise<Blob> => {
    const canvas = new OffscreenCanvas(width, height);
    const pen = canvas.getContext('2d');
    if (!pen) throw new Error('Nothing to draw on');
    if (kind === 'image/jpeg') {
      // What was transparent would become black.
      pen.fillStyle = '#ffffff';
      pen.fillRect(0, 0, width, height);
    }
    pen.drawImage(picture, 0, 0, width, height);
    return canvas.convertToBlob({ type: kind, quality: 0.85 });
  };
  const made = await Promise.all(['image/png', 'image/jpeg'].map((kind) => dataUrl(draw(kind)).catch(() => '')));
  picture.close();
  const [shortest = ''] = made.filter(Boolean).sort((a, b) => a.length - b.length);
  return shortest;
}

async function dataUrl(drawn: Promise<Blob>): Promise<string> {
  const blob = await drawn;
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => {
      resolve(reader.result as string);
    };
    reader.onerror = () => {
      reject(new Error('The picture could not be read'));
    };
    reader.readAsDataURL(blob);
  });
}
