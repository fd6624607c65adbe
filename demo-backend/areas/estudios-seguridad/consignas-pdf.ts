/*
 * Prints one published version of a post's standing orders, the post's own first and the general
 * ones after. The texts come from the version handed in and not from the live orders; only the
 * category labels are looked up in `CATALOGO` at the moment of printing.
 */
import { etiquetaDe } from '@pages/estudios-seguridad/estudio-seguridad';
import type { Consigna } from '@pages/estudios-seguridad/consignas/consigna';
import type { Content } from 'pdfmake/interfaces';
import type { VersionGuardada } from '../../company/estudios';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { GREY, pdfHeading, pdfMoment, pdfTitle } from '../../core/pdf-parts';
import { CATALOGO } from './catalogo';

/**
 * Each list numbers its orders from 1. An empty one keeps its heading and prints `ninguna` in
 * grey, and the schedule appears in brackets only where there is one.
 */
const lista = (titulo: string, consignas: readonly Consigna[], ninguna: string): Content[] => [
  pdfHeading(titulo),
  consignas.length
    ? {
        ol: consignas.map(({ categoria, horario, texto }) => ({
          text: [
            { text: `${etiquetaDe(CATALOGO.consignas, categoria)}. `, bold: true },
            texto ?? '',
            ...(horario ? [{ text: ` (${horario})`, color: GREY }] : []),
          ],
          margin: [0, 0, 0, 6],
        })),
      }
    : { text: ninguna, color: GREY },
];

/** What hangs at the post: exactly what was published then. */
export function consignasPdf({ sitio, numero, publicado_at, publicado_por, generales, propias }: VersionGuardada): Promise<FileAnswer> {
  return pdf(`Consignas ${sitio} v${numero}.pdf`, {
    info: { title: `Consignas ${sitio}, versión ${numero}` },
    content: [
      ...pdfTitle('Consignas del puesto', `${sitio} · versión ${numero}, publicada el ${pdfMoment(publicado_at)} por ${publicado_por}`),
      ...lista('Consignas específicas del puesto', propias, 'Este puesto no tiene consignas propias.'),
      ...lista('Consignas generales', generales, 'No hay consignas generales.'),
    ],
  });
}
