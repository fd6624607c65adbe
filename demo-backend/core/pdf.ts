import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import pdfmake from 'pdfmake';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';
import { FileAnswer } from './file-answer';

const FONTS = join(dirname(createRequire(import.meta.url).resolve('pdfmake/package.json')), 'fonts/Roboto');
const font = (name: string): string => join(FONTS, `Roboto-${name}.ttf`);

pdfmake.setFonts({
  Roboto: { normal: font('Regular'), bold: font('Medium'), italics: font('Italic'), bolditalics: font('MediumItalic') },
});
// Texts that people typed must not fetch addresses or read files of this machine.
pdfmake.setUrlAccessPolicy(() => false);
pdfmake.setLocalAccessPolicy((path) => path.startsWith(FONTS));

/** A PDF to answer with: `return pdf('Carta laboral.pdf', { content: ['Certificamos que …'] })`. */
export async function pdf(name: string, document: TDocumentDefinitions): Promise<FileAnswer> {
  const bytes = await pdfmake.createPdf({ pageSize: 'LETTER', pageMargins: 56, defaultStyle: { fontSize: 11 }, ...document }).getBuffer();
  return new FileAnswer(bytes, 'application/pdf', name);
}
