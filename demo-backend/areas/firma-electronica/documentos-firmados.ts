/*
 * Turns a stored PDF into a signed copy and a certificate about it. The order matters: the
 * original is hashed, the signature page is drawn and added, the copy is stored, and only then can
 * the certificate name the hash of that copy. The public check uses the same huellaDe on the same
 * stored files, so its hashes can be compared with the printed ones. The signing record is not
 * touched here: the caller gets the document back with two more addresses and saves it.
 */
import { PDFDocument } from '@cantoo/pdf-lib';
import { createHash } from 'node:crypto';
import type { DocumentoFirma } from '@pages/firma-electronica/solicitud-firma';
import { CONFIG_FIRMA, FirmaGuardada } from '../../company/firmas';
import type { Demo } from '../../core/area';
import { pdf } from '../../core/pdf';
import { pdfFacts, pdfMoment, pdfSignatures, pdfTitle } from '../../core/pdf-parts';
import { refuse } from '../../core/refusal';
import { abrirPdf } from './enviar';

/** By which anybody can tell whether a file is the one that was signed. */
export const huellaDe = ({ files }: Pick<Demo, 'files'>, url: string): string => createHash('sha256').update(files.read(url)).digest('hex');

/**
 * Made once for a signing and passed along with each of its documents, so that all their pages
 * carry the same moment and method.
 */
export interface Firmado {
  /** What was drawn, as a PNG data address. */
  trazo: string;
  firmado_at: string;
  metodo: string;
}

/** The document with a page behind it that holds the signature, and the certificate that names both files by their hashes. */
export async function firmarDocumento(
  demo: Demo,
  firma: FirmaGuardada,
  documento: DocumentoFirma,
  firmado: Firmado,
): Promise<DocumentoFirma> {
  const { company, files, link } = demo;
  const { empresa, nit } = company.configFirma.need(CONFIG_FIRMA);
  const original = huellaDe(demo, documento.url);
  const hechos = [
    ['Firmante', `${firma.empleado} · C.C. ${firma.cedula}`],
    ['Fecha', `${pdfMoment(firmado.firmado_at)} (hora de Colombia)`],
    ['Método', firmado.metodo],
    ['Código', firma.codigo],
  ] as const;
  const huella = (text: string) => ({ text, fontSize: 9 });
  const membrete = { nombre: empresa, nit };

  // Drawn before anything is stored for this document: a picture that can't be decoded fails here,
  // and the worker is asked to draw again.
  const hoja = await pdf('firma.pdf', {
    content: [
      ...pdfTitle('Firma electrónica', documento.nombre, membrete),
      pdfFacts([...hechos, ['Huella del original', huella(original)]]),
      pdfSignatures({ image: firmado.trazo, lines: [firma.empleado, `C.C. ${firma.cedula}`] }),
    ],
  }).catch(() => {
    throw refuse(422, 'No pudimos leer su firma. Bórrela y dibújela de nuevo.', { code: 'bad_picture' });
  });
  const whole = await abrirPdf(demo, documento);
  // A page belongs to the PDF it was made in, so it has to be copied into this one before it can
  // be added.
  const [page] = await whole.copyPages(await PDFDocument.load(hoja.bytes), [0]);
  if (page) whole.addPage(page);
  const { url } = files.keep('firmas', await whole.save(), `${documento.nombre} (firmado).pdf`);

  const constancia = await pdf('constancia.pdf', {
    content: [
      ...pdfTitle('Constancia de firma electrónica', documento.nombre, membrete),
      pdfFacts([...hechos, ['Huella del original', huella(original)], ['Huella del firmado', huella(huellaDe(demo, url))]]),
      'Cualquiera puede comprobar esta firma con el código, en la página de verificación:',
      { qr: link(`/verificar-firma?c=${firma.codigo}`), fit: 110, margin: [0, 12, 0, 0] },
    ],
  });
  const certificate = files.keep('firmas', constancia.bytes, `Constancia ${documento.nombre}.pdf`);
  // The address of the original stays beside the new ones, because the public check hashes both
  // files.
  return { ...documento, firmado_url: url, constancia_url: certificate.url };
}
