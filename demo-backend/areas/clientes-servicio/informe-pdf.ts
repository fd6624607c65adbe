/*
 * Makes a site's monthly report as a PDF from its rounds, supervision visits, incidents and
 * novedades. delMes narrows each set to the site and the month by that set's own date; the counts
 * come from the narrowed lists, and incidents and novedades are merged into one table by date.
 * Records are only read, so the caller decides whether the file is kept or mailed.
 */
import { monthInColombia } from '@core/days/colombia';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { estadoCaso, fechaDe } from '@shared/casos/caso';
import type { Company } from '../../company/company';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { GREY, mesEnPalabras, pdfHeading, pdfMoment, pdfTable, pdfTitle } from '../../core/pdf-parts';

/** What was done at a post in a month, as its client gets it. */
export function informePdf(company: Company, un_id: string, periodo: string): Promise<FileAnswer> {
  const sitio = company.unidades.need(un_id);
  // Months are those of Colombia: a round begun at 2026-12-01T03:00Z was at 22:00 on 30 November
  // there and counts for 2026-11. A missing or unreadable date becomes instant 0, which falls in
  // 1969-12, so the record stays out of present-day reports instead of making them fail.
  const delMes = <T extends { un_id?: unknown }>(records: readonly T[], fecha: (record: T) => string | null | undefined): T[] =>
    records.filter((record) => idOf(record.un_id) === un_id && monthInColombia(Date.parse(fecha(record) ?? '') || 0) === periodo);
  const rondas = delMes(company.rondas.all(), ({ fecha_inicio }) => fecha_inicio);
  const visitas = delMes(company.supervisiones.all(), ({ fecha }) => fecha);
  const incidencias = delMes(company.incidencias.all(), fechaDe);
  const novedades = delMes(company.novedades.all(), fechaDe);
  // Both kinds take one shape for the table. An incident is told by its title, or by its
  // description where it has none.
  const casos = [
    ...incidencias.map((caso) => ({ caso, tipo: 'Incidencia', texto: caso.titulo ?? caso.descripcion })),
    ...novedades.map((caso) => ({ caso, tipo: caso.tipo ?? 'Novedad', texto: caso.descripcion })),
  ].sort((one, other) => (fechaDe(one.caso) ?? '').localeCompare(fechaDe(other.caso) ?? ''));
  const nombre = capitalizeUnitName(sitio.nombre);
  // A round without points adds 0: rounds with 4, none and 6 give 10.
  const puntos = rondas.reduce((sum, ronda) => sum + (ronda.puntos?.length ?? 0), 0);
  return pdf(`Informe ${periodo} ${nombre}.pdf`, {
    info: { title: `Informe del servicio ${periodo} · ${nombre}` },
    content: [
      ...pdfTitle(nombre, `Informe del servicio de ${mesEnPalabras(periodo)}`),
      pdfHeading('Servicio prestado'),
      {
        ul: [
          `${rondas.length} rondas, ${puntos} puntos verificados`,
          `${visitas.length} visitas de supervisión`,
          // Counted apart, as on the site's own dashboard.
          `${incidencias.length} incidencias`,
          `${novedades.length} novedades`,
        ],
      },
      pdfHeading('Incidencias y novedades del mes'),
      casos.length
        ? pdfTable(
            ['Fecha', 'Tipo', 'Descripción', 'Estado'],
            casos.map(({ caso, tipo, texto }) => [pdfMoment(fechaDe(caso)), tipo, texto ?? '', estadoCaso(caso).label]),
            [90, 80, '*', 80],
          )
        : { text: 'Sin incidencias ni novedades en el mes.', color: GREY },
    ],
  });
}
