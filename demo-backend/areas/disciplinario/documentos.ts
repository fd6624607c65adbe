import { counted } from '@core/names/words';
import { DocumentoProceso, GRAVEDADES, MODALIDADES, RESPUESTAS } from '@pages/disciplinario/proceso-disciplinario';
import type { Content } from 'pdfmake/interfaces';
import type { Company } from '../../company/company';
import { CONFIG_DISCIPLINARIO, ProcesoGuardado } from '../../company/disciplinario';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { pdfFacts, pdfTable, pdfTitle } from '../../core/pdf-parts';
import { enPalabras } from '../retiros/carta';
import { decisionEnFirme, esResultado, inicioDeSuspension, RESULTADOS } from './reglas';

export const TITULOS = {
  citacion: 'Citación a descargos',
  acta: 'Acta de descargos',
  decision: 'Decisión del proceso disciplinario',
  recurso: 'Respuesta al recurso',
} as const satisfies Record<DocumentoProceso, string>;

const parrafo = (title: string, text: string | null | undefined): Content[] =>
  text?.trim()
    ? [
        { text: title, bold: true, margin: [0, 4, 0, 2] },
        { text, margin: [0, 0, 0, 10] },
      ]
    : [];
const resultado = (value: unknown): string => (esResultado(value) ? RESULTADOS[value] : '—');

const cargos = ({ hechos, fecha_hechos, faltas = [] }: ProcesoGuardado): Content[] => [
  ...parrafo(`Hechos del ${enPalabras(fecha_hechos)}`, hechos),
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
  const { resultado: final, dias } = decisionEnFirme(proceso);
  const cuantos = Number(dias) ? counted(Number(dias), 'día', 'días') : '— días';
  return final === 'suspension' ? [['Suspensión', `${cuantos} desde el ${enPalabras(inicioDeSuspension(proceso))}`]] : [];
}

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
  acta: (proceso) => [
    pdfFacts([
      ['Fecha', enPalabras(proceso.descargos?.fecha)],
      ['Asistió', proceso.descargos?.asistio === false ? 'No' : 'Sí'],
      ['Acompañantes', proceso.descargos?.acompanantes ?? ''],
    ]),
    ...cargos(proceso),
    ...(proceso.descargos?.asistio === false ? [] : parrafo('Lo que manifestó el trabajador', proceso.descargos?.acta)),
  ],
  decision: (proceso) => [
    pdfFacts([
      ['Decisión', resultado(proceso.decision?.resultado)],
      ['Fecha', enPalabras(proceso.decision?.fecha)],
      ...suspension({ decision: proceso.decision }),
    ]),
    ...cargos(proceso),
    ...parrafo('Consideraciones', proceso.decision?.motivacion),
  ],
  recurso: ({ decision, recurso }) => [
    pdfFacts([
      ['Decisión recurrida', resultado(decision?.resultado)],
      ['Respuesta', recurso?.resultado ? RESPUESTAS[recurso.resultado] : '—'],
      ['Fecha', enPalabras(recurso?.fecha_resolucion)],
      ...(recurso?.resultado === 'modifica' ? ([['Nueva decisión', resultado(recurso.nuevo_resultado)]] as const) : []),
      ...(recurso?.resultado === 'modifica' ? suspension({ decision, recurso }) : []),
    ]),
    ...parrafo('Argumentos del trabajador', recurso?.argumentos),
    ...parrafo('Consideraciones', recurso?.motivacion),
  ],
};

/** As it is stored now. */
export function documentoPdf(company: Company, proceso: ProcesoGuardado, documento: DocumentoProceso): Promise<FileAnswer> {
  const empleado = company.empleados.need(proceso.employee_id);
  const { empresa, representante, ciudad } = company.configDisciplinario.need(CONFIG_DISCIPLINARIO);
  const nombre = nombrePropio(empleado);
  return pdf(`${TITULOS[documento]} ${proceso.consecutivo}.pdf`, {
    content: [
      ...pdfTitle(TITULOS[documento], `${proceso.consecutivo} · ${ciudad ?? ''}`),
      { text: `${nombre}\nC.C. ${empleado.cedula} · ${cargoDe(company, empleado)}`, margin: [0, 0, 0, 14] },
      ...CUERPOS[documento](proceso),
      {
        margin: [0, 44, 0, 0],
        columns: [
          `_______________________\n${representante ?? ''}\n${empresa ?? ''}`,
          `_______________________\n${nombre}\nC.C. ${empleado.cedula}`,
        ],
      },
    ],
  });
}
