/*
 * Lays out the four documents of a disciplinary process as PDF. Each has a body built from the
 * process alone, and documentoPdf puts the title, the worker's details and the signature lines
 * around it. Nothing is cached: the process, the worker and the company settings are read for each
 * document. Whether a document may be made at all is for the caller to check.
 */
import { counted } from '@core/names/words';
import { DocumentoProceso, GRAVEDADES, MODALIDADES, RESPUESTAS } from '@pages/disciplinario/proceso-disciplinario';
import type { Content } from 'pdfmake/interfaces';
import type { Company } from '../../company/company';
import { CONFIG_DISCIPLINARIO, ProcesoGuardado } from '../../company/disciplinario';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { enPalabras, pdfFacts, pdfParagraph, pdfSignatures, pdfTable, pdfTitle } from '../../core/pdf-parts';
import { decisionEnFirme, esResultado, inicioDeSuspension, RESULTADOS } from './reglas';

/**
 * The keys double as the list of valid document names for the routes, and the titles go into file
 * names and history lines.
 */
export const TITULOS = {
  citacion: 'Citación a descargos',
  acta: 'Acta de descargos',
  decision: 'Decisión del proceso disciplinario',
  recurso: 'Respuesta al recurso',
} as const satisfies Record<DocumentoProceso, string>;

const resultado = (value: unknown): string => (esResultado(value) ? RESULTADOS[value] : '—');

/**
 * Shared by every body except the answer to the appeal. Without offences the table gives way to an
 * empty text, since a table with headings only would say nothing.
 */
const cargos = ({ hechos, fecha_hechos, faltas = [] }: ProcesoGuardado): Content[] => [
  ...pdfParagraph(`Hechos del ${enPalabras(fecha_hechos)}`, hechos),
  faltas.length
    ? pdfTable(
        ['Norma', 'Falta', 'Gravedad'],
        faltas.map(({ codigo, norma, descripcion, gravedad }) => [
          [codigo, norma].filter(Boolean).join(' · ') || '—',
          descripcion || '—',
          GRAVEDADES[gravedad],
        ]),
        [110, '*', 70],
      )
    : '',
];

/** How long the suspension is that stands in the end, if there is one. */
function suspension(proceso: Pick<ProcesoGuardado, 'decision' | 'recurso'>): [name: string, value: string][] {
  // Days are stored as text: '3' becomes '3 días' and '1' becomes '1 día', while a missing or
  // unreadable number shows a dash.
  const { resultado: final, dias } = decisionEnFirme(proceso);
  const cuantos = Number(dias) ? counted(Number(dias), 'día', 'días') : '— días';
  // Returned as a list of rows so that callers can spread it: any other outcome adds no row.
  return final === 'suspension' ? [['Suspensión', `${cuantos} desde el ${enPalabras(inicioDeSuspension(proceso))}`]] : [];
}

/**
 * Kept apart from the PDF around it, so a body can be examined without producing a file.
 */
export const CUERPOS: Readonly<Record<DocumentoProceso, (proceso: ProcesoGuardado) => Content[]>> = {
  citacion: (proceso) => [
    `Lo citamos a rendir descargos el ${enPalabras(proceso.citacion?.fecha_diligencia)}${proceso.citacion?.hora ? ` a las ${proceso.citacion.hora}` : ''}. Puede presentar pruebas y asistir con dos compañeros de trabajo.\n\n`,
    pdfFacts([
      ['Modalidad', MODALIDADES[proceso.citacion?.modalidad ?? 'presencial']],
      ['Lugar o enlace', proceso.citacion?.lugar ?? ''],
      ['Dirige la diligencia', proceso.citacion?.dirige ?? ''],
      ['Sanción posible', proceso.sancion_posible ?? ''],
    ]),
    ...cargos(proceso),
  ],
  // Only an explicit false means that the worker stayed away; an unset value prints 'Sí'. In case
  // of absence the section with the worker's statement is left out.
  acta: (proceso) => [
    pdfFacts([
      ['Fecha', enPalabras(proceso.descargos?.fecha)],
      ['Asistió', proceso.descargos?.asistio === false ? 'No' : 'Sí'],
      ['Acompañantes', proceso.descargos?.acompanantes ?? ''],
    ]),
    ...cargos(proceso),
    ...(proceso.descargos?.asistio === false ? [] : pdfParagraph('Lo que manifestó el trabajador', proceso.descargos?.acta)),
  ],
  // Only the decision is passed to the suspension row, not the appeal. The document therefore
  // keeps describing what was first decided, even after an appeal has changed it.
  decision: (proceso) => [
    pdfFacts([
      ['Decisión', resultado(proceso.decision?.resultado)],
      ['Fecha', enPalabras(proceso.decision?.fecha)],
      ...suspension({ decision: proceso.decision }),
    ]),
    ...cargos(proceso),
    ...pdfParagraph('Consideraciones', proceso.decision?.motivacion),
  ],
  // Here the appeal is passed along, so days and start are those of the new decision. Those rows
  // appear only if the answer modifies the decision; a confirmed suspension is not repeated.
  recurso: ({ decision, recurso }) => [
    pdfFacts([
      ['Decisión recurrida', resultado(decision?.resultado)],
      ['Respuesta', recurso?.resultado ? RESPUESTAS[recurso.resultado] : '—'],
      ['Fecha', enPalabras(recurso?.fecha_resolucion)],
      ...(recurso?.resultado === 'modifica' ? ([['Nueva decisión', resultado(recurso.nuevo_resultado)]] as const) : []),
      ...(recurso?.resultado === 'modifica' ? suspension({ decision, recurso }) : []),
    ]),
    ...pdfParagraph('Argumentos del trabajador', recurso?.argumentos),
    ...pdfParagraph('Consideraciones', recurso?.motivacion),
  ],
};

/** As it is stored now. */
export function documentoPdf(company: Company, proceso: ProcesoGuardado, documento: DocumentoProceso): Promise<FileAnswer> {
  // The worker's name, job and the company's representative are those of the moment the PDF is
  // made, not those of the day the process was opened.
  const empleado = company.empleados.need(proceso.employee_id);
  const { empresa, representante, ciudad } = company.configDisciplinario.need(CONFIG_DISCIPLINARIO);
  const nombre = nombrePropio(empleado);
  return pdf(`${TITULOS[documento]} ${proceso.consecutivo}.pdf`, {
    content: [
      ...pdfTitle(TITULOS[documento], `${proceso.consecutivo} · ${ciudad ?? ''}`),
      { text: `${nombre}\nC.C. ${empleado.cedula} · ${cargoDe(company, empleado)}`, margin: [0, 0, 0, 14] },
      ...CUERPOS[documento](proceso),
      pdfSignatures({ lines: [representante, empresa] }, { lines: [nombre, `C.C. ${empleado.cedula}`] }),
    ],
  });
}
