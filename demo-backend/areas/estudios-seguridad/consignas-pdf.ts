import { etiquetaDe } from '@pages/estudios-seguridad/estudio-seguridad';
import type { Consigna } from '@pages/estudios-seguridad/consignas/consigna';
import type { Content } from 'pdfmake/interfaces';
import type { VersionGuardada } from '../../company/estudios';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { CATALOGO } from './catalogo';

const lista = (titulo: string, consignas: readonly Consigna[], ninguna: string): Content[] => [
  { text: titulo, bold: true, fontSize: 13, margin: [0, 18, 0, 6] },
  consignas.length
    ? {
        ol: consignas.map(({ categoria, horario, texto }) => ({
          text: [
            { text: `${etiquetaDe(CATALOGO.consignas, categoria)}. `, bold: true },
            texto ?? '',
            ...(horario ? [{ text: ` (${horario})`, color: '#64748b' }] : []),
          ],
          margin: [0, 0, 0, 6],
        })),
      }
    : { text: ninguna, color: '#64748b' },
];

/** What hangs at the post: exactly what was published then. */
export function consignasPdf({ sitio, numero, publicado_at, publicado_por, generales, propias }: VersionGuardada): Promise<FileAnswer> {
  const fecha = new Date(publicado_at).toLocaleString('es-CO', { timeZone: 'America/Bogota', dateStyle: 'long', timeStyle: 'short' });
  return pdf(`Consignas ${sitio} v${numero}.pdf`, {
    info: { title: `Consignas ${sitio}, versión ${numero}` },
    content: [
      { text: 'Consignas del puesto', bold: true, fontSize: 18, color: '#0F2A5C' },
      { text: sitio, fontSize: 14, margin: [0, 4, 0, 2] },
      { text: `Versión ${numero} · publicada el ${fecha} por ${publicado_por}`, color: '#64748b' },
      ...lista('Consignas específicas del puesto', propias, 'Este puesto no tiene consignas propias.'),
      ...lista('Consignas generales', generales, 'No hay consignas generales.'),
    ],
    footer: (page, pages) => ({ text: `${page} / ${pages}`, alignment: 'center', fontSize: 9, color: '#64748b' }),
  });
}
