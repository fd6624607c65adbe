import { monthInColombia } from '@core/days/colombia';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { estadoCaso, fechaDe } from '@shared/casos/caso';
import type { Content } from 'pdfmake/interfaces';
import type { Company } from '../../company/company';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';

const GREY = '#64748b';
const titulo = (text: string): Content => ({ text, bold: true, fontSize: 13, color: '#0F2A5C', margin: [0, 18, 0, 6] });
const dia = (at: string | null | undefined): string =>
  at ? new Date(at).toLocaleString('es-CO', { timeZone: 'America/Bogota', dateStyle: 'short', timeStyle: 'short' }) : '—';

/** What was done at a post in a month, as its client gets it. */
export function informePdf(company: Company, un_id: string, periodo: string): Promise<FileAnswer> {
  const sitio = company.unidades.need(un_id);
  const delMes = <T extends { un_id?: unknown }>(records: readonly T[], fecha: (record: T) => string | null | undefined): T[] =>
    records.filter((record) => idOf(record.un_id) === un_id && monthInColombia(Date.parse(fecha(record) ?? '') || 0) === periodo);
  const rondas = delMes(company.rondas.all(), ({ fecha_inicio }) => fecha_inicio);
  const visitas = delMes(company.supervisiones.all(), ({ fecha }) => fecha);
  const incidencias = delMes(company.incidencias.all(), fechaDe);
  const novedades = delMes(company.novedades.all(), fechaDe);
  const casos = [
    ...incidencias.map((caso) => ({ caso, tipo: 'Incidencia', texto: caso.titulo ?? caso.descripcion })),
    ...novedades.map((caso) => ({ caso, tipo: caso.tipo ?? 'Novedad', texto: caso.descripcion })),
  ].sort((one, other) => (fechaDe(one.caso) ?? '').localeCompare(fechaDe(other.caso) ?? ''));
  const nombre = capitalizeUnitName(sitio.nombre);
  const puntos = rondas.reduce((sum, ronda) => sum + (ronda.puntos?.length ?? 0), 0);
  return pdf(`Informe ${periodo} ${nombre}.pdf`, {
    info: { title: `Informe del servicio ${periodo} · ${nombre}` },
    content: [
      { text: nombre, bold: true, fontSize: 18, color: '#0F2A5C' },
      { text: `Informe del servicio de ${periodo}`, color: GREY, margin: [0, 4, 0, 0] },
      titulo('Servicio prestado'),
      {
        ul: [
          `${rondas.length} rondas, ${puntos} puntos verificados`,
          `${visitas.length} visitas de supervisión`,
          // Counted apart, as on the site's own dashboard.
          `${incidencias.length} incidencias`,
          `${novedades.length} novedades`,
        ],
      },
      titulo('Incidencias y novedades del mes'),
      casos.length
        ? {
            layout: 'lightHorizontalLines',
            table: {
              headerRows: 1,
              widths: [90, 80, '*', 70],
              body: [
                ['Fecha', 'Tipo', 'Descripción', 'Estado'].map((text) => ({ text, bold: true })),
                ...casos.map(({ caso, tipo, texto }) => [dia(fechaDe(caso)), tipo, texto ?? '', estadoCaso(caso).label]),
              ],
            },
          }
        : { text: 'Sin incidencias ni novedades en el mes.', color: GREY },
    ],
    footer: (page, pages) => ({ text: `${page} / ${pages}`, alignment: 'center', fontSize: 9, color: GREY }),
  });
}
