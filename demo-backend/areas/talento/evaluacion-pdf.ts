import type { Evaluacion } from '@pages/talento/evaluacion';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';

/** The review on paper, to be signed by both. */
export function evaluacionPdf(evaluacion: Evaluacion): Promise<FileAnswer> {
  const { empleado, cargo, periodo, plantilla, evaluador, notas, total, resultado, fortalezas, mejoras, compromisos } = evaluacion;
  const textos = [
    ['Fortalezas', fortalezas],
    ['Aspectos por mejorar', mejoras],
    ['Compromisos', compromisos],
  ] as const;
  return pdf(`Evaluación ${empleado} ${periodo}.pdf`, {
    info: { title: `Evaluación de desempeño de ${empleado}, ${periodo}` },
    content: [
      { text: 'Evaluación de desempeño', bold: true, fontSize: 18, color: '#0F2A5C' },
      { text: empleado, fontSize: 14, margin: [0, 4, 0, 2] },
      { text: `${cargo ?? ''} · ${plantilla ?? ''} · período ${periodo} · evaluador ${evaluador ?? ''}`, color: '#64748b' },
      {
        margin: [0, 16, 0, 8],
        layout: 'lightHorizontalLines',
        table: {
          widths: ['*', 'auto', 'auto', '*'],
          headerRows: 1,
          body: [
            ['Criterio', 'Peso', 'Nota', 'Comentario'].map((text) => ({ text, bold: true })),
            ...notas.map(({ criterio, peso, nota, comentario }) => [criterio, String(peso ?? ''), String(nota ?? '—'), comentario ?? '']),
          ],
        },
      },
      {
        text: total === null || total === undefined ? 'Sin calificar' : `Puntaje: ${total} de 100 · ${resultado ?? ''}`,
        bold: true,
        fontSize: 13,
      },
      ...textos.flatMap(([titulo, texto]) =>
        texto ? [{ text: titulo, bold: true, margin: [0, 12, 0, 2] as [number, number, number, number] }, { text: texto }] : [],
      ),
      { text: '______________________          ______________________', margin: [0, 60, 0, 2] },
      { text: 'Evaluador                                      Evaluado', fontSize: 9, color: '#64748b' },
    ],
  });
}
