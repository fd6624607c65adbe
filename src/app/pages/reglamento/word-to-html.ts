import { webAddress } from '@core/files/stored-file';
import { checkUnpackedSize } from '@core/files/unpacked-size';
import mammoth from 'mammoth';

/** What becomes of a Word document. */
export interface WordText {
  /** Pictures are inside, as data URLs. */
  html: string;
  /** Pictures that no browser can show. */
  dropped: number;
}

interface Picture {
  contentType: string;
  readAsArrayBuffer: () => Promise<ArrayBuffer>;
}

/** As far as the rules look at it. */
interface Paragraph {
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
const STYLES = ['center', 'right', 'justify'].map((side) => `p[style-name='mv-al-${side}'] => p.mv-al-${side}:fresh`);
/** Where a link leads that is no place of the document, mail or phone. */
const ADDRESS = / href="(?!#|mailto:|tel:)([^"]*)"/g;
const BROKEN = /<img\b[^>]*\ssrc=""[^>]*>/g;

/**
 * Alignment travels as a style of its own. Paragraphs that have a style keep it, but "Normal", which some programs
 * write everywhere, says nothing; numbered ones stay items of their list.
 */
function aligned(paragraph: Paragraph): Paragraph {
  const side = SIDES[paragraph.alignment?.toLowerCase() ?? ''];
  const plain = !paragraph.styleId || paragraph.styleName === 'Normal';
  if (!side || !plain || paragraph.numbering) return paragraph;
  return { ...paragraph, styleId: `mv-al-${side}`, styleName: `mv-al-${side}` };
}

const { paragraph: eachParagraph } = (
  mammoth as unknown as { transforms: { paragraph: (change: (paragraph: Paragraph) => Paragraph) => (element: unknown) => unknown } }
).transforms;

/** Fails for what is no such document. */
export async function wordToHtml(arrayBuffer: ArrayBuffer): Promise<WordText> {
  checkUnpackedSize(arrayBuffer);
  // Outside a browser it asks for a buffer.
  const { value } = await mammoth.convertToHtml({ arrayBuffer, buffer: arrayBuffer } as { arrayBuffer: ArrayBuffer }, {
    styleMap: STYLES,
    transformDocument: eachParagraph(aligned),
    convertImage: mammoth.images.imgElement(async (picture) => {
      const shown = { src: await shrink(picture).catch(() => ''), style: 'max-width:100%;height:auto' };
      return shown;
    }),
  });
  const html = value
    .replace(BROKEN, '')
    // Other programs show the text, too, and one of them might run what stands there.
    .replace(ADDRESS, (href, address: string) => (webAddress(address) ? href : ''))
    .replace(/<p class="mv-al-(\w+)">/g, '<p style="text-align:$1">');
  return { html: html.trim(), dropped: value.match(BROKEN)?.length ?? 0 };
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
