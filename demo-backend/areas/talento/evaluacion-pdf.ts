/*
 * Lays out one review as a PDF: title, facts, the table of criteria, the score, the written texts
 * and two signature lines. It works nothing out, because total and result arrive ready in the
 * review. A missing value prints as a blank, except that a criterion without a mark gets a dash
 * and a null or undefined total reads "Sin calificar".
 */
import type { Evaluacion } from '@pages/talento/evaluacion';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { pdfFacts, pdfParagraph, pdfSignatures, pdfTable, pdfTitle, right } from '../../core/pdf-parts';

/** The review on paper, to be signed by both. */
export function evaluacionPdf(evaluacion: Evaluacion): Promise<FileAnswer> {
  const { empleado, cargo, periodo, plantilla, evaluador, notas, total, resultado, fortalezas, mejoras, compromisos } = evaluacion;
  // Without `as const` each pair would widen to an array, and the titulo destructured below would
  // take on the type of the texts as well.
  const textos = [
    ['Fortalezas', fortalezas],
    ['Aspectos por mejorar', mejoras],
    ['Compromisos', compromisos],
  ] as const;
  return pdf(`Evaluación ${empleado} ${periodo}.pdf`, {
    info: { title: `Evaluación de desempeño de ${empleado}, ${periodo}` },
    content: [
      ...pdfTitle('Evaluación de desempeño', `Período ${periodo}`),
      pdfFacts([
        ['Evaluado', empleado],
        ['Cargo', cargo ?? ''],
        ['Evaluador', evaluador ?? ''],
        ['Plantilla', plantilla ?? ''],
      ]),
      pdfTable(
        ['Criterio', 'Peso', 'Nota', 'Comentario'],
        notas.map(({ criterio, peso, nota, comentario }) => [
          ...[criterio, right(String(peso ?? '')), right(String(nota ?? '—'))],
          comentario ?? '',
        ]),
        ['*', 'auto', 'auto', '*'],
      ),
      {
        text: total === null || total === undefined ? 'Sin calificar' : `Puntaje: ${total} de 100 · ${resultado ?? ''}`,
        bold: true,
        fontSize: 13,
        margin: [0, 0, 0, 8],
      },
      ...textos.flatMap(([titulo, texto]) => pdfParagraph(titulo, texto)),
      pdfSignatures({ lines: [evaluador, 'Evaluador'] }, { lines: [empleado, 'Evaluado'] }),
    ],
  });
}
