import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import pdfmake from 'pdfmake';
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces';
import { FileAnswer } from './file-answer';

const FONTS = join(dirname(createRequire(import.meta.url).resolve('pdfmake/package.json')), 'fonts/Roboto');
const font = (name: string): string => join(FONTS, `Roboto-${name}.ttf`);

pdfmake.setFonts({
  Roboto: { normal: font('Regular'), bold: font('Medium'), italics: font('Italic'), bolditalics: font('MediumItalic') },
});
// Texts that people typed must not fetch addresses or read files of this machine.
pdfmake.setUrlAccessPolicy(() => false);
pdfmake.setLocalAccessPolicy((path) => path.startsWith(FONTS));

/** What a document of several pages is, and which page this one is. A single page needs neither. */
const foot =
  (title: string): TDocumentDefinitions['footer'] =>
  (page, pages) =>
    pages > 1
      ? {
          margin: [56, 22, 56, 0],
          fontSize: 8,
          color: '#64748b',
          columns: [
            { text: title, width: '*' },
            { text: `Página ${page} de ${pages}`, width: 'auto' },
          ],
        }
      : '';

/** Room that is left below the last line would open a blank page, and so would an empty text. */
function ended(content: Content): Content {
  if (!Array.isArray(content)) return content;
  const parts = content.filter((part) => part !== '');
  const last = parts.at(-1);
  if (last && typeof last === 'object' && 'margin' in last && Array.isArray(last.margin) && last.margin.length === 4) {
    const [left, top, right] = last.margin;
    parts[parts.length - 1] = { ...last, margin: [left, top, right, 0] };
  }
  return parts;
}

/** Where people sign: `pdfSignatures` gives it to its place. */
export const SIGNATURES = 'firmas';

/**
 * A heading goes to the next page with what it heads, and the last short part with the signatures below it: these
 * shouldn't stand on a page that says nothing.
 */
const startsPage: TDocumentDefinitions['pageBreakBefore'] = (
  { headlineLevel, startPosition },
  { getFollowingNodesOnPage, getNodesOnNextPage },
) => {
  if (!headlineLevel) return false;
  const [following, next] = [getFollowingNodesOnPage(), getNodesOnNextPage()];
  if (!following.length) return next.length > 0;
  const isLast = next[0]?.style === SIGNATURES && !following.some((node) => node.headlineLevel);
  return isLast && startPosition.verticalRatio > 0.6;
};

/**
 * A PDF to answer with: `return pdf('Carta laboral.pdf', { content: ['Certificamos que …'] })`. A browser's tab is
 * called as its title, or as the file where it has none.
 */
export async function pdf(name: string, document: TDocumentDefinitions): Promise<FileAnswer> {
  const title = document.info?.title ?? name.replace(/\.pdf$/i, '');
  const bytes = await pdfmake
    .createPdf({
      pageSize: 'LETTER',
      pageMargins: 56,
      defaultStyle: { fontSize: 10.5, lineHeight: 1.15 },
      language: 'es-CO',
      footer: foot(title),
      pageBreakBefore: startsPage,
      ...document,
      content: ended(document.content),
      info: { ...document.info, title },
    })
    .getBuffer();
  return new FileAnswer(bytes, 'application/pdf', name);
}
