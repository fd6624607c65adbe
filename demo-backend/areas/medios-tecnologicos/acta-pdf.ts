/*
 * Builds the maintenance record of a requirement as a PDF and stores it. The document opens with
 * the number, site, dates and technician, continues with a section for each line of work, and ends
 * with the remarks. Only the address of the stored file goes back to the caller, who has to keep
 * it with the requirement if it is to be found again.
 */
import { capitalizeUnitName } from '@core/names/capitalize';
import { labelOf } from '@core/names/references';
import { groupedNumber } from '@core/names/words';
import { labelDe } from '@pages/medios-tecnologicos/catalogo-medios';
import type { LineaRequerimiento } from '@pages/medios-tecnologicos/requerimiento-medio';
import type { Content } from 'pdfmake/interfaces';
import { CODIGOS_MEDIOS } from '../../company/catalogo-medios';
import type { RequerimientoGuardado } from '../../company/medios-tecnologicos';
import type { Demo } from '../../core/area';
import { pdf } from '../../core/pdf';
import { pdfDay, pdfFacts, pdfHeading, pdfParagraph, pdfTitle } from '../../core/pdf-parts';

function intervencion(linea: LineaRequerimiento, index: number): Content[] {
  const { actividades = [], actividades_otro, resultado, resultado_otro, repuestos = [] } = linea;
  // For the code "otro" the text typed by hand replaces the label; if that is empty, the label of
  // the code is used after all.
  const hechas = actividades.map((code) => (code === 'otro' && actividades_otro) || labelDe(CODIGOS_MEDIOS.actividades, code));
  // Joins only the parts present: an element "Cable" with quantity 2 and unit "m" reads "Cable × 2
  // m", and with quantity 0 or none it reads "Cable m".
  const usados = repuestos.map(({ elemento, cantidad, unidad }) =>
    [elemento, cantidad && `× ${groupedNumber(cantidad)}`, unidad].filter(Boolean).join(' '),
  );
  return [
    pdfHeading([`${index + 1}. ${linea.medio_tipo_label ?? 'Equipo'}`, linea.medio_codigo].filter(Boolean).join(' · ')),
    pdfFacts([
      ['Ubicación', linea.medio_ubicacion ?? ''],
      ['Actividades', hechas.join(', ')],
      ['Diagnóstico', linea.diagnostico ?? ''],
      ['Trabajo realizado', linea.trabajo_realizado ?? ''],
      ['Resultado', (resultado === 'otro' && resultado_otro) || labelDe(CODIGOS_MEDIOS.resultados, resultado)],
      ['Repuestos', usados.join(', ')],
    ]),
  ];
}

/** Keeps the acta of a closed requirement, and gives its address. */
export async function generarActa({ company, files }: Demo, requerimiento: RequerimientoGuardado): Promise<string> {
  const { consecutivo, un_id, lineas, observaciones, fecha_solicitud, fecha_ejecucion, fecha_cierre } = requerimiento;
  const { bytes } = await pdf(`${consecutivo}.pdf`, {
    info: { title: `Acta de mantenimiento ${consecutivo}` },
    content: [
      ...pdfTitle(
        'Acta de mantenimiento de seguridad electrónica',
        `${consecutivo} · ${capitalizeUnitName(labelOf(company.unidades.get(un_id)))}`,
      ),
      pdfFacts([
        ['Solicitud', pdfDay(fecha_solicitud)],
        ['Ejecución', pdfDay(fecha_ejecucion)],
        ['Cierre', pdfDay(fecha_cierre)],
        ['Técnico', requerimiento.tecnico_nombre ?? ''],
      ]),
      ...lineas.flatMap(intervencion),
      ...pdfParagraph('Observaciones', observaciones),
    ],
  });
  // Reached only when the PDF has been made, so a failure there leaves no file behind.
  return files.keep('medios-tecnologicos/actas', bytes, `${consecutivo}.pdf`).url;
}
